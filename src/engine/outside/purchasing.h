// The platform's store, where things are bought for money. Everything is called, and calls back, on the main thread.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/enumeration.h"

namespace engine::outside {

NAMED_ENUM(ProductType, std::int32_t, Consumable, NonConsumable, Subscription)
NAMED_ENUM(InitializationFailureReason, std::int32_t, PurchasingUnavailable, NoProductsAvailable, AppNotKnown)
NAMED_ENUM(PurchaseFailureReason, std::int32_t, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable,
           SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown)

struct ProductDefinition {
    // The SKU.
    std::string id;
    ProductType type = ProductType::Consumable;
};

struct StoreProduct {
    ProductDefinition definition;
    bool available_to_purchase = false;
    // In the player's language. `price_text` is in his currency.
    std::string title, description, currency_code, price_text;
    double price = 0;
    // Both are empty unless the player has bought the product and still owns it, or it is being delivered.
    std::string transaction_id, receipt;
};

struct PurchaseFailureDescription {
    PurchaseFailureReason reason = PurchaseFailureReason::Unknown;
    std::optional<std::string> message;
};

// --- what a store that has started hands out; all of it lives as long as the store ---

class IStoreController {
public:
    virtual ~IStoreController() = default;

    virtual std::vector<StoreProduct> Products() const = 0;
    using FetchFailed = std::function<void(InitializationFailureReason, std::optional<std::string> message)>;
    virtual void FetchAdditionalProducts(std::vector<ProductDefinition> products, std::function<void()> succeeded,
                                         FetchFailed failed) = 0;
    virtual void InitiatePurchase(const std::string& product_id) = 0;
};

class ITransactionHistoryExtension {
public:
    virtual ~ITransactionHistoryExtension() = default;
    virtual std::string LastStoreSpecificPurchaseErrorCode() const = 0;
    virtual std::optional<PurchaseFailureDescription> LastPurchaseFailureDescription() const = 0;
};

class IGooglePlayStoreExtension {
public:
    virtual ~IGooglePlayStoreExtension() = default;
    // Whether the player has ordered the product but not paid for it yet.
    virtual bool IsPurchasedProductDeferred(const StoreProduct& product) const = 0;
};

class IAppleStoreExtension {
public:
    virtual ~IAppleStoreExtension() = default;
    virtual void RestoreTransactions(std::function<void(bool is_restored, std::optional<std::string> error)> done) = 0;
};

// Features of single stores. Null for those that this store lacks.
struct ExtensionProvider {
    ITransactionHistoryExtension* transaction_history = nullptr;
    IGooglePlayStoreExtension* google_play = nullptr;
    IAppleStoreExtension* apple = nullptr;
};

// --- starting ---

// A purchase that was not answered with `Complete` is delivered again, at the next start at the latest.
enum class PurchaseProcessingResult { Complete, Pending };

class IStoreListener {
public:
    virtual ~IStoreListener() = default;

    virtual void OnInitialized(IStoreController* controller, const ExtensionProvider* extensions) = 0;
    virtual void OnInitializeFailed(InitializationFailureReason reason) = 0;
    virtual void OnInitializeFailed(InitializationFailureReason reason, const std::optional<std::string>& message) = 0;
    virtual PurchaseProcessingResult ProcessPurchase(const StoreProduct& product) = 0;
    virtual void OnPurchaseFailed(const StoreProduct& product, PurchaseFailureReason reason) = 0;
    virtual void OnPurchaseFailed(const StoreProduct& product, const PurchaseFailureDescription& description) = 0;
};

struct PurchasingConfiguration {
    std::vector<ProductDefinition> products;
    // The names of stores that the program registers beside the platform's own.
    std::vector<std::string> custom_stores;

    // The store's own dialog, in which the player decides and pays, has come up or has gone. However it ends, the store
    // must say so: until then no purchase times out.
    std::function<void(bool is_up)> on_dialog;
    std::function<void(const StoreProduct&)> on_deferred_purchase;
    std::function<void()> on_billing_service_disconnected;
    std::function<void(int retry_count)> on_product_details_query_failed;
    std::function<void(const StoreProduct&, const std::string& payload)> on_apple_subscription_update;
};

class IPurchasing {
public:
    virtual ~IPurchasing() = default;

    virtual std::string Version() const = 0;
    // Starts the store. The listener hears of it on a later frame, and must live for as long as frames run.
    virtual void Initialize(IStoreListener& listener, PurchasingConfiguration configuration) = 0;
    // For the Amazon store's test tool; other stores do nothing.
    virtual void WriteAmazonSandboxJson(const std::vector<ProductDefinition>& products) {}
};

} // namespace engine::outside
