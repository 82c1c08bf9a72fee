/*
 * Runs the windows that stand in for an advertisement that cannot be shown: waiting for it to
 * load, a time-out, and a lost connection. Each scenario turns a button, a close or an event into
 * a result for whoever opened it. The connection window also has a view model, which the scenario
 * keeps up to date and the view follows.
 */
#include "game/screens/advertisement/windows.h"

#include "game/ads/api/ad_config.h"
#include "game/window_layer/api/action_type.h"
#include "library/server/http/connectivity/observers.h"

namespace screens::advertisement {

void WaitingForAdsScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::WaitingAdsWindow);
    AddAction(WindowType::WaitingAdsWindow, UiElementActionType::WaitingAdvertisementWindowTimeOut,
              [this] { CompleteScenario(ClosedResult()); });
}

// The model must carry a unit, as the pointer is used unchecked. The unit becoming ready completes
// with success, while the running out of the time completes as if the window had been closed.
engine::Routine WaitingForAdsScenario::OnExecute() {
    ads::IAdUnitController& unit = *Model<WaitingForAdsScenarioModel>().ad_unit_controller;
    subscriptions += unit.ReadyStateChanged.Subscribe([this](bool is_ready) {
        if (is_ready) CompleteScenario(WaitingForAdsScenarioResult{.success = true});
    });
    subscriptions += time_out_.Expired.Subscribe([this] { CompleteScenario(ClosedResult()); });
    // Started before the window is added, so the time taken to open it counts as waiting.
    time_out_.Start(engine::TimeSpan::Seconds(ads_.AdConfig().ad_loading_timeout));
    co_await AddWindow(WindowType::WaitingAdsWindow);
}

engine::Task<> WaitingForAdsScenario::Finish() {
    // Keeps the timer from expiring into a scenario that has already finished.
    time_out_.Stop();
    return BaseWindowScenario::Finish();
}

void AdsTimeOutScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::AdsTimeOutWindow);
    AddAction(WindowType::AdsTimeOutWindow, UiElementActionType::AdvertisementTimeOutWindowRetry,
              [this] { CompleteScenario(AdsTimeOutScenarioResult{AdsErrorScenarioResultType::RetryNeeded}); });
}

void AdsConnectionLostScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::AdsConnectionLost);
    AddAction(WindowType::AdsConnectionLost, UiElementActionType::AdsConnectionLostWindowRetry,
              [this] { CompleteScenario(AdsConnectionLostScenarioResult{AdsErrorScenarioResultType::RetryNeeded}); });
}

engine::Routine AdsConnectionLostScenario::OnExecute() {
    const auto model = std::make_shared<AdsConnectionLostWindowViewModel>();
    if (auto* const network = app::library_modules::NetworkObserver(registry_)) {
        // Takes any arguments, so one function serves all three events, and asks the observer for
        // the state instead of deriving it from the event. It shares ownership of the model, which
        // therefore lives as long as the subscriptions.
        const auto look = [model, network](auto&&...) {
            model->is_network_connection_restored.SetValue(network->IsInternet());
        };
        // Sets the first value before the window opens, as the events report only later changes.
        look();
        subscriptions += network->InternetConnectionProblem().ConnectionProblemStarted.Subscribe(look);
        subscriptions += network->InternetConnectionProblem().ConnectionProblemEnded.Subscribe(look);
        // A game that was started offline gets its connection without any problem ending.
        subscriptions += network->Internet().ChangeState.Subscribe(look);
    }
    co_await AddWindow(WindowType::AdsConnectionLost, model);
}

void AdsConnectionLostWindowView::OnStartActive() {
    auto& is_restored = ViewModel().is_network_connection_restored;
    // Shows the present state first, since the subscription brings only later changes.
    ShowConnection(is_restored.Value());
    subscriptions += is_restored.Changed.Subscribe([this](bool value) { ShowConnection(value); });
}

// The two groups of objects are opposites: when one is shown, the other is hidden.
void AdsConnectionLostWindowView::ShowConnection(bool is_restored) {
    for (const auto& object : while_lost_) object->SetActive(!is_restored);
    for (const auto& object : when_restored_) object->SetActive(is_restored);
}

} // namespace screens::advertisement
