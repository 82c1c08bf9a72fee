// The shop as the rest of the game knows it.
//
//     const auto product = store.StoreManager()->Get("pack_hint");
//     IPriceController& price = *product->PurchaseMethods().back();
//     if (price.IsReadyForPurchase() && price.IsEnoughResourcesForPurchase())
//         price.InitiatePurchase({RewardModificationReason::Shop, product->Id(), "Store"});
//
// The manager grants the rewards, and then raises its `PurchaseDone`.
#pragma once

#include <cstdint>

#include "engine/base/event.h"

namespace shop {

class IStoreLayoutProvider;
class IStoreManager;

class IStoreFacade {
public:
    virtual ~IStoreFacade() = default;

    // Both are null until the store is ready.
    virtual IStoreManager* StoreManager() = 0;
    virtual const IStoreLayoutProvider* StoreLayoutProvider() const = 0;
    bool IsStoreReady() const { return StoreLayoutProvider() != nullptr; }
    engine::Event<> StoreReady;
    // Raised right after `StoreReady`.
    engine::Event<> Initialized;

    // Whether things can be bought for money now. Until then such prices are never ready; when it comes, the manager
    // has made all its products and their prices anew.
    virtual bool IsInAppsReady() const = 0;
    engine::Event<> InAppsInitialized;

    // Whether the player has ever paid real money.
    virtual bool IsPayer() const = 0;
    // Over all purchases, whatever they were paid in: coins and gems count as cents, an advertisement as one.
    virtual std::int32_t TotalPurchasesInCents() const = 0;
    virtual std::int32_t AveragePurchasesInCents() const = 0;
};

} // namespace shop
