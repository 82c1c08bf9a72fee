// The store's questions. This backend lists no items and hears of no purchases: the platform's store keeps those.
#include "stand_ins/backend/requests/requests.h"

namespace stand_ins::backend {

static Dictionary ForEachKindOfProduct(const Value& nothing) {
    return {{"consumables", nothing}, {"non_consumables", nothing}, {"subscriptions", nothing}};
}

void AddStore(Backend& backend) {
    for (const char* const name : {"in.grouped_store_items", "in.purchase_statuses", "in.purchase_transactions"})
        backend.Add(name, Session::Needed, ForEachKindOfProduct(List()));
    backend.Add("in.purchase_statistics", Session::Needed, ForEachKindOfProduct(Dictionary()));

    backend.Add("in.consume_purchases", Session::Needed, [](const Call& call, State&) {
        Dictionary consumed;
        if (const Value uids = call.Get("purchase_uids"); uids.IsList())
            for (const Value& uid : uids.As<List>())
                if (uid.IsText()) consumed[uid.As<std::string>()] = Dictionary();
        return Dictionary{{"consumed", consumed}};
    });
}

} // namespace stand_ins::backend
