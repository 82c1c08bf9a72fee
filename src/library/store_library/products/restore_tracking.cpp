/*
 * Keeps one mark for each SKU, saves the marks as JSON, and weighs them with the backend's status
 * to tell a fresh purchase from a restored one. The store's events drive the marks: a begun
 * purchase sets one, a failed one clears it, and a caller can clear it through ResetPurchaseMark.
 * All of these go through SetMark, which writes to the storage only when the list has changed.
 */
#include "library/store_library/products/restore_tracking.h"

#include <algorithm>

#include "library/core/serialize/json.h"

namespace store_library {

using core::serialize::EngineJsonConverter;

bool PurchaseCallStatuses::SetPurchaseCall(const std::string& sku, bool is_manually_purchased) {
    const auto call = std::ranges::find(purchase_calls, sku, &PurchaseCall::sku);
    // A known SKU counts as changed only if its value differs: true over true gives false, and
    // SetMark then saves nothing.
    if (call != purchase_calls.end())
        return std::exchange(call->is_manually_purchased, is_manually_purchased) != is_manually_purchased;
    purchase_calls.push_back({sku, is_manually_purchased});
    return true;
}

// An SKU without a mark counts as restored. With marks a = true and b = false, a gives false,
// while b and an unlisted c give true.
bool PurchaseCallStatuses::IsRestored(std::string_view sku) const {
    const auto call = std::ranges::find(purchase_calls, sku, &PurchaseCall::sku);
    return call == purchase_calls.end() || !call->is_manually_purchased;
}

RestoreTrackingService::RestoreTrackingService(PlatformIapCore& store, const ProductsStorage& products,
                                               core::io::IDataStorage& storage, const Log& log)
    : products_(products), storage_(storage), log_(log.Tagged("Restore tracking service")) {
    // The marks are loaded before the subscriptions below, so that an event alters the saved list
    // and does not overwrite it with an almost empty one.
    const std::string text = storage_.Load(StorageKey);
    statuses_ = EngineJsonConverter::FromJson<PurchaseCallStatuses>(text, {}, [&](const std::exception& failure) {
        log.Tagged("SS Json Utility Parser").Debug("Couldn't parse {0}: {1}", text, failure.what());
    });
    log_.Debug("Your manual purchase marks are {0}", text);

    purchases_ += store.PurchaseInitiated.Subscribe([this](const std::string& sku) {
        log_.Debug("Manual purchase mark for {0} is set to true", sku);
        SetMark(sku, true);
    });
    purchases_ += store.PurchaseFailed.Subscribe([this](const PurchaseFailedArgs& failure) {
        // The one that was begun earlier is still to be paid for.
        if (failure.reason == StoreServicesResponseCode::StoreExistingPurchasePending) return;
        log_.Debug("Manual purchase mark for {0} is set to false", failure.id);
        SetMark(failure.id, false);
    });
}

void RestoreTrackingService::ResetPurchaseMark(const std::string& sku) {
    log_.Debug("Resetting manual purchase mark for {0} to false", sku);
    SetMark(sku, false);
}

void RestoreTrackingService::SetMark(const std::string& sku, bool is_manually_purchased) {
    if (!statuses_.SetPurchaseCall(sku, is_manually_purchased)) return;
    log_.Debug("Saving manual purchase marks...");
    storage_.Save(StorageKey, EngineJsonConverter::ToJson(statuses_));
}

bool RestoreTrackingService::IsTransactionRestored(const std::string& sku) const {
    Product* const product = products_.GetProductBySku(sku);
    if (!product) {
        log_.Info(
            "Product {0} is not found in products updater, thus it is not possible to say whether transaction "
            "was restored or not.",
            sku);
        return false;
    }
    if (product->Type() == ProductType::Consumable) return false;
    // Only the presence of a status counts here, not its content. A mark set to true with no
    // status gives false; once a status has come, the answer is true whatever the mark says.
    const bool by_mark = statuses_.IsRestored(sku), by_server = product->ServerInfo().Info().status.has_value();
    log_.Debug(
        "Is transaction restored for {0}: counted as restored -> {1}, server status presented -> {2} | "
        "answer is -> {3}",
        sku, by_mark, by_server, by_mark || by_server);
    return by_mark || by_server;
}

} // namespace store_library
