// Stands in for the shop until it is built.
#pragma once

#include "game/shop/api/store.h"

namespace not_yet {

class Store final : public shop::IStoreFacade {
public:
    shop::IStoreManager* StoreManager() override { return nullptr; }
    bool IsInAppsReady() const override { return false; }
    bool IsPayer() const override { return false; }
};

} // namespace not_yet
