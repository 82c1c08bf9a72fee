/*
 * Holds the ungiven rewards, chests and purchases in one saved record, and serves both the game,
 * which starts and commits transactions, and the saving, which takes and restores the record as a
 * memento. Questions about purchases go to `purchases_`, while their stored reasons are read from
 * `kept_`. Changes to either end in `Save`.
 */
#pragma once

#include "game/economy/ungiven_rewards/uncompleted_purchases.h"
#include "game/game_foundation/saving/save_utils.h"

namespace economy::ungiven_rewards {

class ProcessUngivenRewardsModuleFacade final : public IProcessUngivenRewardsModuleFacade {
public:
    explicit ProcessUngivenRewardsModuleFacade(shop::IStoreFacade& store);

    bool HasAnyRewards() const override;

    // Refers to the live list, which a start or a commit changes. Copy it before committing inside
    // a loop over it.
    const std::vector<UngivenRewardUserDataModel>& UngivenRewards() const override { return kept_.rewards; }
    using IProcessUngivenRewardsModuleFacade::StartRewardTransaction;
    void StartRewardTransaction(rewards::RewardsModel rewards, rewards::ProcessRewardMetaModel meta,
                                std::string transaction_id) override;
    void CommitRewardTransaction(std::string_view transaction_id) override;

    const std::vector<UngivenChestRewardUserDataModel>& UngivenChestRewards() const override {
        return kept_.chest_rewards;
    }
    void StartChestRewardTransaction(std::string chest_id, rewards::ProcessRewardMetaModel meta,
                                     std::string transaction_id) override;
    void CommitChestRewardTransaction(std::string_view transaction_id) override;

    bool UncompletedPurchasesAreReady() const override { return purchases_.IsReady(); }
    // The purchases as the store lists them now, empty until it is ready.
    // `UncompletedPurchasesUserData` gives the stored reasons instead, and the two lists need not
    // match.
    std::vector<shop::UncompletedPurchaseData> UncompletedPurchases() const override {
        return purchases_.UncompletedPurchases();
    }
    bool HasUncompletedPurchases() const override;
    const std::vector<UncompletedPurchaseUserDataModel>& UncompletedPurchasesUserData() const override {
        return kept_.uncompleted_purchases;
    }
    void ProcessUncompletedPurchase(shop::UncompletedPurchaseData purchase) override {
        purchases_.ProcessUncompletedPurchase(purchase);
    }

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::UngivenRewardsSaveKey; }
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(kept_); }
    // Reads into the existing record, so the reference that `purchases_` holds to its list stays
    // valid. It does not call `Save`, as what was just loaded needs no saving.
    void SetMemento(const core::serialize::IDataRepository& memento) override { kept_.DeSerialize(memento); }
    // Nothing is left to do here: the store is listened to from the constructor on.
    void Run() override {}
    void Stop() override {}

private:
    // Writes nothing itself; it tells the listeners that the memento has changed.
    void Save() { MementoChanged.Raise(*this); }

    // The order of these three matters. `purchases_` refers to a list in `kept_`, and the
    // subscription to an event of `purchases_`, so each is built after what it needs and destroyed
    // before it.
    ProcessUngivenRewardsUserDataProvider kept_;
    UncompletedPurchasesController purchases_;
    engine::Subscription purchase_changes_;
};

} // namespace economy::ungiven_rewards
