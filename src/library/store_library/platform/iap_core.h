// The library's only contact with the platform's store: turns its call-backs into events with the library's own data.
#pragma once

#include "engine/base/event.h"
#include "engine/outside/purchasing.h"
#include "library/store_library/basics/log.h"
#include "library/store_library/transactions/transaction.h"

namespace store_library {

using engine::outside::ProductType;
using ProductInitData = engine::outside::ProductDefinition;
// What the store said of a product when it started, or at the last fetch.
using StoreProductModel = engine::outside::StoreProduct;

struct PurchaseFailedArgs {
    // For a text that the store did not give.
    static constexpr const char* EmptyVal = "#EMPTY";

    // The product's.
    std::string id;
    StoreServicesResponseCode reason;
    std::string error_code, failure_description;
};

class PlatformIapCore final : private engine::outside::IStoreListener {
public:
    // `save_transactions` is asked after every `PurchaseProcessed`. Unless it says that they are on the disk, the store
    // is told to keep the purchase and deliver it again.
    PlatformIapCore(engine::outside::IPurchasing& purchasing, std::function<bool()> save_transactions, Log log)
        : purchasing_(purchasing), save_transactions_(std::move(save_transactions)), log_(std::move(log)) {}

    // Starts the store. After a failure it may be called again.
    void Init(const std::vector<ProductInitData>& products);
    engine::Event<const std::string&> InitFailed;
    // Raised after the start and after every fetch, with all products that the store knows.
    engine::Event<const std::vector<StoreProductModel>&> StoreProductsUpdated;

    // --- before the store has started these log an error, and no event follows ---

    void FetchProducts(const std::vector<ProductInitData>& products);
    engine::Event<const std::string&> FetchFailed;

    void InitiatePurchase(const std::string& product_id);
    // Raised before the store is asked.
    engine::Event<const std::string&> PurchaseInitiated;
    // The store's own dialog has come up, or has gone.
    engine::Event<bool> DialogChanged;
    engine::Event<const TransactionPointer&> PurchaseProcessed;
    engine::Event<const std::string&> PurchaseDeferred;
    engine::Event<const PurchaseFailedArgs&> PurchaseFailed;

    // Only Apple's store restores on request. False when no `RestoreFinished` will come.
    bool Restore();
    engine::Event<bool> RestoreFinished;

private:
    using InitFailure = engine::outside::InitializationFailureReason;
    using FailureReason = engine::outside::PurchaseFailureReason;
    using FailureDescription = engine::outside::PurchaseFailureDescription;

    void OnInitialized(engine::outside::IStoreController* controller,
                       const engine::outside::ExtensionProvider* extensions) override;
    void OnInitializeFailed(InitFailure reason) override;
    void OnInitializeFailed(InitFailure reason, const std::optional<std::string>& message) override;
    engine::outside::PurchaseProcessingResult ProcessPurchase(const StoreProductModel& product) override;
    void OnPurchaseFailed(const StoreProductModel& product, FailureReason reason) override;
    void OnPurchaseFailed(const StoreProductModel& product, const FailureDescription& description) override;

    engine::outside::IPurchasing& purchasing_;
    const std::function<bool()> save_transactions_;
    Log log_;
    engine::outside::IStoreController* controller_ = nullptr;
    bool has_extension_provider_ = false;
    engine::outside::ExtensionProvider extensions_;
};

} // namespace store_library
