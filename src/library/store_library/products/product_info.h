// The three things that are known of a product: where its purchase stands, what the platform's store says of it, and
// what the backend says. A listener that throws is logged, and the others are still called.
#pragma once

#include "library/store_library/backend/consume_service.h"
#include "library/store_library/transactions/processing.h"

namespace store_library {

// `Inited` from the store's first answer on.
NAMED_ENUM(ProductState, std::int32_t, NotInited, Inited)

class ProductStateInfo {
public:
    // Raised even when nothing has changed: for every answer of the store about it, and for a repeated failure.
    engine::Event<> Changed;
    // With the product's id.
    engine::Event<const std::string&> PurchaseTriggered;

    store_library::PurchaseState PurchaseState() const { return purchase_state_; }
    ProductState State() const { return state_; }
    bool IsAvailableToPurchase() const { return is_available_; }

    void UpdatePurchaseState(store_library::PurchaseState incoming) {
        if (std::exchange(purchase_state_, incoming) != incoming || incoming == PurchaseState::PurchaseFailed)
            Changed.RaiseToEach();
    }
    void UpdateState(ProductState state) {
        state_ = state;
        Changed.RaiseToEach();
    }
    void UpdateAvailabilityToPurchase(std::optional<bool> is_available) {
        if (!is_available) return;
        is_available_ = *is_available;
        Changed.RaiseToEach();
    }

private:
    store_library::PurchaseState purchase_state_ = PurchaseState::Idle;
    ProductState state_ = ProductState::NotInited;
    bool is_available_ = false;
};

struct ProductStoreMetaInfo {
    std::string iso_currency_code, localized_description;
    double localized_price = 0;
    std::string localized_price_string, localized_title, receipt;

    bool HasReceipt() const { return !receipt.empty(); }
};

class ProductMetaInfo {
public:
    engine::Event<> Changed;

    const ProductStoreMetaInfo& StoreMetaInfo() const { return meta_; }
    void UpdateStoreMetaInfo(ProductStoreMetaInfo meta) {
        meta_ = std::move(meta);
        Changed.RaiseToEach();
    }

private:
    ProductStoreMetaInfo meta_;
};

// --- what the backend says ---

// An empty list of purchases is a status; only what never came is missing.
struct ServerStatus {
    std::any status, meta;
    std::optional<ConsumeInfo> consume_info;
};

class ProductServerInfo : public IServerInfoListener {
public:
    engine::Event<ServerChangeType> Changed;
    const ServerStatus& Info() const { return info_; }

    void AppendServerStatus(const std::any&) override {}
    void UpdateServerStatus(const std::any& status) final {
        info_.status = status;
        Changed.RaiseToEach(ServerChangeType::UpdateStatus);
    }
    void UpdateServerMeta(const std::any& meta) final {
        info_.meta = meta;
        Changed.RaiseToEach(ServerChangeType::UpdateMeta);
    }
    // Throws for anything but a `ConsumeInfo`.
    void UpdateConsumeInfo(const std::any& consume_info) final {
        info_.consume_info = std::any_cast<ConsumeInfo>(consume_info);
        Changed.RaiseToEach(ServerChangeType::UpdateConsumeInfo);
    }

protected:
    ServerStatus info_;
};

template <class TStatus, class TMeta>
class TypedProductServerInfo : public ProductServerInfo {
public:
    // Null when nothing has come from the backend, or something of another type.
    const TStatus* Status() const { return std::any_cast<TStatus>(&info_.status); }
    const TMeta* Meta() const { return std::any_cast<TMeta>(&info_.meta); }

    // Replaces the status. Throws for a value of another type.
    void AppendServerStatus(const std::any& status) override { UpdateServerStatus(std::any_cast<TStatus>(status)); }
};

template <class Purchase, class Item>
class ListProductServerInfo final : public TypedProductServerInfo<std::vector<Purchase>, Item> {
public:
    // Adds the purchases to those that are listed. Ignores a value that is no list of purchases.
    void AppendServerStatus(const std::any& status) override {
        const auto* const added = std::any_cast<std::vector<Purchase>>(&status);
        if (!added) return;
        auto* const held = std::any_cast<std::vector<Purchase>>(&this->info_.status);
        if (!held) return this->UpdateServerStatus(status);
        held->insert(held->end(), added->begin(), added->end());
        this->Changed.RaiseToEach(ServerChangeType::AppendStatus);
    }
};

using ConsumableProductServerInfo = ListProductServerInfo<ConsumablePurchase, ConsumableItem>;
using NonConsumableProductServerInfo = ListProductServerInfo<NonConsumablePurchase, NonConsumableItem>;
using SubscriptionProductServerInfo = TypedProductServerInfo<SubscriptionPurchase, SubscriptionItem>;

} // namespace store_library
