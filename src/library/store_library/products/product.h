// One thing that the platform's store sells. It fetches nothing itself: the library pushes all news into it.
//
//     product.InitiatePurchase();
//     // ... `StateInfo().Changed`, with PurchaseSucceed: grant a reward for each of `PaidTransactions()`, and then
//     product.Consume(WhenTheRewardsAreOnTheDisk());
#pragma once

#include "engine/outside/purchasing.h"
#include "library/store_library/products/product_info.h"

namespace store_library {

using engine::outside::ProductType;

NAMED_ENUM(ProductChangeType, std::int32_t, StateInfo, MetaInfo, ServerStatus, ServerMeta, DeferredPurchase,
           ConsumableInfo)
NAMED_ENUM(SubscriptionInfoChangeType, std::int32_t, Server = 1)

class Product : public IProductTransactionListener {
public:
    // Null for a type that has no name.
    static std::unique_ptr<Product> Create(std::string id, ProductType type);
    // Must be called before anything is bought or consumed.
    void Init(TransactionsManager& transactions, ServerConsumeService& consume_service);

    // Follows every change of the three infos, and a purchase that the store defers.
    engine::Event<ProductChangeType> InfoChanged;
    // Also when the state stays as it is, as after the second of two payments.
    engine::Event<> TransactionsChanged;

    // The SKU in the platform's store.
    const std::string& Id() const { return id_; }
    ProductType Type() const { return type_; }
    // The id that the backend gives the product; none until the backend has sent its items.
    virtual std::optional<std::string> Uid() const = 0;
    ProductStateInfo& StateInfo() { return state_info_; }
    const ProductStateInfo& StateInfo() const { return state_info_; }
    ProductMetaInfo& MetaInfo() { return meta_info_; }
    virtual ProductServerInfo& ServerInfo() = 0;

    // --- buying ---

    virtual void InitiatePurchase() { state_info_.PurchaseTriggered.RaiseToEach(id_); }
    // Ends all finished purchases, paid or failed; nothing while another waits for the store. Until `rewards_saved`
    // has ended, a new start of the program finds the paid ones again.
    virtual void Consume(engine::Task<> rewards_saved = {});
    void RevalidateNotFinishedTransactions() { transactions_->RevalidateNotFinishedTransactions(id_); }

    // The purchases that the store has confirmed and the game has not consumed yet.
    Transactions PaidTransactions() const;
    // The purchases that the store has ever confirmed on this device, consumed or not.
    Transactions ValidTransactions() const;
    // Null when there is none.
    TransactionPointer LastFinishedTransaction() const { return transactions_->GetLastRealFinishedTransaction(id_); }
    TransactionPointer LastFailedTransaction() const { return transactions_->GetLastFailedTransaction(id_); }

    // --- called by the library when there is news ---

    void UpdatePurchaseState() override;
    void UpdateStateInfo(ProductState state, std::optional<bool> is_available);
    void UpdateDeferredPurchase() { InfoChanged.RaiseToEach(ProductChangeType::DeferredPurchase); }

protected:
    Product(std::string id, ProductType type) : id_(std::move(id)), type_(type) {}
    virtual void OnServerInfoChanged(ServerChangeType change);
    static std::optional<std::string> UidOf(const StoreItem* item) {
        return item ? std::optional(item->uid) : std::nullopt;
    }

    ServerConsumeService* consume_service_ = nullptr;

private:
    const std::string id_;
    const ProductType type_;
    ProductStateInfo state_info_;
    ProductMetaInfo meta_info_;
    TransactionsManager* transactions_ = nullptr;
    engine::Subscriptions changes_;
};

class ConsumableProduct final : public Product {
public:
    explicit ConsumableProduct(std::string id) : Product(std::move(id), ProductType::Consumable) {}

    std::optional<std::string> Uid() const override { return UidOf(server_info_.Meta()); }
    ConsumableProductServerInfo& ServerInfo() override { return server_info_; }
    // The purchases that the backend lists, in its order.
    enum class Consumed { No, Yes };
    std::vector<ConsumablePurchase> ServerPurchases(Consumed consumed) const;

    // Also has the backend consume what it still lists as open.
    void Consume(engine::Task<> rewards_saved = {}) override;

private:
    engine::Task<> ConsumeOnServer();

    ConsumableProductServerInfo server_info_;
};

class NonConsumableProduct final : public Product {
public:
    explicit NonConsumableProduct(std::string id) : Product(std::move(id), ProductType::NonConsumable) {}

    std::optional<std::string> Uid() const override { return UidOf(server_info_.Meta()); }
    NonConsumableProductServerInfo& ServerInfo() override { return server_info_; }
    // The player owns it: the backend knows of a purchase that was not refunded.
    bool HasBeenConsumed() const;

private:
    NonConsumableProductServerInfo server_info_;
};

class Subscription final : public Product {
public:
    explicit Subscription(std::string id) : Product(std::move(id), ProductType::Subscription) {}

    std::optional<std::string> Uid() const override { return UidOf(server_info_.Meta()); }
    SubscriptionProductServerInfo& ServerInfo() override { return server_info_; }
    engine::Event<SubscriptionInfoChangeType> SubscriptionInfoChanged;

    // A subscription with a parent is bought through it: the purchase of the parent begins, unless one is under way.
    void InitiatePurchase() override;
    Subscription* ParentSubscription() const { return parent_; }
    // The parent that is set first stays.
    void SetParentId(Subscription& parent) {
        if (!parent_) parent_ = &parent;
    }
    bool IsChildOf(std::string_view uid) const { return parent_ && parent_->Uid() == uid; }

private:
    void OnServerInfoChanged(ServerChangeType change) override;

    SubscriptionProductServerInfo server_info_;
    Subscription* parent_ = nullptr;
};

} // namespace store_library
