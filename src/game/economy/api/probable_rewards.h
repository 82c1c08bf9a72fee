// Sets of rewards with weights, for a config from which one set is drawn.
#pragma once

#include "game/economy/api/rewards.h"
#include "game/game_foundation/expressions/expressions.h"
#include "library/core/serialize/saved_record.h"

namespace economy::rewards {

struct ProbableRewardModel : core::serialize::SavedRecord<ProbableRewardModel> {
    std::string reward_tag;
    RewardsModel rewards;
    game_foundation::expressions::ExpressionsModel weight;

    static void Keys(auto& key, auto& model) {
        key("reward_tag", model.reward_tag);
        key("rewards", model.rewards);
        key("weight", model.weight);
    }
};

struct ProbableRewardsModel : core::serialize::SavedRecord<ProbableRewardsModel> {
    std::vector<ProbableRewardModel> rewards;

    static void Keys(auto& key, auto& model) { key("rewards", model.rewards); }
};

} // namespace economy::rewards
