// What the shop and the window of an offer do alike: they start purchases, and show what became of them.
#pragma once

#include <deque>

#include "game/economy/api/ungiven_rewards.h"
#include "game/shop/api/store.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace feature_windows::purchases {

using namespace window_layer;
using Product = std::shared_ptr<shop::IStoreProductRuntimeReadonly>;
using Price = std::shared_ptr<shop::IPriceController>;

// The first price that is ready and can be paid; null when there is none.
Price PayablePriceOf(const shop::IStoreProductRuntimeReadonly& product);

struct NextScenario {
    ScenarioType type;
    ScenarioModel model;
};
// "NoAdsReward", "ChestReward" or "Rewards", by the rewards that the catalogue lists for the product.
NextScenario RewardScenarioOf(const shop::PurchaseDoneArgs& purchase, economy::rewards::ProcessRewardMetaModel meta);

class SellingScenario : public ExternalControlWindowScenario {
public:
    void Resume(const ResumeScenarioModel& model) override;

protected:
    using UngivenRewards = economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade;

    SellingScenario(ScenarioType type, shop::IStoreFacade& store, UngivenRewards& ungiven_rewards)
        : ExternalControlWindowScenario(type), store(store), ungiven_rewards_(ungiven_rewards) {}

    // For `OnExecute`. From now on, or from when the store is ready, the end of any purchase opens its window.
    void WatchPurchases();
    virtual void HandlePurchaseDone(const shop::PurchaseDoneArgs& purchase);

    // To be called before the product is bought. If an earlier payment for it has come meanwhile, hands that out; if
    // one is still under way, says so. In both cases it is true, and the product must not be bought.
    bool EndEarlierPurchase(const std::string& product_id);
    static bool IsOffline();
    static void InitiatePurchase(const std::string& product_id, shop::IPriceController& price);
    // Opens the waiting window, which gives way to the window of the outcome, and begins a second later.
    // Nothing is bought when that window has gone by then, or could not open.
    void InitiatePurchaseBehindWaitingWindow(const std::string& product_id, const Price& price);

    shop::IStoreFacade& store;

private:
    engine::Routine InitiatePurchaseLater(std::string product_id, Price price);
    void ShowOutcome(const shop::PurchaseDoneArgs& purchase);
    void ShowDueRewards();
    // Grants what was paid for the product and waits among the uncompleted purchases, and drops refusals that came as
    // late. False when nothing was given.
    bool HandOutPayment(const std::string& product_id);
    // For an order that is paid for later: hands it out if that happens while this scenario still runs.
    void HandOutWhenPaid(const shop::IStoreProductRuntimeReadonly& product);

    UngivenRewards& ungiven_rewards_;
    int waiting_windows_opened_ = 0;
    // The product for which the last of them was opened.
    std::string awaited_product_;
    // The windows of purchases that ended while another window lay over this one.
    std::deque<NextScenario> due_rewards_;
};

} // namespace feature_windows::purchases
