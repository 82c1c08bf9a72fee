/*
 * Runs the window that waits for the next daily puzzle. OnExecute copies the stored notification
 * setting into the shared toggle value, subscribes to the end of the current puzzle and then opens
 * the window; a click on the toggle comes back through the action added in InitActionsStorage.
 */
#include "game/screens/daily_puzzle/waiting_window.h"

#include "game/window_layer/api/action_type.h"

namespace screens::daily_puzzle {

static constexpr auto reminder_toggled = UiElementActionType::DailySudokuNotificationToggleClicked;

void DailySudokuWaitingWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::DailySudokuWaiting);
    AddAction(WindowType::DailySudokuWaiting, reminder_toggled, [this] {
        is_notifications_enabled_->SetValue(!is_notifications_enabled_->Value());
        daily_sudoku_.SetIsNotificationsEnabled(is_notifications_enabled_->Value());
    });
}

engine::Routine DailySudokuWaitingWindowScenario::OnExecute() {
    is_notifications_enabled_->SetValue(daily_sudoku_.IsNotificationsEnabled());
    // Read only once: when the timer is replaced, the window closes, so it never has to switch to
    // another one.
    const events::ResetTimer timer = daily_sudoku_.ResetTimerToken().Value();

    // When the puzzle is replaced, both events come, one inside the other.
    const auto close = [this] {
        // The second of the nested calls finds the scenario no longer running, so GiveUp isn't
        // repeated.
        if (IsRunning()) GiveUp();
    };
    subscriptions += daily_sudoku_.ResetTimerToken().ModelChanged.Subscribe(close);
    if (timer) subscriptions += timer->Expired.Subscribe(close);

    const DailySudokuWaitingWindowViewModel view_model{
        timer ? std::make_shared<labels::TimerViewModel>(timer) : nullptr,
        std::make_shared<controls::ToggleViewModel>(reminder_toggled, is_notifications_enabled_)};
    co_await AddWindow(WindowType::DailySudokuWaiting, view_model);
}

void DailySudokuWaitingWindowView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(timer_view_).ToModel(ViewModel().timer_view_model);
    bindings.BindInstance(notifications_toggle_view_).ToModel(ViewModel().notification_toggle_view_model);
}

} // namespace screens::daily_puzzle
