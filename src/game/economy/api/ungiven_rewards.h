// What the player has won or paid for but not yet been given. It survives the end of the program.
//
//     ungiven.StartRewardTransaction(prize, meta, "daily_spin");   // when the wheel stops
//     rewards.ProcessReward(prize, meta);                          // when he takes it,
//     ungiven.CommitRewardTransaction("daily_spin");               // in the same frame, so that both are saved as one
#pragma once

#include "game/economy/api/rewards.h"
#include "game/shop/api/store_manager.h"
#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"

namespace economy::ungiven_rewards {

struct UngivenRewardUserDataModel : core::serialize::SavedRecord<UngivenRewardUserDataModel> {
    economy::rewards::RewardsModel rewards;
    economy::rewards::ProcessRewardMetaModel meta;
    std::string transaction_id;

    static void Keys(auto& key, auto& model) {
        key("rewards", model.rewards);
        key("meta", model.meta);
        key("transaction_id", model.transaction_id);
    }
};

struct UngivenChestRewardUserDataModel : core::serialize::SavedRecord<UngivenChestRewardUserDataModel> {
    std::string chest_id;
    rewards::ProcessRewardMetaModel meta;
    std::string transaction_id;

    static void Keys(auto& key, auto& model) {
        key("chest", model.chest_id);
        key("meta", model.meta);
        key("transaction_id", model.transaction_id);
    }
};

// A purchase that was begun and not yet completed, with the reason for which it was begun.
struct UncompletedPurchaseUserDataModel {
    std::string product_id;
    std::optional<rewards::ProcessRewardMetaModel> meta;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

// The lists that it returns change with every start and commit: copy an entry before granting or committing it. Several
// entries may have the same transaction id; a commit removes the first of them.
class IProcessUngivenRewardsModuleFacade : public core::serialize::IMementoController {
public:
    // Whether any reward, chest or purchase waits.
    virtual bool HasAnyRewards() const = 0;

    virtual const std::vector<UngivenRewardUserDataModel>& UngivenRewards() const = 0;
    virtual void StartRewardTransaction(rewards::RewardsModel rewards, rewards::ProcessRewardMetaModel meta,
                                        std::string transaction_id) = 0;
    void StartRewardTransaction(const rewards::RewardModel& reward, rewards::ProcessRewardMetaModel meta,
                                std::string transaction_id) {
        StartRewardTransaction(rewards::RewardsModel{std::vector{reward}}, std::move(meta), std::move(transaction_id));
    }
    virtual void CommitRewardTransaction(std::string_view transaction_id) = 0;

    virtual const std::vector<UngivenChestRewardUserDataModel>& UngivenChestRewards() const = 0;
    virtual void StartChestRewardTransaction(std::string chest_id, rewards::ProcessRewardMetaModel meta,
                                             std::string transaction_id) = 0;
    virtual void CommitChestRewardTransaction(std::string_view transaction_id) = 0;

    // False, and no purchases, until things can be bought for money.
    virtual bool UncompletedPurchasesAreReady() const = 0;
    virtual std::vector<shop::UncompletedPurchaseData> UncompletedPurchases() const = 0;
    // Whether any purchase has its result and only waits to be completed.
    virtual bool HasUncompletedPurchases() const = 0;
    virtual const std::vector<UncompletedPurchaseUserDataModel>& UncompletedPurchasesUserData() const = 0;
    // Lets the shop grant the purchase, for the reason with which it was begun.
    virtual void ProcessUncompletedPurchase(shop::UncompletedPurchaseData purchase) = 0;
};

// Grants and commits every reward with this transaction id, and returns how many there were.
int GrantUngivenRewards(IProcessUngivenRewardsModuleFacade& ungiven, rewards::IRewardsManager& rewards,
                        std::string_view transaction_id);

} // namespace economy::ungiven_rewards
