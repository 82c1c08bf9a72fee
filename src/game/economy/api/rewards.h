// Rewards: what is granted, and why.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/base/event.h"
#include "library/core/serialize/saved_record.h"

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

    static void Keys(auto& key, auto& model) {
        key("reward", model.reward);
        key("amount", model.amount);
        key("reward_tag", model.reward_tag);
    }
    void Serialize(core::serialize::IDataRepository& repository) const {
        core::serialize::WriteKeys(*this, repository);
    }
    bool DeSerialize(const core::serialize::IDataRepository& repository) {
        return core::serialize::ReadKeys(*this, repository);
    }
};

// Granted in this order.
struct RewardsModel {
    std::vector<RewardModel> rewards;

    static RewardsModel Empty() { return {}; }

    static void Keys(auto& key, auto& model) { key("rewards", model.rewards); }
    void Serialize(core::serialize::IDataRepository& repository) const {
        core::serialize::WriteKeys(*this, repository);
    }
    bool DeSerialize(const core::serialize::IDataRepository& repository) {
        return core::serialize::ReadKeys(*this, repository);
    }
};

// Why something is granted; it goes with the grant into logs, saved transactions and statistics.
struct ProcessRewardMetaModel {
    RewardModificationReason reason = RewardModificationReason::Unknown;
    std::string description;
    std::string type = "Common";

    // For who has nothing to say.
    static ProcessRewardMetaModel Empty() { return {.type = ""}; }
    std::string ToString() const;

    static void Keys(auto& key, auto& model) {
        key("reason", model.reason);
        key("description", model.description);
        key("type", model.type, "");
    }
    void Serialize(core::serialize::IDataRepository& repository) const {
        core::serialize::WriteKeys(*this, repository);
    }
    bool DeSerialize(const core::serialize::IDataRepository& repository) {
        return core::serialize::ReadKeys(*this, repository);
    }
};

// See reward_handlers.h.
class IRewardController;
struct RewardMetaProvider;

// The one door through which everything is given to the player.
class IRewardsManager {
public:
    virtual ~IRewardsManager() = default;

    // Everything that was granted, each reward followed by those that were inside it. One without a handler is left out
    // without a word. What a handler throws ends the grant; what was granted before stays.
    virtual std::vector<RewardModel> ProcessReward(const RewardsModel& rewards, const ProcessRewardMetaModel& meta) = 0;
    std::vector<RewardModel> ProcessReward(const RewardModel& reward, const ProcessRewardMetaModel& meta) {
        return ProcessReward(RewardsModel{std::vector{reward}}, meta);
    }
    engine::Event<> BeforeRewardsProceed;
    // At the end of every grant, even of one that gave nothing.
    engine::Event<const ProcessRewardMetaModel&, const std::vector<RewardModel>&> RewardsProceed;

    // Takes the place of another with the same key.
    virtual void Register(std::shared_ptr<IRewardController> handler) = 0;
    // Whichever has this one's key.
    virtual void Unregister(const IRewardController& handler) = 0;
    virtual void UnregisterAll() = 0;
    // The keys, in the order in which they first came.
    virtual std::vector<std::string> AvailableRewardTypes() const = 0;
    virtual bool HasReward(std::string_view handler_key) const = 0;

    // Null and none, with an error in the log, for a key without a handler.
    virtual const RewardMetaProvider* GetDescription(std::string_view handler_key) const = 0;
    // What may be inside it, as far as the id without its tag has a handler.
    virtual std::vector<RewardModel> GetPossibleRewards(std::string_view handler_key) const = 0;
};

} // namespace economy::rewards
