// Shows the rewarded advertisement that a player has asked for. It has no window of its own: when none can be shown
// it puts the one over itself that says why, and tries again for as long as the player asks.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "game/app/api/library_modules.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/screens/api/advertisement.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::advertisement {

using namespace window_layer;

class AdvertisementScenario final : public BaseWindowScenario {
public:
    AdvertisementScenario(ads::IAdManager& ads, app::library_modules::IMasterModuleController& registry,
                          game_foundation::custom_events::ICustomEventsManager& bus)
        : BaseWindowScenario(ScenarioType::Advertisement), ads_(ads), registry_(registry), bus_(bus) {}

    void Resume(const ResumeScenarioModel& model) override;
    engine::Task<> Finish() override;

private:
    engine::Routine OnExecute() override;
    ScenarioResult ClosedResult() const override { return ResultWith(false); }

    void TryToShowAd();
    engine::Routine NextShowAdAttempt();
    void ShowAd();
    void TakeAnswer(bool is_watched);
    void SayNoConnection();
    bool IsInternet() const;
    AdvertisementScenarioResult ResultWith(bool is_watched) const;

    ads::IAdManager& ads_;
    app::library_modules::IMasterModuleController& registry_;
    game_foundation::custom_events::ICustomEventsManager& bus_;

    AdvertisementScenarioModel request_;
    ads::IAdUnitController* unit_ = nullptr;
    // There while the unit's first answer is awaited. The unit keeps its call-back longer than that.
    std::shared_ptr<void> awaiting_;
};

} // namespace screens::advertisement
