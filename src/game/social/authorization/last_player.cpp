#include "game/social/authorization/last_player.h"

#include "library/store_library/store_service.h"

namespace social::authorization {

void LastPlayer::HandOutPurchases() {
    for (const shop::UncompletedPurchaseData& purchase : ungiven_rewards_.UncompletedPurchases())
        if (purchase.method->State() == shop::PurchaseStates::Ready)
            ungiven_rewards_.ProcessUncompletedPurchase(purchase);
}

bool LastPlayer::IsFinished() const { return !HasPurchases() && saves_.IsAllSafe(); }

bool LastPlayer::HasPurchases() const {
    if (ungiven_rewards_.UncompletedPurchasesAreReady()) return ungiven_rewards_.HasUncompletedPurchases();
    // On a device whose store never starts, nobody else could log in if that were waited for.
    const auto store = app::library_modules::FindModule<store_library::IStoreService>(modules_);
    return store && std::ranges::any_of(store->GetAllProducts(), [](const store_library::Product* product) {
               return !product->PaidTransactions().empty();
           });
}

} // namespace social::authorization
