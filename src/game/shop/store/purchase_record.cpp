#include "game/shop/store/purchase_record.h"

#include <algorithm>

#include "engine/base/numbers.h"
#include "game/game_foundation/saving/save_utils.h"

namespace shop {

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

bool PurchaseRecord::IsGranted(std::string_view transaction_id) const {
    return std::ranges::count(saved_.granted_transactions, transaction_id) > 0;
}

void PurchaseRecord::AddGranted(std::string transaction_id) {
    saved_.granted_transactions.push_back(std::move(transaction_id));
    MementoChanged.Raise(*this);
}

void PurchaseRecord::SetMemento(const core::serialize::IDataRepository& memento) {
    saved_.DeSerialize(memento);
    are_earlier_ids_unknown_ = IsPayer() && saved_.granted_transactions.empty();
}

std::string PurchaseRecord::MementoName() const { return game_foundation::saving::SaveUtils::StoreFacadeSaveKey; }

} // namespace shop
