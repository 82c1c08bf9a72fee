// Tells a purchase that the player has just made from one that the store delivers again. It remembers for each SKU
// whether a purchase was begun on this device and has not ended yet.
#pragma once

#include "library/store_library/products/storage.h"

namespace store_library {

struct PurchaseCall {
    std::string sku;
    bool is_manually_purchased = false;

    static void Describe(auto& type) {
        type.Field("_sku", &PurchaseCall::sku);
        type.Field("_isManuallyPurchased", &PurchaseCall::is_manually_purchased);
    }
};

struct PurchaseCallStatuses {
    std::vector<PurchaseCall> purchase_calls;

    // True when the list has changed, as it does for every SKU that is new to it.
    bool SetPurchaseCall(const std::string& sku, bool is_manually_purchased);
    bool IsRestored(std::string_view sku) const;

    static void Describe(auto& type) { type.Field("_purchaseCalls", &PurchaseCallStatuses::purchase_calls); }
};

class RestoreTrackingService final : public IRestoreTrackingService {
public:
    static constexpr const char* StorageKey = "StoreServices_RestoreService_o4O3txcy";

    RestoreTrackingService(PlatformIapCore& store, const ProductsStorage& products, core::io::IDataStorage& storage,
                           const Log& log);

    // Always false for a consumable. Any other product counts as restored, unless it is being bought on this device and
    // the backend has no record of it.
    bool IsTransactionRestored(const std::string& sku) const override;
    void ResetPurchaseMark(const std::string& sku) override;

private:
    void SetMark(const std::string& sku, bool is_manually_purchased);

    const ProductsStorage& products_;
    core::io::IDataStorage& storage_;
    Log log_;
    PurchaseCallStatuses statuses_;
    engine::Subscriptions purchases_;
};

} // namespace store_library
