// Rewards: what is granted, and why.
#pragma once

#include <string>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/base/event.h"
#include "library/core/serialize/data_repository.h"

namespace economy::rewards {

// Also the reason of every change of coins, gems, energy and boosters. Saved by name.
// clang-format off
NAMED_ENUM(RewardModificationReason, std::int32_t,
    Unknown, Common, CheatMenu, StartGame, Game, BoosterUnlock, Store, DailyGoal, InteractiveHistory, WelcomeBonus,
    Shop, RewardedAd, GeneratorUpgrade, GeneratorUnlock, OfflineRevenue, Location, Investor, CollectableItem, Character,
    EquipmentDowngrade, Tutorial, EquipmentMerge, DailyBonus, FacebookLogin, DailySpin, LadderedOffer, OneTimeReward,
    DailySudoku, FacebookInvite, FacebookGift, ChooseProgress)
// clang-format on

struct RewardModel {
    std::string reward_tag;
    std::string reward;
    std::int32_t amount = 0;

    // Under which its handler is found: "profile.coins" is the reward "coins" with the tag "profile".
    std::string HandlerKey() const { return reward_tag.empty() ? reward : reward_tag + "." + reward; }

    void Serialize(core::serialize::IDataRepository& repository) const {
        repository.Put("reward", reward);
        repository.Put("amount", amount);
        repository.Put("reward_tag", reward_tag);
    }
    bool DeSerialize(const core::serialize::IDataRepository& repository) {
        reward = repository.Get("reward", "");
        amount = repository.Get("amount", 0);
        reward_tag = repository.Get("reward_tag", "");
        return true;
    }
};

// Why something is granted; it goes with the grant into logs, saved transactions and statistics.
struct ProcessRewardMetaModel {
    RewardModificationReason reason = RewardModificationReason::Unknown;
    std::string description;
    std::string type = "Common";
};

class IRewardsManager {
public:
    virtual ~IRewardsManager() = default;

    // Everything that was granted, rewards inside rewards included.
    virtual std::vector<RewardModel> ProcessReward(const RewardModel& reward, const ProcessRewardMetaModel& meta) = 0;
};

} // namespace economy::rewards
