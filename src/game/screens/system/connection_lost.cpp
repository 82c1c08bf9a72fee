/*
 * Shows the connection window and counts down until Retry can be pressed. OnExecute makes one
 * shared view model, which CountDown changes frame by frame and the views watch. The outer view
 * picks the content for the window's type, and that content shows either its OK or its retry
 * objects. Retry completes the scenario with its own result, while closing yields the default one.
 */
#include "game/screens/system/connection_lost.h"

#include "game/game_foundation/clock/moment_ahead.h"
#include "game/window_layer/api/action_type.h"

namespace screens::system {

void ConnectionLostWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::ConnectionLost);
    AddAction(WindowType::ConnectionLost, UiElementActionType::ConnectionLostWindowRetryClicked,
              [this] { CompleteScenario(ConnectionLostWindowScenarioResult{ConnectionLostWindowResultType::Retry}); });
}

engine::Routine ConnectionLostWindowScenario::OnExecute() {
    const auto model = std::make_shared<ConnectionLostWindowViewModel>(Model<ConnectionLostWindowScenarioModel>());
    // Started before the await, so the countdown does not depend on when AddWindow resumes.
    StartRoutine(CountDown(model));
    co_await AddWindow(WindowType::ConnectionLost, model);
}

// By the clock, so that the time counts which the player spends in the device's settings.
engine::Routine ConnectionLostWindowScenario::CountDown(std::shared_ptr<ConnectionLostWindowViewModel> model) {
    engine::DateTime shown = clock_.GetUtcNowDateTime();
    while (model->timeout.Value() > 0) {
        co_await engine::NextFrame();
        const engine::DateTime now = clock_.GetUtcNowDateTime();
        // If the device's clock is set back, `shown` lies ahead of `now`, so this has to come
        // before the subtraction. An hour back would otherwise make `passed` -3600 and the wait
        // 3605 seconds.
        game_foundation::clock::RepairMomentAhead(shown, now);
        const float passed = float((now - shown).TotalSeconds());
        // The lower bound makes the last value exactly 0, which ends the loop and switches the
        // retry button on.
        model->timeout.SetValue(std::max(model->time_out_total - passed, 0.f));
    }
}

void ConnectionLostWindowContentView::Bind(BindingsProvider& bindings) {
    using enum ConnectionLostStateType;
    bindings.BindInstance(ok_objects_).ToState(ViewModel().state_type == Default);
    bindings.BindInstance(retry_objects_).ToState(ViewModel().state_type == WithRetry);
}

void ConnectionLostWindowContentView::OnStartActive() {
    // Shows the present value at once; the subscription takes care of the later ones.
    ShowCountdown(ViewModel().timeout.Value());
    subscriptions += ViewModel().timeout.Changed.Subscribe([this](float timeout) { ShowCountdown(timeout); });
}

void ConnectionLostWindowContentView::ShowCountdown(float timeout) {
    retry_active_object_->SetActive(timeout <= 0);
    retry_inactive_object_->SetActive(timeout > 0);
    // Rounded up for display: 4.2 seconds left are shown as 5, and 0.3 as 1.
    const std::string seconds = engine::ToText(int(timeout) + 1);
    if (retry_params_)
        retry_params_->SetValue("seconds", seconds);
    else if (text_retry_time_)
        text_retry_time_->SetText(seconds);
    if (retry_progress_image_) retry_progress_image_->SetRadialFillAmount(timeout / ViewModel().time_out_total);
}

void ConnectionLostWindowView::Bind(BindingsProvider& bindings) {
    const auto bind = [&](const Ref<ConnectionLostWindowContentView>& content, ConnectionLostWindowType type) {
        // The contents share one model, and so one countdown. At most one of them matches the
        // window's type.
        bindings.BindInstance(content).ToModel(SharedViewModel()).ToState(ViewModel().window_type == type);
    };
    bind(content_purchase_, ConnectionLostWindowType::Purchase);
    bind(content_advertisement_, ConnectionLostWindowType::Advertisement);
    bind(content_bundles_, ConnectionLostWindowType::Bundles);
}

} // namespace screens::system
