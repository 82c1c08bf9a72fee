// The daily puzzle: one level a day, rewarded by how fast it is solved.
#pragma once

#include "engine/waiting/task.h"
#include "game/economy/api/rewards.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace events::daily_sudoku {

struct DailySudokuRewardDataModel {
    // The reward is for those who need at most this part of the level's time limit.
    float time_multiplier_threshold = 0;
    economy::rewards::RewardModel reward;
};

class IDailySudokuFacade {
public:
    virtual ~IDailySudokuFacade() = default;

    // Once the condition has held, the daily puzzle is there for good.
    virtual void ValidateFeature() = 0;
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() = 0;
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsLevelTodayAvailableToken() = 0;
    // That of today's level.
    virtual engine::Task<std::string> GenerateLevelId() = 0;

    // The level was started: there is no other one until the next day.
    virtual void LaunchLevel() = 0;
    // For 3, 2 and 1 stars.
    virtual const std::vector<DailySudokuRewardDataModel>& Rewards() const = 0;

    // The device reminds the player when there is a new level.
    virtual bool IsNotificationsEnabled() const = 0;
    virtual void SetIsNotificationsEnabled(bool is_enabled) = 0;
};

} // namespace events::daily_sudoku
