#pragma once

#include "engine/base/event.h"

namespace shop {

class IStoreManager;

class IStoreFacade {
public:
    virtual ~IStoreFacade() = default;

    // Null until the store is ready.
    virtual IStoreManager* StoreManager() = 0;
    engine::Event<> StoreReady;

    // Whether things can be bought for money now.
    virtual bool IsInAppsReady() const = 0;
    engine::Event<> InAppsInitialized;
    // Whether this player ever did.
    virtual bool IsPayer() const = 0;
};

} // namespace shop
