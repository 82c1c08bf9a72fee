// Shows a rewarded advertisement that the player has asked for. The scenario has no window of its own. When no
// advertisement can be shown, it opens a window that tells why, and tries again as often as the player wants.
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
    engine::Routine OfferWayOutUnlessDisplayed(std::weak_ptr<void> awaiting);
    engine::Routine OfferWayOutOnceGone(std::weak_ptr<void> awaiting);
    void OfferWayOut();
    engine::Routine TakeAnswer(bool is_watched, std::weak_ptr<void> awaiting);
    void SayNoConnection();
    bool IsInternet() const;
    AdvertisementScenarioResult ResultWith(bool is_watched) const;

    ads::IAdManager& ads_;
    app::library_modules::IMasterModuleController& registry_;
    game_foundation::custom_events::ICustomEventsManager& bus_;

    AdvertisementScenarioModel request_;
    ads::IAdUnitController* unit_ = nullptr;
    // Not null while the unit's answer is awaited. The unit may call back again later, which must then be ignored.
    std::shared_ptr<void> awaiting_;
    bool is_displayed_ = false;
    // Whether a window has offered to give up the advertisement, or to try again.
    bool has_way_out_ = false;
};

} // namespace screens::advertisement
