/*
 * Turns the backend's JSON answers into the structs of the header. Each public parser gives
 * `ParseAnswer` a reader, which builds the model from the top object through smaller readers for
 * the records. How strict a field is depends on the accessor that its reader picks: the plain ones
 * replace a missing entry with a default, the Required ones throw. The structs are filled by
 * position, so the order of the values in a reader must follow the order of the fields in the
 * header.
 */
#include "library/store_library/backend/answers.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/numbers.h"
#include "library/server/http/messages/response.h"

namespace store_library {
namespace {

using engine::Dictionary;
using engine::Value;

// A number, or a text that holds one; null is 0.
std::int32_t WholeNumber(const Value& value) {
    // A number too large for 32 bits stops at the limit: 3000000000 becomes 2147483647.
    if (value.IsNull() || value.IsNumber()) return engine::Saturated<std::int32_t>(value.ToInt64());
    if (const auto number = engine::ParseNumber<std::int32_t>(value.As<std::string>())) return *number;
    throw engine::FormatError("a text stands where a number is expected");
}

// One object of an answer. A single value of the wrong kind throws; a list or an object of the wrong kind is empty.
class JsonObject {
public:
    explicit JsonObject(const Value& value) : entries_(value.As<Dictionary>()) {}

    // A missing key and a JSON null both come out as null, so `Has` and the defaults treat them
    // alike.
    Value Get(std::string_view key) const {
        const Value* const value = entries_.Find(key);
        return value ? *value : Value();
    }
    bool Has(std::string_view key) const { return !Get(key).IsNull(); }
    std::string Text(std::string_view key) const { return Has(key) ? RequiredText(key) : ""; }
    double Number(std::string_view key, double missing = 0) const {
        // A number written as a text is refused here, although `WholeNumber` accepts one.
        if (Has(key) && !Get(key).IsNumber()) throw engine::FormatError(std::string(key) + " is no number");
        return Has(key) ? Get(key).ToDouble() : missing;
    }
    // The way through a double loses nothing, as a double holds every 32-bit integer exactly.
    // Larger numbers stop at the limit.
    std::int32_t Count(std::string_view key, std::int32_t missing = 0) const {
        return engine::Saturated<std::int32_t>(Number(key, missing));
    }
    engine::List List(std::string_view key) const {
        return Get(key).IsList() ? Get(key).As<engine::List>() : engine::List();
    }
    Dictionary Object(std::string_view key) const {
        return Get(key).IsDictionary() ? Get(key).As<Dictionary>() : Dictionary();
    }

    std::string RequiredText(std::string_view key) const { return Get(key).As<std::string>(); }
    bool RequiredFlag(std::string_view key) const { return Get(key).As<bool>(); }
    // Reads 64 bits directly, because a double is exact only up to 2 to the power of 53.
    std::int64_t RequiredInteger(std::string_view key) const {
        if (!Get(key).IsInteger()) throw engine::FormatError(std::string(key) + " is no integer");
        return Get(key).ToInt64();
    }

