// The windows that tell why no advertisement is shown: it is still loading, there is none, or there is no internet.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "game/app/api/library_modules.h"
#include "game/game_foundation/timers/timer_controllers.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "game/window_layer/views/bound_view.h"

namespace screens::advertisement {

using namespace window_layer;

// --- the advertisement is still loading ---

struct WaitingForAdsScenarioModel {
    // Stays null unless the opener fills it in. It is a plain pointer, so the opener keeps
    // ownership and must keep the controller alive while the scenario uses it.
    ads::IAdUnitController* ad_unit_controller = nullptr;
};
struct WaitingForAdsScenarioResult {
    bool success = false; // the advertisement has loaded
};

class WaitingForAdsScenario final : public BaseWindowScenario {
public:
    WaitingForAdsScenario(ads::IAdManager& ads, game_foundation::engine_events::IEngineEventRaiser& event_raiser,
                          game_foundation::clock::ITimeProvider& clock)
        : BaseWindowScenario(ScenarioType::WaitingForAds), ads_(ads), time_out_(event_raiser, clock) {}

    engine::Task<> Finish() override;

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    // success is false by default, so closing the window reports that no advertisement has loaded.
    ScenarioResult ClosedResult() const override { return WaitingForAdsScenarioResult{}; }

    // Kept as a reference, so the manager has to outlive the scenario.
    ads::IAdManager& ads_;
    // Held by value, so the timer is created with the scenario and destroyed with it.
    game_foundation::timers::TimerController time_out_;
};

// --- there is no advertisement ---

NAMED_ENUM(AdsErrorScenarioResultType, std::int32_t, Close, RetryNeeded)

struct AdsTimeOutScenarioResult {
    // Close is the default, so a retry is asked for only when someone sets RetryNeeded explicitly.
    AdsErrorScenarioResultType result_type = AdsErrorScenarioResultType::Close;
};

// Takes neither services nor a view model. What the opener learns from it is the result type
// alone.
class AdsTimeOutScenario final : public BaseWindowScenario {
public:
    AdsTimeOutScenario() : BaseWindowScenario(ScenarioType::AdsTimeOut) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override { co_await AddWindow(WindowType::AdsTimeOutWindow); }
    // Closing the window without another choice gives Close, from the default of the result.
    ScenarioResult ClosedResult() const override { return AdsTimeOutScenarioResult{}; }
};

// --- there is no internet ---

// Nothing opens this window: the scenario "Advertisement" uses "ConnectionLost", which all features share.
struct AdsConnectionLostScenarioResult {
    AdsErrorScenarioResultType result_type = AdsErrorScenarioResultType::Close;
};
struct AdsConnectionLostWindowViewModel {
    // An observable value instead of a plain bool, so the window can react when the connection
    // returns while it is open.
    DynamicValueModel<bool> is_network_connection_restored;
};

class AdsConnectionLostScenario final : public BaseWindowScenario {
public:
    explicit AdsConnectionLostScenario(app::library_modules::IMasterModuleController& registry)
        : BaseWindowScenario(ScenarioType::AdsConnectionLost), registry_(registry) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    ScenarioResult ClosedResult() const override { return AdsConnectionLostScenarioResult{}; }

    app::library_modules::IMasterModuleController& registry_;
};

class AdsConnectionLostWindowView final : public BaseSpecificUiElementView<AdsConnectionLostWindowViewModel> {
public:
    // The strings name the fields for the type description and differ from the C++ names. A member
    // can be renamed freely, but a changed string no longer matches data that uses the old one.
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("connection_lost_scene_objects", &AdsConnectionLostWindowView::while_lost_);
        type.Field("connection_restored_scene_objects", &AdsConnectionLostWindowView::when_restored_);
    }

private:
    void OnStartActive() override;
    void ShowConnection(bool is_restored);

    // Each list may hold several scene objects, or none.
    std::vector<Ref<SceneObject>> while_lost_, when_restored_;
};

} // namespace screens::advertisement
