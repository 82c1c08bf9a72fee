// The controllers that feed the statistics. They look at amounts only, never at the reason of a change, and tell days
// apart by the day of the year alone.
#pragma once

#include "game/economy/api/boosters.h"
#include "game/game_foundation/clock/clock.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/social/statistics/facade.h"
#include "game/sudoku/api/campaign.h"

namespace social::statistics {

class BaseStatisticController : public IStatisticController {
public:
    void Initialize(StatisticCollectionFacade& facade) final { facade_ = &facade; }
    void Stop() final { subscriptions = {}; }
    void Serialize(IDataRepository&) const override {}
    bool DeSerialize(const IDataRepository&) override { return true; }

protected:
    explicit BaseStatisticController(StatisticValueType value_type) : value_type_(value_type) {}

    void SetValue(float value) { facade_->SetValue(value_type_, value); }
    void IncValue(float delta) { facade_->IncValue(value_type_, delta); }
    // Adds the difference when `to` is greater than `from`.
    void IncByRise(std::int64_t from, std::int64_t to) {
        if (to > from) IncValue(float(to - from));
    }

    // What `Run` listens to, until `Stop`.
    engine::Subscriptions subscriptions;

private:
    const StatisticValueType value_type_;
    StatisticCollectionFacade* facade_ = nullptr;
};

class GoldObtainedStatisticController final : public BaseStatisticController {
public:
    explicit GoldObtainedStatisticController(game_foundation::user_data::IUserProfileDataProvider& wallet)
        : BaseStatisticController(StatisticValueType::GoldObtainedCount), wallet_(wallet) {}
    void Run() override;

private:
    game_foundation::user_data::IUserProfileDataProvider& wallet_;
};

class GoldSpentStatisticController final : public BaseStatisticController {
public:
    explicit GoldSpentStatisticController(game_foundation::user_data::IUserProfileDataProvider& wallet)
        : BaseStatisticController(StatisticValueType::GoldSpentCount), wallet_(wallet) {}
    void Run() override;

private:
    game_foundation::user_data::IUserProfileDataProvider& wallet_;
};

// Counts a day when the game starts or loads a profile, not at midnight, and by the device's own clock.
class DaysPlayedStatisticController final : public BaseStatisticController {
public:
    DaysPlayedStatisticController() : BaseStatisticController(StatisticValueType::DaysPlayedCount) {}
    void Run() override;
    void Serialize(IDataRepository& repository) const override;
    bool DeSerialize(const IDataRepository& repository) override;

private:
    engine::DateTime last_played_date_;
};

class MagicEyeBoosterUsedStatisticController final : public BaseStatisticController {
public:
    explicit MagicEyeBoosterUsedStatisticController(economy::boosters::IBoosterStorageFacade& boosters)
        : BaseStatisticController(StatisticValueType::MagicEyeBoosterUsedCount), boosters_(boosters) {}
    void Run() override;

private:
    economy::boosters::IBoosterStorageFacade& boosters_;
};

// How often a level of the campaign was won again with a better score.
class ScoreImprovedCountStatisticController final : public BaseStatisticController {
public:
    explicit ScoreImprovedCountStatisticController(sudoku::campaign::ICampaignGameModeFacade& campaign)
        : BaseStatisticController(StatisticValueType::ScoreImprovedCount), campaign_(campaign) {}
    void Run() override;

private:
    sudoku::campaign::ICampaignGameModeFacade& campaign_;
};

// On how many days in a row a level of the campaign was won. A whole day without a win ends the row.
class SolvedPuzzlesDaysRowStatisticController final : public BaseStatisticController {
public:
    SolvedPuzzlesDaysRowStatisticController(sudoku::campaign::ICampaignGameModeFacade& campaign,
                                            game_foundation::engine_events::IEngineEventRaiser& ticks,
                                            game_foundation::clock::ITimeProvider& clock)
        : BaseStatisticController(StatisticValueType::SolvedPuzzlesDaysRow),
          campaign_(campaign),
          ticks_(ticks),
          clock_(clock) {}
    void Run() override;
    void Serialize(IDataRepository& repository) const override;
    bool DeSerialize(const IDataRepository& repository) override;

private:
    void CheckRow();
    void CountToday();

    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    game_foundation::engine_events::IEngineEventRaiser& ticks_;
    game_foundation::clock::ITimeProvider& clock_;
    engine::DateTime last_completed_puzzle_date_, last_row_check_date_;
};

} // namespace social::statistics
