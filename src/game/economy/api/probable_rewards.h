// Weighted sets of rewards, as a config can hold them.
#pragma once

#include "game/economy/api/rewards.h"
#include "game/game_foundation/expressions/expressions.h"

namespace economy::rewards {

struct ProbableRewardModel {
    std::string reward_tag;
    RewardsModel rewards;
    game_foundation::expressions::ExpressionsModel weight;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct ProbableRewardsModel {
    std::vector<ProbableRewardModel> rewards;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

} // namespace economy::rewards
