/*
 * Follows the state of each purchase method and keeps the reason of a purchase while it is under
 * way. Once the store's in-app products are ready, `Initialize` subscribes to all methods, and
 * `Follow` then adds an entry when a purchase begins and removes one when it is over.
 * `ProcessUncompletedPurchase` gives a purchase left from earlier its stored reason back before
 * the store finishes it. The list of entries belongs to the owner, who saves it upon
 * `MementoChanged`.
 */
#include "game/economy/ungiven_rewards/uncompleted_purchases.h"

#include "engine/base/first_with.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/shop/api/store_names.h"

namespace economy::ungiven_rewards {

using rewards::ProcessRewardMetaModel;
using shop::PurchaseStates;

UncompletedPurchasesController::UncompletedPurchasesController(shop::IStoreFacade& store,
                                                               std::vector<UncompletedPurchaseUserDataModel>& kept)
    : store_(store), kept_(kept) {
    // The store may have become ready before this object existed, and waiting for the event alone
    // would then miss it.
    if (store.IsInAppsReady())
        Initialize();
    else
        store_start_ = store.InAppsInitialized.Subscribe(this, &UncompletedPurchasesController::Initialize);
}

void UncompletedPurchasesController::Initialize() {
    // Ends the wait, so a repeated event cannot subscribe to every method twice. After the direct
    // call from the constructor there is no wait to end.
    store_start_.End();
    // Covers the products available at this moment. The handler keeps a copy of the id but a
    // reference to the method, which must therefore outlive its subscription.
    for (const auto& product : store_.StoreManager()->AvailableProducts())
        for (const auto& method : product->PurchaseMethods())
            methods_ += method->StateChanged.Subscribe(
                [this, id = product->Id(), &method = *method](const auto&) { Follow(id, method); });
    is_ready_ = true;
}

// By the state as it is now, not as the event tells it: the shop, which listens first, may have finished the purchase.
void UncompletedPurchasesController::Follow(const std::string& product_id, shop::IPriceController& method) {
    if (method.State() == PurchaseStates::WaitStart) {
        // What the store has taken an order for is still to come. Ordering it again has added a second entry.
        const bool is_deferred = method.GetCustomNumber(shop::StoreNamesHelper::PurchaseDeferredKey) == 1;
        // With a deferred order, one entry is the order itself and stays. Two entries mean that it
        // was ordered again: the older goes and one remains for the deferred order. Without a
        // deferred order, one entry is removed in either case.
        const auto entries = std::ranges::count(kept_, product_id, &UncompletedPurchaseUserDataModel::product_id);
        if (is_deferred && entries == 1) return;
        if (RemoveFirst(kept_, &UncompletedPurchaseUserDataModel::product_id, product_id)) MementoChanged.Raise();
    } else if (method.State() == PurchaseStates::InProgress) {
        // A purchase may begin without a reason, for instance when the store resumes it. It then
        // takes the oldest one kept for the product, or the empty one, before the new entry is
        // stored.
        if (!method.RewardsMeta())
            method.SetRewardsMeta(KeptMeta(product_id).value_or(ProcessRewardMetaModel::Empty()));
        kept_.push_back({product_id, method.RewardsMeta()});
        MementoChanged.Raise();
    }
}

std::vector<shop::UncompletedPurchaseData> UncompletedPurchasesController::UncompletedPurchases() const {
    // Also guards the next line, since the store manager may still be null before the store is
    // ready.
    if (!is_ready_) return {};
    return store_.StoreManager()->UncompletedPurchases();
}

void UncompletedPurchasesController::ProcessUncompletedPurchase(const shop::UncompletedPurchaseData& purchase) {
    shop::IStoreManager* const manager = store_.StoreManager();
    // A purchase that the store no longer lists is ignored, so a second call after it was finished
    // does nothing.
    if (!manager || std::ranges::count(manager->UncompletedPurchases(), purchase) == 0) return;
    if (!purchase.method->RewardsMeta()) {
        const std::string& id = purchase.product->Id();
        // None both when there is no entry and when the entry has no reason. Either way the
        // purchase goes on with the empty reason and an error is logged, so that the player still
        // gets what was bought.
        const auto meta = KeptMeta(id);
        purchase.method->SetRewardsMeta(meta.value_or(ProcessRewardMetaModel::Empty()));
        if (!meta)
            game_foundation::logger::ProjectLogger::LogError("Uncompleted purchase " + id +
                                                             " meta not found. Set empty meta.");
    }
    // The reason must be set by now, as this call hands the purchase to the store to be finished.
    manager->ProcessUncompletedPurchase(purchase);
    // Nobody follows the price of a product that has left the shop.
    if (!manager->Get(purchase.product->Id())) Follow(purchase.product->Id(), *purchase.method);
}

std::optional<ProcessRewardMetaModel> UncompletedPurchasesController::KeptMeta(const std::string& product_id) const {
    // With several entries for one product the oldest decides, which is also the one that `Follow`
    // removes first.
    const auto* const entry = engine::FirstWith(kept_, &UncompletedPurchaseUserDataModel::product_id, product_id);
    return entry ? entry->meta : std::nullopt;
}

} // namespace economy::ungiven_rewards