    std::vector<std::string> Texts(std::string_view key) const {
        std::vector<std::string> texts;
        for (const Value& item : List(key)) texts.push_back(item.As<std::string>());
        return texts;
    }
    // Keeps the order of the list. An error in one record leaves the function, so no partial list
    // is returned. `read` is a plain function pointer and cannot carry any state.
    template <class Record>
    std::vector<Record> Records(std::string_view key, Record (*read)(const JsonObject&)) const {
        std::vector<Record> records;
        for (const Value& item : List(key)) records.push_back(read(JsonObject(item)));
        return records;
    }

private:
    const Dictionary entries_;
};

template <class Model>
std::optional<ParsedAnswer<Model>> ParseAnswer(std::string_view body, Model (*read)(const JsonObject&),
                                               std::int32_t rc_when_missing = 0) {
    const std::optional<Value> json = server::http::ReadAnswer(body);
    if (!json || !json->IsDictionary()) return std::nullopt;
    const JsonObject answer(*json);
    // Braces evaluate from left to right, so the model is read before the rc, and a broken record
    // throws even when the answer also carries an rc. An answer with nothing but an rc gives a
    // model with empty lists. The rc itself may be a number or a text.
    return ParsedAnswer<Model>{read(answer), answer.Has("rc") ? WholeNumber(answer.Get("rc")) : rc_when_missing};
}

// --- items ---

StoreItemPrice ReadPrice(const Value& value) {
    // No price and a price with gaps differ: without an object both amounts are -1, but an object
    // that has only `usd` 1.99 gets 0 as its `local_currency`.
    if (!value.IsDictionary()) return {};
    const JsonObject price(value);
    return {price.Text("sku"), float(price.Number("usd")), float(price.Number("local_currency")),
            price.Text("local_currency_name")};
}

StoreItem ReadItem(const JsonObject& item) {
    return {item.Text("type"),
            item.Text("uid"),
            item.Text("item_name"),
            item.Text("sku"),
            ReadPrice(item.Get("base_price")),
            ReadPrice(item.Get("local_price")),
            item.Object("parameters")};
}

ConsumableItem ReadConsumableItem(const JsonObject& item) {
    // The first value fills the base `StoreItem`, the others the fields that the derived struct
    // adds.
    return {ReadItem(item), item.Texts("client_rewards"), item.Texts("server_rewards")};
}

NonConsumableItem ReadNonConsumableItem(const JsonObject& item) { return {ReadItem(item)}; }

SubscriptionItem ReadSubscriptionItem(const JsonObject& item) {
    // A `content_code` of another kind counts as empty here, where `Text` alone would throw.
    return {ReadItem(item), item.Get("content_code").IsText() ? item.Text("content_code") : "",
            item.Count("period_size"), item.Count("trial_size")};
}

ServerProducts ReadServerProducts(const JsonObject& answer) {
    return {answer.Records("consumables", ReadConsumableItem), answer.Records("non_consumables", ReadNonConsumableItem),
            answer.Records("subscriptions", ReadSubscriptionItem)};
}

// --- purchases ---

ConsumablePurchase ReadConsumablePurchase(const JsonObject& record) {
    // The dates and flags have no defaults, so a record without `is_refunded` throws instead of
    // passing for a purchase that was not refunded.
    return {record.Text("type"),
            record.Text("purchase_uid"),
            record.RequiredText("item_uid"),
            record.RequiredInteger("purchase_date"),
            record.RequiredFlag("is_consumed"),
            record.RequiredFlag("is_refunded"),
            record.RequiredFlag("is_sandbox"),
            record.RequiredInteger("quantity"),
            record.Object("rewards")};
}

NonConsumablePurchase ReadNonConsumablePurchase(const JsonObject& record) {
    return {record.Text("type"), record.RequiredText("item_uid"), record.RequiredInteger("purchase_date"),
            record.RequiredFlag("is_refunded"), record.RequiredFlag("is_sandbox")};
}

SubscriptionPurchase ReadSubscriptionPurchase(const JsonObject& record) {
    // Unlike in the other purchases, the `item_uid` may be missing and is then empty. A missing or
    // null `trial_eta` gives none, but one that is no integer throws.
    return {record.Text("type"),
            record.Text("item_uid"),
            record.RequiredInteger("eta"),
            record.Has("trial_eta") ? std::optional(record.RequiredInteger("trial_eta")) : std::nullopt,
            record.RequiredInteger("expires_date"),
            record.RequiredFlag("is_on_hold"),
            record.RequiredFlag("is_in_grace_period"),
            record.RequiredFlag("is_sandbox")};
}

// Groups the purchases by item, in the order in which the items first appear: purchases of b, a, b
// give b with two, then a with one. The search is linear, so the time grows with the purchases
// times the different items.
template <class Purchase>
ByItemUid<Purchase> Grouped(const std::vector<Purchase>& purchases) {
    ByItemUid<Purchase> groups;
    for (const Purchase& purchase : purchases) {
        auto group = std::ranges::find_if(groups, [&](const auto& each) { return each.first == purchase.item_uid; });
        // The insertion may move the storage, so `group` must take the iterator that it returns.
        if (group == groups.end()) group = groups.insert(group, {purchase.item_uid, {}});
        group->second.push_back(purchase);
    }
    return groups;
}

ProductsStatuses ReadProductsStatuses(const JsonObject& answer) {
    return {Grouped(answer.Records("consumables", ReadConsumablePurchase)),
            Grouped(answer.Records("non_consumables", ReadNonConsumablePurchase)),
            answer.Records("subscriptions", ReadSubscriptionPurchase)};
}

// --- the history ---

PurchaseStatistics ReadPurchaseStatistics(const JsonObject& answer) {
    // The keys of the object are the uids, and the values are the counts. A count may be null,
    // which gives 0, or a text that holds a number.
    const auto counts = [&](std::string_view key) {
        std::vector<PurchaseStats> stats;
        for (const auto& [item_uid, count] : answer.Object(key)) stats.push_back({item_uid, WholeNumber(count)});
        return stats;
    };
    return {counts("consumables"), counts("non_consumables"), counts("subscriptions")};
}

PurchaseTransaction ReadPurchaseTransaction(const JsonObject& record) {
    // The defaults for missing entries repeat those of the struct and must change together with
    // them: date -1, quantity 1, and a sandbox purchase unless the record says otherwise. The date
    // passes through a double, so it is exact only up to 2 to the power of 53.
    return {record.Text("item_uid"),
            record.Text("transaction_id"),
            engine::Saturated<std::int64_t>(record.Number("purchase_date", -1)),
            !record.Has("is_sandbox") || record.RequiredFlag("is_sandbox"),
            record.Count("quantity", 1),
            ReadPrice(record.Get("price"))};
}

PurchaseTransactions ReadPurchaseTransactions(const JsonObject& answer) {
    return {answer.Records("consumables", ReadPurchaseTransaction),
            answer.Records("non_consumables", ReadPurchaseTransaction),
            answer.Records("subscriptions", ReadPurchaseTransaction)};
}

// --- consuming ---

ServerConsumeResult ReadServerConsumeResult(const JsonObject& answer) {
    // Skips empty texts and items of another kind, whereas `Texts` throws for the latter.
    const auto uids_in_list = [&](std::string_view key) {
        std::vector<std::string> uids;
        for (const Value& item : answer.List(key))
            if (const auto* const uid = item.If<std::string>(); uid && !uid->empty()) uids.push_back(*uid);
        return uids;
    };
    // Here the uids are the keys of an object. What stands beside a key does not matter, so a uid
    // with a null counts too.
    const auto uids_as_keys = [&](std::string_view key) {
        std::vector<std::string> uids;
        for (const auto& entry : answer.Object(key))
            if (!entry.first.empty()) uids.push_back(entry.first);
        return uids;
    };
    // Nobody takes the rewards, but an amount that is no number shows that the answer is broken.
    for (const auto& [uid, rewards] : answer.Object("consumed"))
        if (rewards.IsDictionary())
            for (const auto& [reward, amount] : rewards.As<Dictionary>()) WholeNumber(amount);
    return {uids_as_keys("consumed"), uids_in_list("missing"), uids_in_list("not_owned_by"),
            uids_in_list("already_consumed"), uids_as_keys("failed")};
}

} // namespace

std::optional<ParsedAnswer<ServerProducts>> ParseServerProducts(std::string_view body) {
    return ParseAnswer(body, ReadServerProducts);
}

std::optional<ParsedAnswer<ProductsStatuses>> ParseProductsStatuses(std::string_view body) {
    return ParseAnswer(body, ReadProductsStatuses);
}

std::optional<ParsedAnswer<PurchaseStatistics>> ParsePurchaseStatistics(std::string_view body) {
    return ParseAnswer(body, ReadPurchaseStatistics);
}

std::optional<ParsedAnswer<PurchaseTransactions>> ParsePurchaseTransactions(std::string_view body) {
    // Without an rc this answer gets -1, where the other parsers give 0. A null rc counts as
    // missing.
    return ParseAnswer(body, ReadPurchaseTransactions, -1);
}

// The handler covers the whole function, so a broken record, amount or rc gives none, and the
// caller cannot tell that from a body that is no JSON object. Exceptions of other types still pass
// through.
std::optional<ParsedAnswer<ServerConsumeResult>> ParseServerConsumeResult(std::string_view body) try {
    return ParseAnswer(body, ReadServerConsumeResult);
} catch (const engine::Error&) {
    return std::nullopt;
}

} // namespace store_library
