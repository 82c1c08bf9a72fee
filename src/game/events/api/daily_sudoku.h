// The daily puzzle: one level a day, rewarded by how fast it is solved.
#pragma once

#include "game/economy/api/rewards.h"

namespace events::daily_sudoku {

struct DailySudokuRewardDataModel {
    // The reward is for those who need at most this part of the level's time limit.
    float time_multiplier_threshold = 0;
    economy::rewards::RewardModel reward;
};

class IDailySudokuFacade {
public:
    virtual ~IDailySudokuFacade() = default;

    // The level was started: there is no other one until the next day.
    virtual void LaunchLevel() = 0;
    // For 3, 2 and 1 stars.
    virtual const std::vector<DailySudokuRewardDataModel>& Rewards() const = 0;
};

} // namespace events::daily_sudoku
