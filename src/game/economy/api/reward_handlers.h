// A handler turns one kind of reward into a change of what the player has.
#pragma once

#include "game/economy/api/boosters.h"

namespace economy::chests {
struct ChestModel;
}

namespace economy::rewards {

NAMED_ENUM(RewardAssociationTypes, std::int32_t, Unknown, Chest, ProfileItem, Booster, Moves, Modifiers, Avatar,
           Equipment)

// What kind of thing a handler grants, and which booster or chest it is.
struct RewardMetaProvider {
    RewardAssociationTypes associated_reward_type = RewardAssociationTypes::Unknown;
    boosters::BoosterType associated_booster_type = boosters::BoosterType::None;
    const chests::ChestModel* associated_chest = nullptr;
};

class IRewardController {
public:
    virtual ~IRewardController() = default;

    // The key by which the rewards manager finds this handler: "profile.coins".
    virtual const std::string& RewardType() const = 0;
    virtual const RewardMetaProvider& Description() const = 0;
    // Grants the reward. Returns the rewards that were inside it, which the manager grants next.
    virtual std::vector<RewardModel> Process(const RewardModel& reward, const ProcessRewardMetaModel& meta) = 0;
    virtual std::vector<RewardModel> GetPossibleNestedRewards() const = 0;
};

} // namespace economy::rewards
