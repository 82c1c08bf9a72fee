/*
 * Takes a purchase from its start to the window that tells its outcome. It starts either directly
 * or behind a waiting window, and the outcome comes back through the store manager's
 * `PurchaseDone`, so `WatchPurchases` has to run before a purchase is begun. `awaited_product_`
 * links the two halves by naming the product the waiting window was opened for. `ShowOutcome`
 * replaces that window with the result, or queues the reward window in `due_rewards_`, from which
 * one at a time is shown whenever the scenario is not paused.
 */
#include "game/feature_windows/purchases/selling_scenario.h"

#include "engine/base/guarded.h"
#include "engine/device/device.h"
#include "game/feature_windows/api/reward_windows.h"
#include "game/feature_windows/purchases/status_windows.h"
#include "game/shop/api/store_names.h"
#include "library/ui_framework/navigation/navigation_manager.h"

namespace feature_windows::purchases {

using economy::rewards::RewardModel;
using economy::rewards::RewardModificationReason;
using economy::rewards::RewardsMetaConst;
using economy::rewards::RewardsNamesHelper;
using shop::StoreNamesHelper;

// The order of the purchase methods is the order of preference. Null means that nothing can be
// paid now, either because no price is ready or because the player has too little.
Price PayablePriceOf(const shop::IStoreProductRuntimeReadonly& product) {
    for (const Price& price : product.PurchaseMethods())
        if (price->IsReadyForPurchase() && price->IsEnoughResourcesForPurchase()) return price;
    return nullptr;
}

// Several payments of one product that have waited together are granted at once, each with the whole list.
static economy::rewards::RewardsModel TimesPaid(economy::rewards::RewardsModel listed,
                                                const economy::rewards::RewardsModel& granted) {
    // Two listed rewards and six granted ones make three payments, so a listed amount of 100
    // becomes 300. The divisor is at least 1 for a product that lists nothing, and the factor at
    // least 1 for a purchase that granted nothing.
    const int times = int(granted.rewards.size() / std::max<std::size_t>(listed.rewards.size(), 1));
    for (RewardModel& reward : listed.rewards)
        reward.amount = engine::SaturatedProduct(reward.amount, std::max(times, 1));
    return listed;
}

NextScenario RewardScenarioOf(const shop::PurchaseDoneArgs& purchase, economy::rewards::ProcessRewardMetaModel meta) {
    const auto& listed = purchase.product.Rewards();
    const auto has = [&](std::string_view tag) {
        return std::ranges::count(listed.rewards, tag, &RewardModel::reward_tag) > 0;
    };
    // Tested first, so a product that removes advertisements gets this window even if it also
    // contains a chest.
    if (has(RewardsNamesHelper::AdvertisementRewardTag)) return {ScenarioType::NoAdsReward};
    if (!has(RewardsNamesHelper::ChestRewardTag))
        return {ScenarioType::Rewards, RewardWindowScenarioModel{.rewards = TimesPaid(listed, purchase.granted)}};

    // A chest's window gets what was really granted, not the multiplied list that the plain reward
    // window shows.
    ChestRewardWindowScenarioModel chest{
        {.rewards = purchase.granted}, std::move(meta), {}, purchase.method.PriceType()};
    // Only a purchase for coins or gems has a currency that can be named as the key; otherwise
    // `key_type` keeps its default.
    if (purchase.method.Type() == StoreNamesHelper::SoftPurchaseType)
        chest.key_type = StoreNamesHelper::GetProfileItemType(purchase.method.CurrencyName());
    return {ScenarioType::ChestReward, std::move(chest)};
}

// --- starting ---

bool SellingScenario::EndEarlierPurchase(const std::string& product_id) {
    // True tells the caller that an earlier purchase of this product has been dealt with or still
    // stands in the way, so no new one should begin.
    if (HandOutPayment(product_id)) return true;
    const auto is_under_way = [&](const auto& earlier) { return earlier.product->Id() == product_id; };
    // Comes after the hand-out, so what it finds is a purchase that is still running or whose
    // rewards could not be given.
    if (std::ranges::none_of(ungiven_rewards_.UncompletedPurchases(), is_under_way)) return false;
    AddModalScenario(ScenarioType::ServerConnectionProblems);
    return true;
}

bool SellingScenario::HandOutPayment(const std::string& product_id) {
    bool is_given = false;
    for (const shop::UncompletedPurchaseData& ended : ungiven_rewards_.UncompletedPurchases()) {
        // Skips other products and purchases that have no result yet.
        if (ended.product->Id() != product_id || ended.method->State() != shop::PurchaseStates::Ready) continue;
        // Read before processing, while the state is still `Ready`; the test below then looks at
        // the state that processing has left behind.
        const bool is_paid = ended.method->Result() == shop::PurchaseResults::Succeed;
        // Guarded one by one, so a purchase that throws doesn't keep the later ones from their
        // turn.
        engine::Guarded("feature_windows.SellingScenario", [&] { ungiven_rewards_.ProcessUncompletedPurchase(ended); });
        // One whose rewards could not be given goes on waiting.
        is_given |= is_paid && ended.method->State() == shop::PurchaseStates::WaitStart;
    }
    // True only if a paid purchase was handed out. Clearing away a failed one doesn't count, so
    // the player can buy again at once.
    return is_given;
}

bool SellingScenario::IsOffline() {
    return engine::device::NetworkReachability() == engine::device::Reachability::None;
}

void SellingScenario::InitiatePurchase(const std::string& product_id, shop::IPriceController& price) {
    price.InitiatePurchase({RewardModificationReason::Shop, product_id, RewardsMetaConst::StoreRewardType});
}

void SellingScenario::InitiatePurchaseBehindWaitingWindow(const std::string& product_id, const Price& price) {
    AddModalScenario(ScenarioType::WaitingTransaction);
    // Set before the routine starts, since `ShowOutcome` recognises the outcome by this id.
    awaited_product_ = product_id;
    StartRoutine(InitiatePurchaseLater(product_id, price));
}

// Takes its parameters by value, because the routine goes on after the caller's references have
// ended.
engine::Routine SellingScenario::InitiatePurchaseLater(std::string product_id, Price price) {
    // Numbers this window. If the player leaves it and opens a second one within the second of
    // waiting, the first routine holds 1 against a count of 2 and gives up, so only one purchase
    // is begun.
    const int own_window = ++waiting_windows_opened_;
    co_await engine::Seconds(1);
    // Without its window the player can buy again, which would fail the purchase that is under way.
    const auto& navigation = ui_framework::navigation::NavigationManager::Current();
    if (own_window != waiting_windows_opened_ ||
        !navigation.IsOnStack(engine::ToText(ScenarioType::WaitingTransaction)))
        co_return;
    try {
        // A purchase for coins or gems does not check the balance itself.
        if (price->IsEnoughResourcesForPurchase()) co_return InitiatePurchase(product_id, *price);
    } catch (...) {
        // Logged and not passed on, so that the waiting window is still replaced below, just as
        // when the balance is too low.
        engine::LogCurrentException("feature_windows.SellingScenario");
    }
    // No outcome will come, and the player can't close that window.
    CompleteModalScenario(ScenarioType::WaitingTransaction, ScenarioType::UnsuccessfulPurchase);
}

// --- the outcome ---

void SellingScenario::WatchPurchases() {
    // Also drops reward windows left over from an earlier run of the scenario.
    due_rewards_.clear();
    if (shop::IStoreManager* const manager = store.StoreManager())
        subscriptions +=
            manager->PurchaseDone.Subscribe([this](const auto& purchase) { HandlePurchaseDone(purchase); });
    else
        subscriptions += store.StoreReady.Subscribe([this] { WatchPurchases(); });
}

void SellingScenario::HandlePurchaseDone(const shop::PurchaseDoneArgs& purchase) {
    // The store's other listeners must hear of the purchase even when its window is refused.
    try {
        ShowOutcome(purchase);
    } catch (...) {
        engine::LogCurrentException("feature_windows.SellingScenario");
    }
}

void SellingScenario::ShowOutcome(const shop::PurchaseDoneArgs& purchase) {
    constexpr auto waiting = ScenarioType::WaitingTransaction;
    const bool is_awaited = purchase.product.Id() == awaited_product_;
    if (!purchase.is_success) {
        // A failure of a product that this window isn't waiting for passes silently; a success is
        // shown in either case.
        if (!is_awaited) return;
        // The payment is put off, not refused. The player still gets the error window now, and the
        // rewards once the payment succeeds.
        if (purchase.method.GetCustomNumber(StoreNamesHelper::PurchaseDeferredKey) == 1)
            HandOutWhenPaid(purchase.product);
        CompleteModalScenario(waiting, ScenarioType::PurchaseErrorComposite,
                              PurchaseErrorsCompositeWindowScenarioModel::Of(purchase.method));
        return;
    }
    const auto [type, model] =
        RewardScenarioOf(purchase, {RewardModificationReason::Shop, RewardsMetaConst::StoreRewardType});
    // False when the waiting window is no longer there to be replaced. The reward then goes to the
    // queue like that of a purchase nobody waited for.
    if (is_awaited && CompleteModalScenario(waiting, type, model)) return;
    due_rewards_.push_back({type, model});
    ShowDueRewards();
}

void SellingScenario::HandOutWhenPaid(const shop::IStoreProductRuntimeReadonly& product) {
    // Only one try: a payment whose rewards can't be given succeeds anew inside it, to wait among the others.
    for (const Price& price : product.PurchaseMethods())
        subscriptions +=
            price->StateChanged.Subscribe([this, id = product.Id(), is_tried = false](const auto& payment) mutable {
                // The order matters: other changes of state don't use up the try, and the flag is
                // set before `HandOutPayment` runs, so a success raised within it is ignored. Each
                // price has its own flag.
                if (payment.result == shop::PurchaseResults::Succeed && !std::exchange(is_tried, true))
                    HandOutPayment(id);
            });
}

// Shows one window at a time, because the windows of rewards share their backdrop.
void SellingScenario::ShowDueRewards() {
    // While paused, another window lies above this scenario; the queue stays as it is until
    // `Resume`.
    if (due_rewards_.empty() || State() == ScenarioState::Pause) return;
    // A copy, because `pop_front` destroys the element. It is removed before the window is added,
    // so a nested call can't show it twice.
    const NextScenario next = due_rewards_.front();
    due_rewards_.pop_front();
    AddModalScenario(next.type, next.model);
}

void SellingScenario::Resume(const ResumeScenarioModel& model) {
    // The base class goes first: as long as the state is `Pause`, `ShowDueRewards` returns without
    // showing anything.
    ExternalControlWindowScenario::Resume(model);
    ShowDueRewards();
}

} // namespace feature_windows::purchases
