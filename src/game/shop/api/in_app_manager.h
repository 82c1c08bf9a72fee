#pragma once

#include "engine/base/enumeration.h"
#include "engine/base/event.h"

namespace shop {

// `Failed` lasts until the platform's store starts after all. `Inactive` is never entered.
NAMED_ENUM(InAppStateTypes, std::int32_t, NoInitialize, Loading, Ready, Failed, Inactive, Restore)

// Purchases for money.
class IInAppManager {
public:
    virtual ~IInAppManager() = default;

    virtual InAppStateTypes State() const = 0;
    bool IsReady() const { return State() == InAppStateTypes::Ready; }
    engine::Event<> StateChanged;

    // Asks the store for what the player has bought before. Fails at once while the store is not ready, and in a store
    // that delivers such purchases by itself at every start.
    virtual void RestoreTransactions() = 0;
    engine::Event<bool> RestoreTransactionsCompleted;
};

} // namespace shop
