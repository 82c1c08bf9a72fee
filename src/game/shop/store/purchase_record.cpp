#include "game/shop/store/purchase_record.h"

#include <algorithm>

#include "engine/base/numbers.h"
#include "game/game_foundation/saving/save_utils.h"

namespace shop {

static void AddToNewest(auto& entries, auto entry, std::size_t most) {
    entries.push_back(std::move(entry));
    if (entries.size() > most) entries.erase(entries.begin(), entries.end() - std::ptrdiff_t(most));
}

void SavedPurchases::Add(Payment payment) {
    granted_transactions.push_back(payment.transaction_id);
    if (!payment.rewards.rewards.empty()) AddToNewest(latest_payments, std::move(payment), most_latest_payments);
}

void SavedPurchases::AddGrantToOther(GrantToOther grant) {
    AddToNewest(grants_to_others, std::move(grant), most_grants_to_others);
}

void PurchaseRecord::Add(const PurchaseDoneArgs& purchase) {
    if (!purchase.is_success) return;
    StoreUserDataModel& record = saved_.user_data;
    record.is_payer |= purchase.method.Type() == StoreNamesHelper::HardPurchaseType;
    record.purchased_products.push_back(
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
    return count == 0 ? 0 : TotalPurchasesInCents() / count;
}

void PurchaseRecord::AddGranted(SavedPurchases::Payment payment) {
    saved_.Add(std::move(payment));
    saved_.has_only_carried_transactions = false;
    MementoChanged.Raise(*this);
}

void PurchaseRecord::SetMemento(const core::serialize::IDataRepository& memento) {
    saved_.DeSerialize(memento);
    are_earlier_ids_unknown_ = saved_.AreEarlierIdsUnknown();
}

std::string PurchaseRecord::MementoName() const { return game_foundation::saving::SaveUtils::StoreFacadeSaveKey; }

} // namespace shop
