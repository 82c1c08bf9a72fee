// The daily puzzle: one level a day, rewarded by how fast it is solved.
#pragma once

#include "engine/waiting/task.h"
#include "game/economy/api/rewards.h"
#include "game/events/api/reset_timer.h"
#include "game/game_foundation/expressions/expressions.h"
#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"

namespace sudoku::level_data {
class GameLevelsDataProvider;
class SudokuGameLevelDataModel;
} // namespace sudoku::level_data

namespace events::daily_sudoku {

struct DailySudokuRewardDataModel : core::serialize::SavedRecord<DailySudokuRewardDataModel> {
    // The reward is for those who need at most this part of the level's time limit.
    float time_multiplier_threshold = 0;
    economy::rewards::RewardModel reward;

    static void Keys(auto& key, auto& model) {
        key("time_multiplier_threshold", model.time_multiplier_threshold);
        key("reward", model.reward);
    }
};

struct DailySudokuRewardsDataModel : core::serialize::SavedRecord<DailySudokuRewardsDataModel> {
    // Exactly three rewards: for 3, 2 and 1 stars.
    std::vector<DailySudokuRewardDataModel> rewards;

    static void Keys(auto& key, auto& model) { key("rewards", model.rewards); }
};

struct DailySudokuResetDataModel : core::serialize::SavedRecord<DailySudokuResetDataModel> {
    // When a new day begins, by the player's wall clock.
    int time_of_day_in_seconds = 21600;

    static void Keys(auto& key, auto& model) { key("time_of_day_in_seconds", model.time_of_day_in_seconds, 0); }
};

// The config "daily_sudoku_config".
struct DailySudokuConfigModel : core::serialize::SavedRecord<DailySudokuConfigModel> {
    game_foundation::expressions::ExpressionsModel availability_condition;
    DailySudokuResetDataModel reset_data_model;
    DailySudokuRewardsDataModel rewards;

    static void Keys(auto& key, auto& model) {
        key("availability_condition", model.availability_condition);
        key("reset_data_model", model.reset_data_model);
        key("rewards", model.rewards);
    }
};

class IDailySudokuFacade : public core::serialize::IMementoController {
public:
    virtual void Initialize(DailySudokuConfigModel config) = 0;

    // Once the condition has held, the daily puzzle is there for good.
    virtual void ValidateFeature() = 0;
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() = 0;
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsLevelTodayAvailableToken() = 0;

    // Empty while today's level is not chosen.
    virtual const std::string& CachedLevelId() const = 0;
    // The id of today's level. If none is chosen yet, a short level some way ahead in the campaign is chosen now.
    virtual engine::Task<std::string> GenerateLevelId() = 0;
    // The level was started: there is no other one until the next day.
    virtual void LaunchLevel() = 0;
    // The time until the next level; null while today's can be played.
    virtual ResetTimerValue& ResetTimerToken() = 0;
    // When the next level comes, by the player's wall clock.
    virtual std::optional<engine::DateTime> NextResetTime() const = 0;
    // The rewards for 3, 2 and 1 stars.
    virtual const std::vector<DailySudokuRewardDataModel>& Rewards() const = 0;

    // The device reminds the player when there is a new level.
    virtual bool IsNotificationsEnabled() const = 0;
    virtual void SetIsNotificationsEnabled(bool is_enabled) = 0;

    // Gives the player the data of a new one.
    virtual void Reset() = 0;
};

// The config of a level of the campaign; null when its asset can't be loaded. Throws `KeyError` for an unknown id.
engine::Task<std::shared_ptr<const sudoku::level_data::SudokuGameLevelDataModel>> LoadLevelConfig(
    const sudoku::level_data::GameLevelsDataProvider& levels, std::string level_id);

} // namespace events::daily_sudoku
