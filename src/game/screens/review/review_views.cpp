/*
 * Draws the star window from one number, the index of the selected star. A touch on a star does
 * not light it directly: it sends an action, and once the number has changed, the stars, the face
 * and the buttons update from it. The first choice also ends the intro and makes the buttons
 * usable. The negative window reuses the face with an index that stays fixed.
 */
#include "game/screens/review/review_views.h"

#include "engine/scene/world.h"
#include "game/game_foundation/helpers/animations.h"
#include "game/window_layer/api/action_type.h"

namespace screens::review {

void AppReviewStarView::OnStartActive() {
    // Shows the choice as it stands when the view becomes active; the subscription then keeps it
    // up to date.
    Show();
    subscriptions += ViewModel().selected_star_index->ModelChanged.Subscribe([this] { Show(); });
    for (auto* const touch : {&activate_button_->onPress, &activate_button_->onMouseEnter})
        subscriptions += touch->Subscribe([this] {
            OnActionDone(UiElementActionType::AppReviewStarButtonClicked, ICustomObject(ViewModel().index));
        });
}

void AppReviewStarView::Show() {
    // The stars up to the chosen one are lit: for index 2 these are stars 0, 1 and 2, and for -1
    // none, as indexes start at 0.
    const bool is_lit = ViewModel().index <= ViewModel().selected_star_index->Value();
    active_scene_object_->SetActive(is_lit);
    inactive_scene_object_->SetActive(!is_lit);
}

void AppReviewEmojiView::Bind(BindingsProvider& bindings) {
    auto& selected = *ViewModel().selected_star_index;
    // With five faces this is 4, so a selection of -1 shows face 4 and a selection of 1 shows face
    // 1. The cast comes before the subtraction, so an empty list gives -1 and the loop does not
    // run.
    const int last = int(emojies_.size()) - 1;
    for (int index = 0; index <= last; ++index)
        bindings.BindInstance(emojies_[index])
            .ToState([&selected, index, last] { return index == (selected.Value() < 0 ? last : selected.Value()); })
            .UpdateWhen(selected);
}

// --- the window with the stars ---

void AppReviewWindowView::Bind(BindingsProvider& bindings) {
    auto& selected = ViewModel().selected_star_index;
    // The smaller count wins: a layout with fewer stars is not read past its end, and stars beyond
    // the fifth are not bound.
    for (int index = 0; index < std::min(int(stars_.size()), stars_count); ++index)
        bindings.BindInstance(stars_[index]).ToModel(std::make_shared<AppReviewStarViewModel>(index, selected));
    if (emoji_) bindings.BindInstance(emoji_).ToModel(std::make_shared<AppReviewEmojiViewModel>(selected));
    // The two buttons depend on opposite values of RateState, so one of them is shown at a time.
    // At -1 that is the feedback button, which can't be pressed yet.
    bindings.BindInstance(send_feedback_button_)
        .ToState([this] { return !ViewModel().RateState(); })
        .UpdateWhen(selected);
    bindings.BindInstance(rate_button_).ToState([this] { return ViewModel().RateState(); }).UpdateWhen(selected);
}

void AppReviewWindowView::OnButtonsSubscribe(ButtonsPool& buttons) {
    buttons.Subscribe(interrupt_animation_button_, [this] { InterruptIntro(); });
}

void AppReviewWindowView::OnStartActive() {
    // Without a star there is nothing to send, so both buttons wait for the first choice.
    SetButtonsInteractable(false);
    subscriptions += ViewModel().selected_star_index.ModelChanged.Subscribe([this] {
        InterruptIntro();
        SetButtonsInteractable(true);
    });
    // A holder of its own: a paused scenario blocks the view with the view itself as the holder.
    subscriptions += ViewModel().current_window_state.Changed.Subscribe([this](AppReviewWindowStateType state) {
        // The block lasts only while the review flow runs; a change to another state lifts it
        // again.
        state == AppReviewWindowStateType::WaitAppReviewFlow ? Block(&stars_) : Unblock(&stars_);
    });
    animator_->SetEnabled(true);
    interrupt_animation_button_->GetObject().SetActive(true);
    // Started after the animator has been enabled, as the routine waits for one of its states.
    StartRoutine(WaitForIntro());
}

void AppReviewWindowView::SetButtonsInteractable(bool is_interactable) {
    send_feedback_button_->SetInteractable(is_interactable);
    rate_button_->SetInteractable(is_interactable);
}

engine::Routine AppReviewWindowView::WaitForIntro() {
    co_await game_foundation::helpers::WaitForAnimatorState(animator_, "RateUsNoFinger");
    interrupt_animation_button_->GetObject().SetActive(false);
}

void AppReviewWindowView::InterruptIntro() {
    // The animator stays enabled until the first interruption, so it serves as the flag for it:
    // when the player moves on to another star, this call does nothing.
    if (!animator_->IsEnabled()) return;
    interrupt_animation_button_->GetObject().SetActive(false);
    animator_->SetTrigger("Hide");
    // The trigger needs a step of the animator to take effect, so one is made by hand before the
    // animator is disabled.
    animator_->Advance(GetWorld().LastStep().scaled);
    animator_->SetEnabled(false);
}

void AppReviewNegativeWindowView::Bind(BindingsProvider& bindings) {
    if (app_review_emoji_view_)
        bindings.BindInstance(app_review_emoji_view_)
            .ToModel(std::make_shared<AppReviewEmojiViewModel>(Fixed(ViewModel().selected_star_index)));
}

} // namespace screens::review
