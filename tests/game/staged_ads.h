// What a test puts in the place of the advertisements and their scenario: `PlayedGame game(WithAds)`.
#pragma once

#include "engine/base/container.h"
#include "game/screens/api/advertisement.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "tests/game/ads/no_ads.h"
#include "tests/game/played_game.h"

namespace screens {

// Every unit has one ready, until the test says otherwise.
struct StagedAds final : ads::NoAds, ads::IAdUnitController {
    bool IsReady() const override { return is_ready; }
    // One object plays both the manager and every unit, whatever id is asked for. Clearing
    // `has_units` imitates an id without a unit.
    IAdUnitController* GetUnitController(std::string_view) override { return has_units ? this : nullptr; }
    bool IsAvailable() const override { return is_available; }
    bool IsAdReady() const override { return is_loaded; }
    std::string Id() const override { return "staged"; }
    engine::TimeSpan GetTimeBeforeLimitsReset() const override { return time_before_reset; }
    // Only the placement is noted. The callback is never called, so the caller learns no outcome
    // from here.
    void ShowAd(const ads::AdMetaInfoModel& info, std::function<void(bool)>) override {
        done.push_back(info.placement);
    }
    // Goes into the same list as the placements, which keeps the order of showing and hiding
    // visible.
    void HideAd() override { done.push_back("hidden"); }
    std::string Group() const override { return Id(); }
    ads::AdTypes AdType() const override { return ads::AdTypes::Rewarded; }
    void ForceActivateRuntimeCooldown() override {}
    int GetViewsCount() const override { return 0; }
    int GetMaxViewsCount() const override { return 1; }
    engine::TimeSpan GetGroupCooldown() const override { return {}; }
    engine::TimeSpan GetCooldown() const override { return {}; }

    // Separate switches, so that a test can take away one condition while the others still hold.
    bool is_ready = true, has_units = true, is_available = true, is_loaded = true;
    engine::TimeSpan time_before_reset;
    std::vector<std::string> done;
};

// Stays on top until the test ends it.
struct StagedAdvertisement final : window_layer::BaseWindowScenario {
    // The type decides which scenario WithAds replaces with this one.
    StagedAdvertisement() : BaseWindowScenario(window_layer::ScenarioType::Advertisement) {}
    using BaseWindowScenario::CompleteScenario;
    // What the game asked for when it started the scenario; Watch and Skip read it, so they need a
    // scenario that has been given its model.
    const AdvertisementScenarioModel& Asked() const { return Model<AdvertisementScenarioModel>(); }
    // Hands back the id from the request, together with a positive result.
    void Watch() { CompleteScenario(AdvertisementScenarioResult{.ad_id = Asked().ad_id, .result = true}); }
    // Sets no result, so that field keeps its default.
    void Skip() { CompleteScenario(AdvertisementScenarioResult{.ad_id = Asked().ad_id}); }
};

void WithAds(engine::application::Application& application);

} // namespace screens
