// The views of the windows that ask for a review: five stars to choose from, and a face that matches the choice.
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
    // 0 to 4, and -1 until the player has chosen a star.
    DynamicValueModel<int> selected_star_index{-1};

    // Whether the button that leads to the store is shown: only for the highest star.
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

// Sends `AppReviewStarButtonClicked` with its index when a finger presses it or slides onto it.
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

// Shows the face that belongs to the chosen star. Until one is chosen, that is the last and happiest.
class AppReviewEmojiView final : public BaseSpecificUiElementView<AppReviewEmojiViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("emojies", &AppReviewEmojiView::emojies_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // One face for each star, in the order of the stars.
    std::vector<Ref<SceneObject>> emojies_;
};

// At first an animated hand shows how to choose. It ends when the animator reaches "RateUsNoFinger" or the player taps.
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
