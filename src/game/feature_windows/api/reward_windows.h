// What the scenarios that show rewards are opened with.
//
//     AddModalScenario(ScenarioType::Rewards, RewardWindowScenarioModel{.rewards = granted});
//     AddModalScenario(ScenarioType::ChestReward, ChestRewardWindowScenarioModel::ToOpen({"oak"}, meta, "daily_spin"));
#pragma once

#include "game/economy/api/reward_names.h"
#include "game/game_foundation/user_data/currencies.h"

namespace feature_windows {

// For "Rewards" and "RewardsAutoFlow".
struct RewardWindowScenarioModel {
    economy::rewards::RewardsModel rewards;
    // Whether the scenario grants the rewards, and for which reason. Otherwise its opener has granted them.
    bool process_rewards = false;
    economy::rewards::ProcessRewardMetaModel reward_meta_model = economy::rewards::ProcessRewardMetaModel::Empty();
    // Whether coins and gems fly to their panels.
    bool rewards_flying_enable = true;
};

// For "ChestReward". When its rewards are nothing but chests, the scenario opens them, which grants what is inside.
// Any other list counts as granted: chests followed by their contents.
struct ChestRewardWindowScenarioModel : RewardWindowScenarioModel {
    // The reason for opening the chests.
    economy::rewards::ProcessRewardMetaModel chest_meta_model;
    // The currency that the chest was bought with, if any.
    game_foundation::user_data::UserProfileItemType key_type{};
    // What was paid, for the statistics: a price type, or "ungiven_reward".
    std::string price;

    static ChestRewardWindowScenarioModel ToOpen(const std::vector<std::string>& chest_ids,
                                                 const economy::rewards::ProcessRewardMetaModel& meta,
                                                 std::string price) {
        ChestRewardWindowScenarioModel model{{.reward_meta_model = meta}, meta, {}, std::move(price)};
        for (const std::string& id : chest_ids)
            model.rewards.rewards.push_back({std::string(economy::rewards::RewardsNamesHelper::ChestRewardTag), id, 1});
        return model;
    }
};

} // namespace feature_windows
