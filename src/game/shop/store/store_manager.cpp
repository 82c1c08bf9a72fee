/*
 * Turns product configs into runtime products and leads each of their prices from payment to
 * reward. Every state change of a price goes through one check, which drops an idle purchase from
 * the uncompleted list, keeps one that can't be completed yet, or finishes it. Finishing grants
 * the rewards if the price was paid, tells the listeners and has the price consume its result.
 */
#include "game/shop/store/store_manager.h"

#include <algorithm>

namespace shop {
namespace {

using economy::rewards::ProcessRewardMetaModel;
using economy::rewards::RewardsModel;

class StoreProductRuntimeModel final : public IStoreProductRuntimeReadonly {
public:
    StoreProductRuntimeModel(const StoreProductModel& model, const PriceControllersFactory& prices) : model_(model) {
        const auto add = [&](const PriceModel& price) {
            methods_.push_back(prices.CreatePriceController({price.price_type, price.amount, model.id}));
        };
        // The main price comes last: with two extra variants, these are at 0 and 1 and the main
        // price is at 2.
        std::ranges::for_each(model.extra_price_variants, add);
        add(model.price);
    }

    const std::string& Id() const override { return model_.id; }
    const StoreProductMetaModel& Meta() const override { return model_.meta; }
    const RewardsModel& Rewards() const override { return model_.rewards; }
    const std::vector<std::shared_ptr<IPriceController>>& PurchaseMethods() const override { return methods_; }

private:
    const StoreProductModel model_;
    std::vector<std::shared_ptr<IPriceController>> methods_;
};

} // namespace

// Earlier products move to the hidden list because the listeners hold them only weakly. With 5
// products and 1 withdrawn, the first call leaves 5 shown and 1 hidden; the second leaves 5 shown
// and 7 hidden.
void StoreManager::Init(const PriceControllersFactory& prices) {
    for (auto& product : std::exchange(products_, {})) hidden_products_.push_back(std::move(product));
    for (const StoreProductModel& model : config_.products) products_.push_back(Make(model, prices));
    for (const StoreProductModel& model : withdrawn_) hidden_products_.push_back(Make(model, prices));
}

std::shared_ptr<IStoreProductRuntimeReadonly> StoreManager::Make(const StoreProductModel& model,
                                                                 const PriceControllersFactory& prices) {
    const auto product = std::make_shared<StoreProductRuntimeModel>(model, prices);
    for (const auto& method : product->PurchaseMethods()) {
        // Weakly, as the price keeps its listeners.
        prices_ +=
            method->StateChanged.Subscribe([this, product = std::weak_ptr(product), method = std::weak_ptr(method)](
                                               const auto&) { CheckPurchaseResult({product.lock(), method.lock()}); });
        // The price may have reached its state before anybody listened. So a purchase can be
        // finished here, before `Get` finds the new product.
        CheckPurchaseResult({product, method});
    }
    return product;
}

std::shared_ptr<IStoreProductRuntimeReadonly> StoreManager::Get(std::string_view id) const {
    // Hidden products are not searched: an id found only among them gives null.
    const auto product = std::ranges::find(products_, id, &IStoreProductRuntimeReadonly::Id);
    return product == products_.end() ? nullptr : *product;
}

void StoreManager::ProcessUncompletedPurchase(const UncompletedPurchaseData& purchase) {
    purchase.method->SetCanCompletePurchase(true);
    CheckPurchaseResult(purchase);
}

void StoreManager::CheckPurchaseResult(UncompletedPurchaseData purchase) {
    const PurchaseStates state = purchase.method->State();
    // This is the only place where an entry leaves the list; `Finish` does not remove it.
    if (state == PurchaseStates::WaitStart) std::erase(uncompleted_, purchase);
    if (!purchase.product || state == PurchaseStates::WaitStart) return;
    if (state == PurchaseStates::Ready && purchase.method->CanCompletePurchase()) return Finish(purchase);
    // A ready purchase without permission to complete waits here for `ProcessUncompletedPurchase`.
    // Further state changes add no second entry.
    if (std::ranges::count(uncompleted_, purchase) == 0) uncompleted_.push_back(purchase);
    if (state == PurchaseStates::InProgress) PurchaseStarted.RaiseToEach(*purchase.product, *purchase.method);
}

void StoreManager::Finish(const UncompletedPurchaseData& purchase) {
    const IStoreProductRuntimeReadonly& product = *purchase.product;
    auto& method = dynamic_cast<BasePriceController&>(*purchase.method);
    const bool is_paid = method.Result() == PurchaseResults::Succeed;
    // An exception from `Grant` is held back so that `PurchaseDone` and `ConsumeResult` still run.
    // Listeners then get no rewards and false, although the price was paid.
    std::exception_ptr failure;
    if (method.TakeResult()) {
        BeforePurchaseDone.RaiseToEach(product, method, is_paid);
        RewardsModel granted;
        if (is_paid) try {
                granted = Grant(product, method);
            } catch (...) {
                failure = std::current_exception();
            }
        PurchaseDone.RaiseToEach({product, std::move(granted), method, is_paid && !failure});
    }
    method.ConsumeResult();
    // So that no coins or gems are taken for nothing. A payment in money waits for another try by now.
    if (failure) std::rethrow_exception(failure);
}

RewardsModel StoreManager::Grant(const IStoreProductRuntimeReadonly& product, BasePriceController& method) {
    const ProcessRewardMetaModel meta = method.RewardsMeta().value_or(ProcessRewardMetaModel::Empty());
    RewardsModel granted;
    // With a count of 3 the product's rewards are processed three times and collected in one list.
    // A count of zero grants nothing, but `OnRewardsGranted` is still called.
    for (int left = method.RewardsCount(); left > 0; --left)
        for (auto& reward : rewards_.ProcessReward(product.Rewards(), meta))
            granted.rewards.push_back(std::move(reward));
    method.OnRewardsGranted(product.Rewards());
    return granted;
}

} // namespace shop
