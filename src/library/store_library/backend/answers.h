// What the game's backend knows of the store: its items, and what the player has bought.
#pragma once

#include <optional>

#include "engine/base/enumeration.h"
#include "engine/data/value.h"

namespace store_library {

// --- "grouped_store_items" ---

struct StoreItemPrice {
    std::string sku;
    // -1 in a price that the answer did not have.
    float usd = -1, local_currency = -1;
    std::string local_currency_name;
};

struct StoreItem {
    // The uid is the backend's name of the item, the SKU that of the platform's store.
    std::string item_type, uid, item_name, sku;
    StoreItemPrice base_price, local_price;
    engine::Dictionary parameters;
};
struct ConsumableItem : StoreItem {
    std::vector<std::string> client_rewards, server_rewards;
};
struct NonConsumableItem : StoreItem {};
struct SubscriptionItem : StoreItem {
    std::string content_code;
    std::int32_t period_size = 0, trial_size = 0;
};

struct ServerProducts {
    std::vector<ConsumableItem> consumables;
    std::vector<NonConsumableItem> non_consumables;
    std::vector<SubscriptionItem> subscriptions;
};

// --- "purchase_statuses" ---

struct ConsumablePurchase {
    std::string item_type, purchase_uid, item_uid;
    std::int64_t purchase_date = 0;
    bool is_consumed = false, is_refunded = false, is_sandbox = false;
    std::int64_t quantity = 0;
    engine::Dictionary rewards;
};
struct NonConsumablePurchase {
    std::string item_type, item_uid;
    std::int64_t purchase_date = 0;
    bool is_refunded = false, is_sandbox = false;
};
struct SubscriptionPurchase {
    std::string item_type, item_uid;
    std::int64_t eta = 0;
    std::optional<std::int64_t> trial_eta;
    std::int64_t expires_date = 0;
    bool is_on_hold = false, is_in_grace_period = false, is_sandbox = false;
};

// In the order of the answer.
template <class Purchase>
using ByItemUid = std::vector<std::pair<std::string, std::vector<Purchase>>>;

struct ProductsStatuses {
    ByItemUid<ConsumablePurchase> consumables;
    ByItemUid<NonConsumablePurchase> non_consumables;
    std::vector<SubscriptionPurchase> subscriptions;
};

// --- "in.purchase_statistics" and "in.purchase_transactions" ---

struct PurchaseStats {
    std::string item_uid;
    std::int32_t purchase_count = 0;
};
struct PurchaseStatistics {
    std::vector<PurchaseStats> consumables, non_consumables, subscriptions;
};

struct PurchaseTransaction {
    std::string item_uid, transaction_id;
    std::int64_t purchase_date = -1;
    bool is_sandbox = true;
    std::int32_t quantity = 1;
    StoreItemPrice price;
};
struct PurchaseTransactions {
    std::vector<PurchaseTransaction> consumables, non_consumables, subscriptions;
};

// --- "consume_purchases" ---

struct ServerConsumeResult {
    // The uids of purchases.
    std::vector<std::string> consumed, missing, not_owned_by, already_consumed;
    std::vector<std::string> failed_item_uids;
};

// --- reading them ---

template <class Model>
struct ParsedAnswer {
    Model model;
    std::int32_t rc = 0;
};

// None for a body that is no JSON object. The first four throw for a value of the wrong kind in a record, and when a
// record lacks what it must have; the last answers none then.
std::optional<ParsedAnswer<ServerProducts>> ParseServerProducts(std::string_view body);
std::optional<ParsedAnswer<ProductsStatuses>> ParseProductsStatuses(std::string_view body);
std::optional<ParsedAnswer<PurchaseStatistics>> ParsePurchaseStatistics(std::string_view body);
std::optional<ParsedAnswer<PurchaseTransactions>> ParsePurchaseTransactions(std::string_view body);
std::optional<ParsedAnswer<ServerConsumeResult>> ParseServerConsumeResult(std::string_view body);

} // namespace store_library
