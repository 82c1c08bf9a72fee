/*
 * Passes the library's requests to the engine's store controller and raises events for what comes
 * back. Init hands over this object as the listener; OnInitialized then keeps the controller and
 * the extensions, on which fetching, buying and restoring depend. A purchase that InitiatePurchase
 * starts is answered through ProcessPurchase or OnPurchaseFailed. The value that ProcessPurchase
 * returns tells the store whether the purchase is finished, so the order of its checks matters.
 */
#include "library/store_library/platform/iap_core.h"

namespace store_library {

using engine::outside::PurchaseProcessingResult;

static std::string OrEmptyMark(const std::optional<std::string>& text) {
    return text.value_or(PurchaseFailedArgs::EmptyVal);
}

static StoreServicesResponseCode CodeOf(engine::outside::PurchaseFailureReason reason) {
    using enum engine::outside::PurchaseFailureReason;
    using Code = StoreServicesResponseCode;
    // Without a default case, a reason outside the named ones drops out of the switch and becomes
    // StoreNotDefined, which keeps it apart from the store's own Unknown.
    switch (reason) {
        case PurchasingUnavailable:
            return Code::StorePurchasingUnavailable;
        case ExistingPurchasePending:
            return Code::StoreExistingPurchasePending;
        case ProductUnavailable:
            return Code::StoreProductUnavailable;
        case SignatureInvalid:
            return Code::StoreSignatureInvalid;
        case UserCancelled:
            return Code::StoreUserCancelled;
        case PaymentDeclined:
            return Code::StorePaymentDeclined;
        case DuplicateTransaction:
            return Code::StoreDuplicateTransaction;
        case Unknown:
            return Code::StoreUnknown;
    }
    return Code::StoreNotDefined;
}

// --- starting and fetching ---

void PlatformIapCore::Init(const std::vector<ProductInitData>& products) {
    log_.Info("Engine IAP core Init call.");
    engine::outside::PurchasingConfiguration configuration{.products = products, .custom_stores = {"CustomStore"}};
    // The call-backs hold a bare `this`, so this object must stay in place for as long as the
    // purchasing module may call them.
    configuration.on_dialog = [this](bool is_up) { DialogChanged.Raise(is_up); };
    configuration.on_deferred_purchase = [this](const StoreProductModel& product) {
        PurchaseDeferred.Raise(product.definition.id);
    };
    configuration.on_billing_service_disconnected = [this] {
        log_.Warn("Unable to connect to GPBL service. User may not have a Google account on their device.");
    };
    configuration.on_product_details_query_failed = [this](int retry_count) {
        log_.Warn("GPBL failed to query product details, retry count is {0}.", retry_count);
    };
    configuration.on_apple_subscription_update = [this](const StoreProductModel& product, const std::string& payload) {
        log_.Info("Apple store subscription update callback: product {0} payload {1}", product.definition.id, payload);
    };
    log_.Info("Engine IAP Version is {0}", purchasing_.Version());
    log_.Info("EnginePurchasing Initialize call.");
    purchasing_.Initialize(*this, std::move(configuration));
}

void PlatformIapCore::OnInitialized(engine::outside::IStoreController* controller,
                                    const engine::outside::ExtensionProvider* extensions) {
    controller_ = controller;
    // Kept apart from extensions_, which is a value and can't show whether a provider was given.
    // Restore needs this to name the right cause in its error.
    has_extension_provider_ = extensions != nullptr;
    if (extensions) extensions_ = *extensions;
    if (!controller) log_.Error("Store controller is null on OnInitialized");
    if (!extensions) log_.Error("Extension provider is null on OnInitialized");
    if (!extensions_.transaction_history) log_.Error("Transaction history extension is null on OnInitialized");
    log_.Info("Was Engine IAP successfully inited? -> {0}", controller && extensions);
    log_.Info("Updating store products from init");
    // Goes out without a controller too, then with an empty list, so a listener can't take this
    // event as proof that the store works.
    StoreProductsUpdated.Raise(controller ? controller->Products() : std::vector<StoreProductModel>());
}

void PlatformIapCore::OnInitializeFailed(InitFailure reason) { InitFailed.Raise(engine::ToText(reason)); }

void PlatformIapCore::OnInitializeFailed(InitFailure reason, const std::optional<std::string>& message) {
    InitFailed.Raise(engine::ToText(reason) + ": " + OrEmptyMark(message));
}

void PlatformIapCore::FetchProducts(const std::vector<ProductInitData>& products) {
    if (!controller_) return log_.Error("Store Controller is null. Fetch is impossible.");
    log_.Info("Engine IAP FetchAdditionalProducts call.");
    controller_->FetchAdditionalProducts(
        products,
        [this] {
            log_.Info("Updating store products from fetch");
            StoreProductsUpdated.Raise(controller_->Products());
        },
        [this](InitFailure reason, const std::optional<std::string>& message) {
            FetchFailed.Raise(engine::ToText(reason) + ": " + OrEmptyMark(message));
        });
}

// --- purchases ---

void PlatformIapCore::InitiatePurchase(const std::string& product_id) {
    log_.Info("Purchasing {0} from core...", product_id);
    if (!controller_) return log_.Error("Store Controller is null. Purchase is impossible.");
    // Raised first, because a store that answers within the call below would otherwise have its
    // result heard before the start.
    PurchaseInitiated.Raise(product_id);
    controller_->InitiatePurchase(product_id);
    log_.Info("Initiating purchase {0} from core complete.", product_id);
}

PurchaseProcessingResult PlatformIapCore::ProcessPurchase(const StoreProductModel& product) {
    const std::string& id = product.definition.id;
    log_.Info("Engine IAP sent ProcessPurchase: {0} transaction id {1}.", id, product.transaction_id);
    // Comes before the other checks, so that a deferred purchase is neither reported nor finished,
    // whatever its id or receipt holds. Without the Google Play extension the question is skipped.
    if (extensions_.google_play && extensions_.google_play->IsPurchasedProductDeferred(product)) {
        log_.Warn("Purchase is deferred and will be processed later.");
        return PurchaseProcessingResult::Pending;
    }
    if (product.transaction_id.empty()) {
        // Two fields are left unset: error_code and failure_description are empty strings here,
        // not `#EMPTY`. The purchase still counts as complete, as does the one dropped below.
        PurchaseFailed.Raise({id, StoreServicesResponseCode::StoreEmptyTransactionId});
    } else if (id.empty() || product.receipt.empty()) {
        log_.Error("Transaction {0} has no product or no receipt, and is dropped.", product.transaction_id);
    } else {
        PurchaseProcessed.Raise(ProductTransaction::New(product.transaction_id, id, product.receipt));
        // Asked after the event, so that a transaction which a listener records during it can be
        // part of the save. On false the store keeps the purchase, and the same transaction id can
        // come through PurchaseProcessed again; listeners have to cope with the repeat.
        if (!save_transactions_()) return PurchaseProcessingResult::Pending;
    }
    return PurchaseProcessingResult::Complete;
}

// Adds the message from the history to the bare reason. No history, no last failure and a failure
// without a message come out alike, as `#EMPTY`, in the overload below.
void PlatformIapCore::OnPurchaseFailed(const StoreProductModel& product, FailureReason reason) {
    const auto* const history = extensions_.transaction_history;
    const auto last = history ? history->LastPurchaseFailureDescription() : std::nullopt;
    OnPurchaseFailed(product, FailureDescription{reason, last ? last->message : std::nullopt});
}

void PlatformIapCore::OnPurchaseFailed(const StoreProductModel& product, const FailureDescription& description) {
    const auto* const history = extensions_.transaction_history;
    const PurchaseFailedArgs failure{
        product.definition.id, CodeOf(description.reason),
        history ? history->LastStoreSpecificPurchaseErrorCode() : PurchaseFailedArgs::EmptyVal,
        OrEmptyMark(description.message)};
    PurchaseFailed.Raise(failure);
    log_.Info("Product {0} purchase failure reason: store reason {1} | module reason {2}", failure.id,
              description.reason, failure.reason);
}

bool PlatformIapCore::Restore() {
    if (!extensions_.apple) {
        log_.Error("{0} is null. Restore can't proceed.",
                   has_extension_provider_ ? "Apple store extension" : "Extension provider");
        return false;
    }
    log_.Info("Apple store extensions restore called.");
    // The error text goes to the log alone; listeners of RestoreFinished get just the yes or no.
    extensions_.apple->RestoreTransactions([this](bool is_restored, const std::optional<std::string>& error) {
        log_.Info("Are transactions restored? -> {0}", is_restored);
        log_.Info("Restore error: {0}", OrEmptyMark(error));
        RestoreFinished.Raise(is_restored);
    });
    return true;
}

} // namespace store_library
