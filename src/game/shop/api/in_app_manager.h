#pragma once

namespace shop {

// Purchases for money.
class IInAppManager {
public:
    virtual ~IInAppManager() = default;

    // Asks the store for what the player has bought before. Nothing comes of it while the store is not ready.
    virtual void RestoreTransactions() = 0;
};

} // namespace shop
