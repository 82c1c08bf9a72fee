// Five stars to choose from, and a face that follows the choice.
#pragma once

#include "engine/animation/animator.h"
#include "game/window_layer/controls/extended_button.h"
#include "game/window_layer/held.h"
#include "game/window_layer/views/bound_view.h"

namespace screens::review {

using namespace window_layer;

NAMED_ENUM(AppReviewWindowStateType, std::int32_t, Unknown, WaitUserInput, WaitAppReviewFlow, Completed, Cancelled)

constexpr int stars_count = 5;

struct AppReviewWindowViewModel {
    DynamicValueModel<AppReviewWindowStateType> current_window_state{AppReviewWindowStateType::WaitUserInput};
    // From 0; -1 until one is chosen.
    DynamicValueModel<int> selected_star_index{-1};

    // Only the highest star leads to the store.
    bool RateState() const { return selected_star_index.Value() >= stars_count - 1; }
};

struct AppReviewEmojiViewModel final : IViewModelMarkup {
    explicit AppReviewEmojiViewModel(HeldValue<int> index) : selected_star_index(std::move(index)) {}

    const HeldValue<int> selected_star_index;
};

struct AppReviewStarViewModel final : IViewModelMarkup {
    AppReviewStarViewModel(int index, HeldValue<int> selected)
        : index(index), selected_star_index(std::move(selected)) {}

    const int index;
    const HeldValue<int> selected_star_index;
};

struct AppReviewNegativeWindowViewModel {
    int selected_star_index = 0;
};

// Sends `AppReviewStarButtonClicked` with its index when a finger comes down on it or slides onto it.
class AppReviewStarView final : public BaseSpecificUiElementView<AppReviewStarViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("active_scene_object", &AppReviewStarView::active_scene_object_);
        type.Field("inactive_scene_object", &AppReviewStarView::inactive_scene_object_);
        type.Field("activate_button", &AppReviewStarView::activate_button_);
    }

private:
    void OnStartActive() override;
    void Show();

    Ref<SceneObject> active_scene_object_, inactive_scene_object_;
    Ref<controls::ExtendedButton> activate_button_;
};

// Shows the face of the chosen star, and the last one until one is chosen.
class AppReviewEmojiView final : public BaseSpecificUiElementView<AppReviewEmojiViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("emojies", &AppReviewEmojiView::emojies_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // By the index of their star.
    std::vector<Ref<SceneObject>> emojies_;
};

// A hand shows how to choose, until its animator reaches "RateUsNoFinger" or the player acts.
class AppReviewWindowView final : public BaseSpecificUiElementView<AppReviewWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("stars", &AppReviewWindowView::stars_);
        type.Field("emoji", &AppReviewWindowView::emoji_);
        type.Field("send_feedback_button", &AppReviewWindowView::send_feedback_button_);
        type.Field("rate_button", &AppReviewWindowView::rate_button_);
        type.Field("animator", &AppReviewWindowView::animator_);
        type.Field("interrupt_animation_button", &AppReviewWindowView::interrupt_animation_button_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool& buttons) override;
    void OnStartActive() override;
    void OnStopActive() override { Unblock(&stars_); }
    void SetButtonsInteractable(bool is_interactable);
    engine::Routine WaitForIntro();
    void InterruptIntro();

    std::vector<Ref<AppReviewStarView>> stars_;
    // May be missing.
    Ref<AppReviewEmojiView> emoji_;
    Ref<Button> send_feedback_button_, rate_button_;
    Ref<engine::animation::Animator> animator_;
    Ref<Button> interrupt_animation_button_;
};

class AppReviewNegativeWindowView final : public BaseSpecificUiElementView<AppReviewNegativeWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("app_review_emoji_view", &AppReviewNegativeWindowView::app_review_emoji_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // May be missing.
    Ref<AppReviewEmojiView> app_review_emoji_view_;
};

} // namespace screens::review
