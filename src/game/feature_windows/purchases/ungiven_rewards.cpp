/*
 * Works through three sources of owed rewards, and opens at most one window per step. OnExecute
 * takes a snapshot of the uncompleted purchases and starts the first step; each Resume, after a
 * window has gone, starts the next. Chests and other rewards are read afresh from the module each
 * time, so their records must be committed, or the same one would come up again. When no source
 * opens a window, the scenario completes.
 */
#include "game/feature_windows/purchases/ungiven_rewards.h"

#include "engine/base/first_with.h"
#include "engine/base/guarded.h"
#include "game/feature_windows/api/reward_windows.h"
#include "game/feature_windows/purchases/selling_scenario.h"

namespace feature_windows::purchases {

using economy::rewards::ProcessRewardMetaModel;
using economy::ungiven_rewards::UncompletedPurchaseUserDataModel;

engine::Routine ProcessUngivenRewardsWindowScenario::OnExecute() {
    const auto purchases = ungiven_.UncompletedPurchases();
    // An own queue lets each purchase be tried once per execution, even if it fails and stays
    // uncompleted in the module.
    uncompleted_purchases_.assign(purchases.begin(), purchases.end());
    is_chest_unopened_ = false;
    co_return ProcessNext();
}

void ProcessUngivenRewardsWindowScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    // A chest that could not be opened would come next again, and fail again. Its record stays for another time.
    if (is_chest_unopened_) return GiveUp();
    ProcessNext();
}

void ProcessUngivenRewardsWindowScenario::ProcessNext() {
    // Short-circuiting keeps the order and stops at the first source that opened a window; the
    // rest wait for Resume.
    if (!ProcessUncompletedPurchases() && !ProcessUngivenChestRewards() && !ProcessUngivenRewards()) CompleteScenario();
}

bool ProcessUngivenRewardsWindowScenario::ProcessUncompletedPurchases() {
    while (!uncompleted_purchases_.empty()) {
        // A copy, since pop_front destroys the element before it is used.
        const shop::UncompletedPurchaseData purchase = uncompleted_purchases_.front();
        uncompleted_purchases_.pop_front();
        // A purchase that is not ready, or that opens no window, is dropped from this queue only,
        // and the loop goes on to the next.
        if (purchase.method->State() == shop::PurchaseStates::Ready && ProcessUncompletedPurchase(purchase))
            return true;
    }
    return false;
}

// The store reports the outcome inside the call. It reports nothing for a purchase that was completed meanwhile.
bool ProcessUngivenRewardsWindowScenario::ProcessUncompletedPurchase(const shop::UncompletedPurchaseData& purchase) {
    // There may be no saved entry for the product, or one without meta; both cases go on with an
    // empty meta.
    const auto* const entry = engine::FirstWith(ungiven_.UncompletedPurchasesUserData(),
                                                &UncompletedPurchaseUserDataModel::product_id, purchase.product->Id());
    const auto meta = entry && entry->meta ? *entry->meta : ProcessRewardMetaModel::Empty();

    std::optional<NextScenario> next;
    // Catches the outcome while the call below runs. The first success is kept: further ones in
    // the same call would not replace it.
    auto outcome = store_.StoreManager()->PurchaseDone.Subscribe([&](const shop::PurchaseDoneArgs& done) {
        if (done.is_success && !next) next = RewardScenarioOf(done, meta);
    });
    // One that fails keeps no other waiting.
    engine::Guarded("feature_windows.UngivenRewards", [&] { ungiven_.ProcessUncompletedPurchase(purchase); });
    // The handler refers to locals of this method, so it has to end before they go.
    outcome.End();
    if (next) AddModalScenario(next->type, next->model);
    return next.has_value();
}

// The chest's scenario opens it as it starts, and that is its only grant.
bool ProcessUngivenRewardsWindowScenario::ProcessUngivenChestRewards() {
    if (ungiven_.UngivenChestRewards().empty()) return false;
    // Copied, so that committing the transaction cannot pull the data away from under the window's
    // model.
    const auto chest = ungiven_.UngivenChestRewards().front();
    // Set before the scenario is added, so that a Resume without a grant in between finds it true
    // and gives up.
    is_chest_unopened_ = true;
    engine::Subscription grant;
    grant = rewards_.RewardsProceed.Subscribe([&](const auto&, const auto&) {
        grant.End();
        // The exchange clears the flag as it reads it: the record is committed at most once, and
        // the next Resume goes on to the next reward.
        if (IsRunning() && std::exchange(is_chest_unopened_, false))
            ungiven_.CommitChestRewardTransaction(chest.transaction_id);
    });
    AddModalScenario(ScenarioType::ChestReward,
                     ChestRewardWindowScenarioModel::ToOpen({chest.chest_id}, chest.meta, "ungiven_reward"));
    return true;
}

bool ProcessUngivenRewardsWindowScenario::ProcessUngivenRewards() {
    const auto& records = ungiven_.UngivenRewards();
    // Gifts for invitations are granted by the main menu.
    const auto found =
        std::ranges::find_if(records, [](const auto& record) { return record.transaction_id != "FacebookInvite"; });
    if (found == records.end()) return false;
    // A copy again: the record is still needed for the window after its transaction has been
    // committed.
    const auto record = *found;
    // Granted before the commit: if granting throws, the record is still there for another time.
    // The window comes last, when the reward is already given.
    rewards_.ProcessReward(record.rewards, record.meta);
    ungiven_.CommitRewardTransaction(record.transaction_id);
    AddModalScenario(ScenarioType::Rewards, RewardWindowScenarioModel{.rewards = record.rewards});
    return true;
}

} // namespace feature_windows::purchases
