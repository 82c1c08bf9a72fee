/*
 * Keeps the player's purchases in the profile: what was bought, which store transactions were
 * granted, and which purchases are still open. An open purchase is an entry with product, player
 * and device, where an empty player stands for the profile's owner; repeated entries are how
 * several open ones are counted. When a transaction turns out to be another player's, the entry
 * moves from the open purchases to the grants to others. Methods that change the record raise
 * `MementoChanged` afterwards, whereas loading does not.
 */
#include "game/shop/store/purchase_record.h"

#include <algorithm>

#include "engine/base/guid.h"
#include "engine/base/numbers.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/shop/api/payments.h"

namespace shop {

void SavedPurchases::Add(Payment payment) {
    // Copied before the payment is moved away below. The id stays listed even when its payment is
    // later dropped as the 31st comes in, so `IsGranted` still knows it.
    granted_transactions.push_back(payment.transaction_id);
    if (payment.rewards.rewards.empty()) return;
    latest_payments.push_back(std::move(payment));
    if (latest_payments.size() > most_latest_payments) latest_payments.erase(latest_payments.begin());
}

void PurchaseRecord::Add(const PurchaseDoneArgs& purchase) {
    if (!purchase.is_success) return;
    StoreUserDataModel& record = saved_.user_data;
    record.is_payer |= purchase.method.Type() == StoreNamesHelper::HardPurchaseType;
    const auto* const money = dynamic_cast<const IapPriceController*>(&purchase.method);
    // One row for each payment granted: three give three equal rows, and zero gives none. Other
    // methods of payment add a single row.
    record.purchased_products.insert(record.purchased_products.end(), std::size_t(money ? money->GrantedPayments() : 1),
                                     {.purchase_id = purchase.product.Id(), .price_in_cents = purchase.method.Price()});
    MementoChanged.Raise(*this);
}

std::int32_t PurchaseRecord::TotalPurchasesInCents() const {
    std::int32_t total = 0;
    for (const PurchasedProductModel& purchase : saved_.user_data.purchased_products)
        total = engine::SaturatedSum(total, purchase.price_in_cents);
    return total;
}

std::int32_t PurchaseRecord::AveragePurchasesInCents() const {
    const auto count = std::int32_t(saved_.user_data.purchased_products.size());
    // Whole cents, rounded down: 100 and 99 give 99. The check for zero avoids a division by zero
    // before the first purchase.
    return count == 0 ? 0 : TotalPurchasesInCents() / count;
}

void PurchaseRecord::AddGranted(SavedPurchases::Payment payment) {
    saved_.Add(std::move(payment));
    saved_.has_only_carried_transactions = false;
    MementoChanged.Raise(*this);
}

// Kept in the device's preferences and not in the profile, which may move between devices. If they
// are lost, a new id is made and older open purchases no longer match this device.
std::string IdOfThisDevice(engine::files::Preferences& preferences) {
    constexpr const char* key = "ShopDevice";
    if (!preferences.Has(key)) {
        preferences.Set(key, engine::NewGuid());
        preferences.Save();
    }
    return preferences.Text(key);
}

BegunPurchase PurchaseRecord::OwnPurchase(const std::string& purchase_id) {
    return {.purchase_id = purchase_id, .device = IdOfThisDevice(preferences_)};
}

int PurchaseRecord::BegunPurchases(const std::string& purchase_id) {
    return int(std::ranges::count(saved_.begun_purchases, OwnPurchase(purchase_id)));
}

// Puts the entries anew at the end, which makes them the latest: A, B, A with a count of 3 for A
// becomes B, A, A, A. The count must not be negative, as it is cast to an unsigned size.
void PurchaseRecord::SetBegunPurchases(const std::string& purchase_id, int count) {
    if (BegunPurchases(purchase_id) == count) return;
    const BegunPurchase own = OwnPurchase(purchase_id);
    std::erase(saved_.begun_purchases, own);
    saved_.begun_purchases.insert(saved_.begun_purchases.end(), std::size_t(count), own);
    MementoChanged.Raise(*this);
}

void PurchaseRecord::ForgetLatestBegun(const std::string& purchase_id) {
    auto& begun = saved_.begun_purchases;
    const BegunPurchase own = OwnPurchase(purchase_id);
    // Compares product and device but not the player, so the latest entry goes whoever began it.
    const auto latest = std::ranges::find_if(begun.rbegin(), begun.rend(), [&own](const BegunPurchase& each) {
        return each.purchase_id == own.purchase_id && each.device == own.device;
    });
    if (latest == begun.rend()) return;
    // The base of a reverse iterator lies one element further on, hence the step before
    // converting.
    begun.erase(std::next(latest).base());
    MementoChanged.Raise(*this);
}

std::vector<BegunPurchase>::iterator PurchaseRecord::FirstOfOthers(const std::string& purchase_id) {
    return std::ranges::find_if(saved_.begun_purchases, [own = OwnPurchase(purchase_id)](const BegunPurchase& each) {
        return each.purchase_id == own.purchase_id && each.device == own.device && !each.player.empty();
    });
}

void PurchaseRecord::LeaveToWhoeverBegan(const std::string& purchase_id, const std::string& transaction_id) {
    const auto first = FirstOfOthers(purchase_id);
    if (first == saved_.begun_purchases.end()) return;
    // The player's name is copied here, before the erasure makes `first` invalid.
    saved_.grants_to_others.push_back({.transaction_id = transaction_id, .player = first->player});
    saved_.begun_purchases.erase(first);
    MementoChanged.Raise(*this);
}

void PurchaseRecord::SetMemento(const core::serialize::IDataRepository& memento) {
    saved_.DeSerialize(memento);
    // Noted once per load. `AddGranted` changes what the saved data would answer, but this answer
    // stays until the next load.
    are_earlier_ids_unknown_ = saved_.AreEarlierIdsUnknown();
}

std::string PurchaseRecord::MementoName() const { return game_foundation::saving::SaveUtils::StoreFacadeSaveKey; }

} // namespace shop
