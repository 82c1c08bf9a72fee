// Rewards: what is granted, and why.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/base/event.h"
#include "library/core/serialize/saved_record.h"

namespace economy::rewards {

// Why a reward is granted, or why coins, gems, energy or boosters change. Saved by name.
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

    // The key under which the reward's handler is found: "profile.coins" for the reward "coins" with the tag "profile".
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

// Rewards that are granted together, in this order.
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

    // For a grant without a reason.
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

    // Returns what was granted, each reward followed by those that were inside it. One without a handler is left out
    // silently, and one whose handler fails with an error in the log; a grant throws only when it gave nothing at all.
    virtual std::vector<RewardModel> ProcessReward(const RewardsModel& rewards, const ProcessRewardMetaModel& meta) = 0;
    std::vector<RewardModel> ProcessReward(const RewardModel& reward, const ProcessRewardMetaModel& meta) {
        return ProcessReward(RewardsModel{std::vector{reward}}, meta);
    }
    engine::Event<> BeforeRewardsProceed;
    // Raised at the end of every grant, even of one that gave nothing.
    engine::Event<const ProcessRewardMetaModel&, const std::vector<RewardModel>&> RewardsProceed;

    // Replaces the handler that has the same key.
    virtual void Register(std::shared_ptr<IRewardController> handler) = 0;
    // Removes the handler that has the same key as this one, whichever it is.
    virtual void Unregister(const IRewardController& handler) = 0;
    virtual void UnregisterAll() = 0;
    // The keys of all handlers, in the order in which each key was first registered.
    virtual std::vector<std::string> AvailableRewardTypes() const = 0;
    virtual bool HasReward(std::string_view handler_key) const = 0;

    // `GetDescription` gives null and `GetPossibleRewards` an empty list for a key without a handler, and both log an
    // error.
    virtual const RewardMetaProvider* GetDescription(std::string_view handler_key) const = 0;
    // The rewards that may be inside this one. Those whose id, without its tag, has no handler are left out.
    virtual std::vector<RewardModel> GetPossibleRewards(std::string_view handler_key) const = 0;
};

} // namespace economy::rewards
