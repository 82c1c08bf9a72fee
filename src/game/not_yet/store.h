// Stands in for the shop until it is built.
#pragma once

#include "game/shop/api/store.h"

namespace not_yet {

class Store final : public shop::IStoreFacade {
public:
    shop::IStoreManager* StoreManager() override { return nullptr; }
    bool IsInAppsReady() const override { return false; }
    const shop::IStoreLayoutProvider* StoreLayoutProvider() const override { return nullptr; }
    std::int32_t TotalPurchasesInCents() const override { return 0; }
    std::int32_t AveragePurchasesInCents() const override { return 0; }
    bool IsPayer() const override { return false; }
};

} // namespace not_yet
