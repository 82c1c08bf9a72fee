/*
 * Keeps what the player is owed until it has been handed over. Rewards and chests are kept as
 * transactions: a start appends an entry, a commit removes it by its id, and both announce a
 * change to be saved. Purchases are followed by `UncompletedPurchasesController`, which edits the
 * same kept data and reports its changes back. `GrantUngivenRewards` pays out the entries of one
 * transaction through the rewards manager.
 */
#include "game/economy/ungiven_rewards/facade.h"

namespace economy::ungiven_rewards {

using rewards::ProcessRewardMetaModel;

// The controller works directly on the list inside `kept_`, so its changes are part of the next
// memento without being copied over.
ProcessUngivenRewardsModuleFacade::ProcessUngivenRewardsModuleFacade(shop::IStoreFacade& store)
    : purchases_(store, kept_.uncompleted_purchases),
      purchase_changes_(purchases_.MementoChanged.Subscribe([this] { Save(); })) {}

bool ProcessUngivenRewardsModuleFacade::HasAnyRewards() const {
    return !kept_.rewards.empty() || !kept_.chest_rewards.empty() || HasUncompletedPurchases();
}

bool ProcessUngivenRewardsModuleFacade::HasUncompletedPurchases() const {
    // A purchase counts only in the state `Ready`; one that the store lists in another state does
    // not. Before the store is ready the list is empty, so the answer is false.
    return std::ranges::any_of(UncompletedPurchases(), [](const shop::UncompletedPurchaseData& purchase) {
        return purchase.method->State() == shop::PurchaseStates::Ready;
    });
}

// Every start and every commit is saved: otherwise a restart would lose a prize, or give it twice.

void ProcessUngivenRewardsModuleFacade::StartRewardTransaction(rewards::RewardsModel rewards,
                                                               ProcessRewardMetaModel meta,
                                                               std::string transaction_id) {
    kept_.rewards.push_back(
        {.rewards = std::move(rewards), .meta = std::move(meta), .transaction_id = std::move(transaction_id)});
    Save();
}

void ProcessUngivenRewardsModuleFacade::CommitRewardTransaction(std::string_view transaction_id) {
    // Removes one entry, the oldest with this id. Two starts under one id therefore need two
    // commits.
    RemoveFirst(kept_.rewards, &UngivenRewardUserDataModel::transaction_id, transaction_id);
    Save();
}

void ProcessUngivenRewardsModuleFacade::StartChestRewardTransaction(std::string chest_id, ProcessRewardMetaModel meta,
                                                                    std::string transaction_id) {
    // Just the chest's id and the reason are kept, not the rewards inside.
    kept_.chest_rewards.push_back(
        {.chest_id = std::move(chest_id), .meta = std::move(meta), .transaction_id = std::move(transaction_id)});
    Save();
}

void ProcessUngivenRewardsModuleFacade::CommitChestRewardTransaction(std::string_view transaction_id) {
    RemoveFirst(kept_.chest_rewards, &UngivenChestRewardUserDataModel::transaction_id, transaction_id);
    Save();
}

int GrantUngivenRewards(IProcessUngivenRewardsModuleFacade& ungiven, rewards::IRewardsManager& rewards,
                        std::string_view transaction_id) {
    // A copy, because each commit below erases from the list that `UngivenRewards` refers to.
    auto due = ungiven.UngivenRewards();
    std::erase_if(due, [&](const auto& entry) { return entry.transaction_id != transaction_id; });
    for (const UngivenRewardUserDataModel& entry : due) {
        // The commit follows the grant, so when `ProcessReward` throws, this entry and those after
        // it stay kept for another try. With two entries under the given id and one under another,
        // both are granted, the third stays and the result is 2.
        rewards.ProcessReward(entry.rewards, entry.meta);
        ungiven.CommitRewardTransaction(transaction_id);
    }
    return int(due.size());
}

} // namespace economy::ungiven_rewards
