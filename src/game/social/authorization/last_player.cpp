/*
 * Tells whether the player before the current one still has something outstanding on this device,
 * and grants him the purchases that are ready.
 */
#include "game/social/authorization/last_player.h"

#include "library/store_library/store_service.h"

namespace social::authorization {

void LastPlayer::HandOutPurchases() {
    for (const shop::UncompletedPurchaseData& purchase : ungiven_rewards_.UncompletedPurchases())
        if (purchase.method->State() == shop::PurchaseStates::Ready)
            ungiven_rewards_.ProcessUncompletedPurchase(purchase);
}

bool LastPlayer::IsFinished(Store store) const { return !HasPurchases(store) && saves_.IsAllSafe(); }

bool LastPlayer::HasPurchases(Store store) const {
    // Once the purchases are ready, their list alone decides, so even `GivenUp` still waits for
    // one that is known to be there.
    if (ungiven_rewards_.UncompletedPurchasesAreReady()) return ungiven_rewards_.HasUncompletedPurchases();
    if (store == Store::GivenUp) return false;
    // Where nothing was paid for, nobody waits for the store.
    const auto library = app::library_modules::FindModule<store_library::IStoreService>(modules_);
    // Without the store module nothing counts as paid, and the login isn't held up.
    return library && std::ranges::any_of(library->GetAllProducts(), [](const store_library::Product* product) {
               return !product->PaidTransactions().empty();
           });
}

} // namespace social::authorization
