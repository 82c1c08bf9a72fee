// Has the backend consume the purchases that it still lists as open. Those that were sent are remembered until it has
// answered for them, also over a restart.
#pragma once

#include "library/core/io/data_storage.h"
#include "library/store_library/backend/server_info.h"

namespace store_library {

NAMED_ENUM(ServerConsumeResponseCode, std::int32_t, Unknown = -1, Ok, PreconditionsFailure = 900, Failed)
NAMED_ENUM(ConsumeStatus, std::int32_t, Consumed, Missing, NotOwnedBy, AlreadyConsumed, Failed)

struct ServerConsumeArgs {
    ServerConsumeResponseCode response_code = ServerConsumeResponseCode::Unknown;
    ServerConsumeResult consume_result;
};

// How the purchases of one item have fared.
class ConsumeInfo {
public:
    explicit ConsumeInfo(ServerConsumeResponseCode code) : code_(code) {}

    ServerConsumeResponseCode ResponseCode() const { return code_; }
    void IncrementByStatus(ConsumeStatus status) { ++counts_[status]; }
    int GetStatusCount(ConsumeStatus status) const { return counts_.contains(status) ? counts_.at(status) : 0; }
    std::string ToString() const;

private:
    ServerConsumeResponseCode code_;
    std::map<ConsumeStatus, int> counts_;
};

struct PurchaseData {
    std::string purchase_uid, item_uid;

    bool operator==(const PurchaseData&) const = default;
    std::string ToString() const { return purchase_uid + ":" + item_uid + ","; }
    static void Describe(auto& type) {
        type.Field("PurchaseUid", &PurchaseData::purchase_uid);
        type.Field("ItemUid", &PurchaseData::item_uid);
    }
};

// Changes are stored by `SaveData`.
class PurchaseUidStorage {
public:
    PurchaseUidStorage(core::io::IDataStorage& storage, const Log& log, std::string key = "StoreServices::ConsumeData");

    const std::vector<PurchaseData>& Entries() const { return entries_; }
    std::optional<std::string> GetItemUidByPurchaseUid(std::string_view purchase_uid) const;
    // Ignores an entry that is there already.
    void Add(PurchaseData entry);
    void Remove(std::string_view purchase_uid);
    void SaveData();
    // Forgets all entries, also on the disk.
    void Clear();

private:
    core::io::IDataStorage& storage_;
    Log log_;
    const std::string key_;
    std::vector<PurchaseData> entries_;
};

class ServerConsumeService {
public:
    ServerConsumeService(ConsumeRequestExecutor executor, ServerInfoNotifier& notifier, PurchaseUidStorage& pending,
                         const Log& log)
        : executor_(std::move(executor)), notifier_(notifier), pending_(pending), log_(log.Tagged("Consume service")) {}

    // Asks the backend to consume the purchases. An empty list is not sent, and ends with `PreconditionsFailure`.
    engine::Task<ServerConsumeArgs> ConsumeProducts(std::vector<ConsumablePurchase> purchases);
    // Tells the products how the backend has answered, and forgets the purchases that are settled by it.
    void NotifyWithConsumeResult(const ServerConsumeArgs& args);
    // The same for purchases whose answer was lost, and which the backend now lists as consumed.
    void NotifyAlreadyConsumedPurchases(const std::vector<std::string>& purchase_uids);

private:
    const ConsumeRequestExecutor executor_;
    ServerInfoNotifier& notifier_;
    PurchaseUidStorage& pending_;
    Log log_;
};

} // namespace store_library
