// The windows in which rewards appear one after another.
#pragma once

#include "game/feature_windows/reward_windows/reward_grid.h"
#include "game/game_foundation/helpers/animations.h"
#include "game/window_layer/hud/currency_panel.h"

namespace feature_windows::reward_windows {

struct RewardWindowViewModel {
    std::shared_ptr<RewardGridViewModel> grid;
    // The panels of coins and gems; null for a chest.
    std::shared_ptr<hud::HudPanelViewModel> hud;
    // Whether anything will fly to those panels.
    bool has_flights = false;
    // Only for a chest; empty for an unknown one.
    std::string chest_id, chest_visual_id;
    // Only for the window that goes on by itself: the player does not want to wait.
    bool is_skipped = false;
};

class BaseRewardWindowView : public BaseSpecificUiElementView<RewardWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("hud", &BaseRewardWindowView::hud_);
        type.Field("rewards_grid_template", &BaseRewardWindowView::rewards_grid_template_);
        type.Field("rewards_holder", &BaseRewardWindowView::rewards_holder_);
        type.Field("close_button", &BaseRewardWindowView::close_button_);
        type.Field("is_button_blocked", &BaseRewardWindowView::is_button_blocked_);
    }

protected:
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool& buttons) override;
    void OnStartActive() override;
    // Called when all rewards have appeared. The close button can be used by then.
    virtual void OnRewardsAppeared() = 0;
    virtual void OnCloseButtonClicked();

private:
    Routine WaitForRewardAppear();

    Ref<hud::HudPanelView> hud_;
    SceneObjectReference rewards_grid_template_;
    Ref<SceneObject> rewards_holder_;
    Ref<Button> close_button_;
    // Despite its name: true lets the button be used before the rewards have appeared.
    bool is_button_blocked_ = false;
};

// Closes at the event "close" of its text's animation, which lasts longer with the number "HasFlights".
class RewardWindowView final : public BaseRewardWindowView {
public:
    static void Describe(auto& type) {
        type.template Base<BaseRewardWindowView>();
        type.Field("text_animator", &RewardWindowView::text_animator_);
        type.Field("text_animation_event_listener", &RewardWindowView::text_animation_event_listener_);
    }

private:
    void OnStartActive() override;
    void OnRewardsAppeared() override { text_animator_->Play("tap_to_text_start"); }
    void OnCloseButtonClicked() override;

    Ref<Animator> text_animator_;
    Ref<game_foundation::helpers::AnimationEventListener> text_animation_event_listener_;
};

// What is shown for one kind of chest only.
struct ChestRewardWindowTypedContent {
    std::string chest_visual_id;
    Ref<SceneObject> content;

    static void Describe(auto& type) {
        type.Field("chest_visual_id", &ChestRewardWindowTypedContent::chest_visual_id);
        type.Field("content", &ChestRewardWindowTypedContent::content);
    }
};

class ChestRewardWindowView final : public BaseRewardWindowView {
public:
    static void Describe(auto& type) {
        type.template Base<BaseRewardWindowView>();
        type.Field("image_chest", &ChestRewardWindowView::image_chest_);
        type.Field("chest_typed_contents", &ChestRewardWindowView::chest_typed_contents_);
        type.Field("close_hint", &ChestRewardWindowView::close_hint_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;
    void OnRewardsAppeared() override { close_hint_->SetActive(true); }
    void OnCloseButtonClicked() override;
    Routine CloseLater();

    Ref<PictureView> image_chest_;
    std::vector<ChestRewardWindowTypedContent> chest_typed_contents_;
    Ref<SceneObject> close_hint_;
};

// Tells its scenario when the rewards have appeared, and again when they have been looked at for long enough.
class RewardWindowAutoFlowView final : public BaseRewardWindowView {
public:
    static void Describe(auto& type) {
        type.template Base<BaseRewardWindowView>();
        type.Field("standby_time", &RewardWindowAutoFlowView::standby_time_);
    }

private:
    void OnRewardsAppeared() override { StartRoutine(StandBy()); }
    void OnCloseButtonClicked() override { OnActionDone(ui_framework::windows::window_tokens::close_window); }
    Routine StandBy();

    float standby_time_ = 1; // seconds
};

} // namespace feature_windows::reward_windows
