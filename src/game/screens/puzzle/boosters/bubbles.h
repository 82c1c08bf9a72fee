// The speech bubbles of the boosters' buttons, which are shown for a few seconds.
#pragma once

#include "engine/texts/localized_text.h"
#include "game/economy/api/booster_configs.h"
#include "game/screens/puzzle/level.h"

namespace screens::puzzle {

template <class Model>
class BoosterBubbleView : public BaseSpecificUiElementView<Model> {
public:
    // Ends when the bubble is hidden again. Does nothing when the bubble is visible already.
    engine::Routine ShowBubble() {
        if (bubble_->IsActiveSelf()) co_return;
        bubble_->SetActive(true);
        is_cancelled_ = false;
        const float end = this->GetWorld().Time() + bubble_duration_;
        co_await engine::Until([&] { return is_cancelled_ || this->GetWorld().Time() >= end; });
        bubble_->SetActive(false);
    }
    // Hides the bubble in the next frame.
    void HideBubble() { is_cancelled_ = true; }

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("bubble", &BoosterBubbleView::bubble_);
        type.Field("bubble_duration", &BoosterBubbleView::bubble_duration_);
    }

protected:
    void OnStartActive() override { bubble_->SetActive(false); }
    void OnStopActive() override { HideBubble(); }

private:
    Ref<SceneObject> bubble_;
    float bubble_duration_ = 0; // seconds
    bool is_cancelled_ = false;
};

// Suggests the booster to a player who makes no progress.
class BoosterStuckBubbleView final : public BoosterBubbleView<EmptyUiElementViewModel> {};

struct BoosterLockedBubbleViewModel final : IViewModelMarkup {
    explicit BoosterLockedBubbleViewModel(const economy::boosters::BoosterUnlockDataModel* data)
        : booster_unlock_data(data ? *data : economy::boosters::BoosterUnlockDataModel()) {}

    const economy::boosters::BoosterUnlockDataModel booster_unlock_data;
};

// Tells at which level the booster unlocks.
class BoosterLockedBubbleView final : public BoosterBubbleView<BoosterLockedBubbleViewModel> {
public:
    static void Describe(auto& type) {
        BoosterBubbleView::Describe(type);
        type.Field("text_level_params", &BoosterLockedBubbleView::text_level_params_);
    }

private:
    void OnStartActive() override {
        BoosterBubbleView::OnStartActive();
        text_level_params_->SetValue("LEVEL_COUNT",
                                     engine::ToText(ViewModel().booster_unlock_data.required_progress + 1));
    }

    Ref<engine::texts::LocalizedText> text_level_params_;
};

} // namespace screens::puzzle
