/*
 * Turns the news on one product into events, and carries buying and consuming to the services
 * behind it. Init has to come first, since it sets the pointers that these calls use and
 * subscribes to the three infos. Consuming ends the transactions on the device; a
 * ConsumableProduct then has the backend consume its open purchases too.
 */
#include "library/store_library/products/product.h"

#include <algorithm>

namespace store_library {

std::unique_ptr<Product> Product::Create(std::string id, ProductType type) {
    switch (type) {
        case ProductType::Consumable:
            return std::make_unique<ConsumableProduct>(std::move(id));
        case ProductType::NonConsumable:
            return std::make_unique<NonConsumableProduct>(std::move(id));
        case ProductType::Subscription:
            return std::make_unique<Subscription>(std::move(id));
    }
    return nullptr;
}

void Product::Init(TransactionsManager& transactions, ServerConsumeService& consume_service) {
    transactions_ = &transactions;
    consume_service_ = &consume_service;
    changes_ += state_info_.Changed.Subscribe([this] { InfoChanged.RaiseToEach(ProductChangeType::StateInfo); });
    changes_ += meta_info_.Changed.Subscribe([this] { InfoChanged.RaiseToEach(ProductChangeType::MetaInfo); });
    // ServerInfo is virtual and its object belongs to the derived class, so this can't be done in
    // the constructor. The handler is virtual as well, which lets Subscription add its own event.
    changes_ += ServerInfo().Changed.Subscribe(this, &Product::OnServerInfoChanged);
}

void Product::OnServerInfoChanged(ServerChangeType change) {
    InfoChanged.RaiseToEach(change == ServerChangeType::UpdateMeta          ? ProductChangeType::ServerMeta
                            : change == ServerChangeType::UpdateConsumeInfo ? ProductChangeType::ConsumableInfo
                                                                            : ProductChangeType::ServerStatus);
}

void Product::UpdatePurchaseState() {
    // Raised before the state is updated: a listener that reads StateInfo here still sees the old
    // state.
    TransactionsChanged.RaiseToEach();
    state_info_.UpdatePurchaseState(transactions_->GetPurchaseState(id_));
}

void Product::UpdateStateInfo(ProductState state, std::optional<bool> is_available) {
    state_info_.UpdateState(state);
    state_info_.UpdateAvailabilityToPurchase(is_available);
}

void Product::Consume(engine::Task<> rewards_saved) {
    const PurchaseState state = state_info_.PurchaseState();
    if (state != PurchaseState::Idle && state != PurchaseState::Purchasing)
        transactions_->ConsumeAllTransactions(id_, std::move(rewards_saved));
}

Transactions Product::PaidTransactions() const {
    Transactions paid = transactions_->GetTransactionsByProductId(id_);
    std::erase_if(paid, [](const TransactionPointer& transaction) { return !transaction->IsPaid(); });
    return paid;
}

Transactions Product::ValidTransactions() const {
    Transactions valid = transactions_->GetTransactionsByProductId(id_);
    // With one transaction paid, one consumed and one failed, this keeps two where
    // PaidTransactions keeps one.
    std::erase_if(valid, [](const TransactionPointer& each) { return !each->IsPaid() && !each->IsConsumedPayment(); });
    return valid;
}

// --- the three kinds ---

std::vector<ConsumablePurchase> ConsumableProduct::ServerPurchases(Consumed consumed) const {
    std::vector<ConsumablePurchase> purchases;
    if (const auto* const all = server_info_.Status())
        for (const ConsumablePurchase& purchase : *all)
            if (purchase.is_consumed == (consumed == Consumed::Yes)) purchases.push_back(purchase);
    return purchases;
}

void ConsumableProduct::Consume(engine::Task<> rewards_saved) {
    Product::Consume(std::move(rewards_saved));
    // Read after the base call. While the store has yet to answer, the state is Purchasing and the
    // backend isn't asked; a product that was Idle from the start still gets its open purchases
    // consumed.
    if (StateInfo().PurchaseState() == PurchaseState::Idle) ConsumeOnServer().Detach();
}

engine::Task<> ConsumableProduct::ConsumeOnServer() {
    const ServerConsumeArgs result = co_await consume_service_->ConsumeProducts(ServerPurchases(Consumed::No));
    consume_service_->NotifyWithConsumeResult(result);
}

bool NonConsumableProduct::HasBeenConsumed() const {
    const auto* const purchases = server_info_.Status();
    // all_of is true for an empty list, so no purchases means not owned, just like no status. One
    // refunded and one not refunded means owned.
    return purchases && !std::ranges::all_of(*purchases, &NonConsumablePurchase::is_refunded);
}

// The qualified call skips this override on the parent, so a parent of the parent is not asked. If
// the parent is busy, nothing happens.
void Subscription::InitiatePurchase() {
    if (!parent_)
        Product::InitiatePurchase();
    else if (parent_->StateInfo().PurchaseState() == PurchaseState::Idle)
        parent_->Product::InitiatePurchase();
}

void Subscription::OnServerInfoChanged(ServerChangeType change) {
    SubscriptionInfoChanged.RaiseToEach(SubscriptionInfoChangeType::Server);
    Product::OnServerInfoChanged(change);
}

} // namespace store_library
