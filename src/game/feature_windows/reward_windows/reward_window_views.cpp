/*
 * Runs the reward windows on screen: they bind the grid, hold the close button until the rewards
 * have appeared, and report to their scenario through actions. A click first reports the tap,
 * which starts the collecting; the request to close the window follows later, from an animation
 * event or after a pause. The auto flow window needs no click and reports itself open, then ready.
 */
#include "game/feature_windows/reward_windows/reward_window_views.h"

#include "engine/scene/world.h"
#include "game/window_layer/api/action_type.h"

namespace feature_windows::reward_windows {

namespace window_tokens = ui_framework::windows::window_tokens;

void BaseRewardWindowView::Bind(BindingsProvider& bindings) {
    if (hud_) bindings.BindInstance(hud_).ToModel(ViewModel().hud);
    bindings.BindReference<RewardGridView>(rewards_grid_template_)
        .ToModel(ViewModel().grid)
        .ToHierarchy(rewards_holder_);
}

void BaseRewardWindowView::OnButtonsSubscribe(ButtonsPool& buttons) {
    buttons.Subscribe(close_button_, [this] { OnCloseButtonClicked(); });
}

void BaseRewardWindowView::OnStartActive() {
    close_button_->SetInteractable(is_button_blocked_);
    StartRoutine(WaitForRewardAppear());
}

Routine BaseRewardWindowView::WaitForRewardAppear() {
    // The grid computed this time from the same delays its rewards wait out, so a change to their
    // timing belongs there. An empty grid still waits for the start delay and the 0.3 seconds.
    co_await engine::Seconds(ViewModel().grid->fly_duration);
    close_button_->SetInteractable(true);
    OnRewardsAppeared();
}

void BaseRewardWindowView::OnCloseButtonClicked() {
    // Disabled before the action is sent, so one click gives one report.
    close_button_->SetInteractable(false);
    OnActionDone(UiElementActionType::RewardWindowCloseButtonPressed);
}

// --- ordinary rewards ---

void RewardWindowView::OnStartActive() {
    BaseRewardWindowView::OnStartActive();
    subscriptions += text_animation_event_listener_->EventRaised.Subscribe([this](const auto& event) {
        // Other events of the animation are ignored. Without one whose text is "close", this
        // window would not ask to be closed after a tap.
        if (event.text == "close") OnActionDone(window_tokens::close_window);
    });
}

void RewardWindowView::OnCloseButtonClicked() {
    BaseRewardWindowView::OnCloseButtonClicked();
    // Set before Play, so the animation has the value from its start; the flag arrives as 0 or 1.
    text_animator_->SetNumber("HasFlights", ViewModel().has_flights);
    text_animator_->Play("tap_to_text_close");
}

// --- a chest ---

void ChestRewardWindowView::Bind(BindingsProvider& bindings) {
    BaseRewardWindowView::Bind(bindings);
    bindings.BindInstance(image_chest_).ToModel(PictureOf(ViewModel().chest_id));
    // At most the contents whose key equals the chest's visual id are switched on, and every other
    // one is switched off.
    for (const auto& [visual_id, content] : chest_typed_contents_)
        bindings.BindInstance(content).ToState(visual_id == ViewModel().chest_visual_id);
}

void ChestRewardWindowView::OnStartActive() {
    close_hint_->SetActive(false);
    BaseRewardWindowView::OnStartActive();
}

void ChestRewardWindowView::OnCloseButtonClicked() {
    BaseRewardWindowView::OnCloseButtonClicked();
    close_hint_->SetActive(false);
    StartRoutine(CloseLater());
}

Routine ChestRewardWindowView::CloseLater() {
    // The tap was reported before this pause, so collecting is already under way when the window
    // asks to close.
    co_await engine::Seconds(1);
    OnActionDone(window_tokens::close_window);
}

// --- going on by itself ---

Routine RewardWindowAutoFlowView::StandBy() {
    OnActionDone(UiElementActionType::RewardWindowAutoFlowOpen);
    // With a standby of 1 second and steps of 0.25, four frames pass. A skip ends the loop at its
    // next check, and a standby of zero waits for no frame.
    for (float passed = 0; passed < standby_time_ && !ViewModel().is_skipped; passed += GetWorld().LastStep().real)
        co_await engine::EndOfFrame();
    // Sent after a skip as well, since the scenario completes only on this action or when it is
    // resumed.
    OnActionDone(UiElementActionType::RewardWindowAutoFlowReady);
}

} // namespace feature_windows::reward_windows
