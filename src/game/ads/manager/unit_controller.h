// One unit of the config: it counts its views, keeps its limits, and passes on what its format tells.
#pragma once

#include "game/ads/api/ad_config.h"
#include "game/ads/api/ad_implementations.h"
#include "game/ads/manager/user_data.h"
#include "game/game_foundation/clock/clock.h"
#include "game/game_foundation/commands/delayed_actions.h"

namespace ads::manager {

// What every unit needs.
struct UnitServices {
    AdUserDataProvider& user_data;
    game_foundation::clock::ITimeProvider& clock;
    game_foundation::commands::IAsyncProcessor& async_processor;
    game_foundation::expressions::IExpressionsEvaluator& evaluator;
};

class AdUnitController final : public IAdUnitController {
public:
    AdUnitController(IAdImplementation& implementation, AdUnitModel description, AdGroupLimitationDataModel group,
                     UnitServices services);
    // Once whoever saves the limits listens: the first change may come at once. Goes on for as long as the scene lives.
    void WatchLimits() { services_.async_processor.StartRoutine(EverySecond()); }

    std::string Id() const override { return description_.id; }
    std::string Group() const override { return description_.group; }
    AdTypes AdType() const override { return description_.type; }

    bool IsAvailable() const override;
    bool IsAdReady() const override { return implementation_.IsAdReady(); }
    void ShowAd(const AdMetaInfoModel& meta, ShowCallback callback) override;
    void HideAd() override { implementation_.HideAd(); }
    void ForceActivateRuntimeCooldown() override { attempts_ = 1; }

    int GetViewsCount() const override { return Record().current_views_count; }
    int GetMaxViewsCount() const override { return description_.limitation.views_count; }
    engine::TimeSpan GetTimeBeforeLimitsReset() const override;
    engine::TimeSpan GetGroupCooldown() const override;
    engine::TimeSpan GetCooldown() const override;

private:
    AdUnitDataModel& Record() const { return services_.user_data.GetOrCreate(description_.id); }
    void CountView();
    void UpdateLimits();
    engine::Routine EverySecond();

    IAdImplementation& implementation_;
    const AdUnitModel description_;
    const AdGroupLimitationDataModel group_;
    const UnitServices services_;
    engine::Subscriptions relays_;
    // Requests since the last show, that one included; 0 before the first show of this run.
    int attempts_ = 0;
};

} // namespace ads::manager
