#include "library/store_library/backend/consume_service.h"

#include <fmt/format.h>

#include <algorithm>

#include "library/core/serialize/json.h"

namespace store_library {
namespace {

using core::serialize::EngineJsonConverter;

struct ListPurchaseData {
    std::vector<PurchaseData> data;

    static void Describe(auto& type) { type.Field("Data", &ListPurchaseData::data); }
};

} // namespace

std::string ConsumeInfo::ToString() const {
    using enum ConsumeStatus;
    return fmt::format("rc: {} | consumed: {} | already consumed: {} | failed: {} | missing: {} | not owned: {}",
                       engine::ToText(code_), GetStatusCount(Consumed), GetStatusCount(AlreadyConsumed),
                       GetStatusCount(Failed), GetStatusCount(Missing), GetStatusCount(NotOwnedBy));
}

// --- the purchases that wait for an answer ---

PurchaseUidStorage::PurchaseUidStorage(core::io::IDataStorage& storage, const Log& log, std::string key)
    : storage_(storage), log_(log.Tagged("Purchase uids storage")), key_(std::move(key)) {
    const std::string text = storage_.Load(key_);
    log_.Info("Loading raw uids: {0}", text);
    entries_ = EngineJsonConverter::FromJson<ListPurchaseData>(text).data;
}

std::optional<std::string> PurchaseUidStorage::GetItemUidByPurchaseUid(std::string_view purchase_uid) const {
    const auto entry = std::ranges::find(entries_, purchase_uid, &PurchaseData::purchase_uid);
    return entry == entries_.end() ? std::nullopt : std::optional(entry->item_uid);
}

void PurchaseUidStorage::Add(PurchaseData entry) {
    if (std::ranges::count(entries_, entry) == 0) entries_.push_back(std::move(entry));
}

void PurchaseUidStorage::Remove(std::string_view purchase_uid) {
    const auto entry = std::ranges::find(entries_, purchase_uid, &PurchaseData::purchase_uid);
    if (entry != entries_.end()) entries_.erase(entry);
}

void PurchaseUidStorage::SaveData() {
    const std::string text = EngineJsonConverter::ToJson(ListPurchaseData{entries_});
    log_.Info("Saving raw uids: {0}", text);
    storage_.Save(key_, text);
}

void PurchaseUidStorage::Clear() {
    entries_.clear();
    storage_.RemoveKey(key_);
}

// --- the service ---

engine::Task<ServerConsumeArgs> ServerConsumeService::ConsumeProducts(std::vector<ConsumablePurchase> purchases) {
    if (purchases.empty()) {
        log_.Info("List of purchaseUids is empty");
        co_return ServerConsumeArgs{ServerConsumeResponseCode::PreconditionsFailure};
    }
    std::vector<std::string> uids;
    for (const ConsumablePurchase& purchase : purchases) {
        log_.Debug("Have {0} as not consumed purchase uid.", purchase.purchase_uid);
        pending_.Add({purchase.purchase_uid, purchase.item_uid});
        uids.push_back(purchase.purchase_uid);
    }
    pending_.SaveData();
    const ServerArgs<ServerConsumeResult> answer = co_await executor_(uids);
    if (!answer.IsRequestSuccess() || !answer.response) co_return ServerConsumeArgs{ServerConsumeResponseCode::Failed};
    co_return ServerConsumeArgs{ServerConsumeResponseCode::Ok, *answer.response};
}

void ServerConsumeService::NotifyWithConsumeResult(const ServerConsumeArgs& args) {
    const ServerConsumeResult& result = args.consume_result;
    const std::pair<ConsumeStatus, const std::vector<std::string>&> settled[]{
        {ConsumeStatus::Consumed, result.consumed},
        {ConsumeStatus::AlreadyConsumed, result.already_consumed},
        {ConsumeStatus::Missing, result.missing},
        {ConsumeStatus::NotOwnedBy, result.not_owned_by}};

    std::map<std::string, ConsumeInfo> by_item;
    const auto count = [&](const std::string& item_uid, ConsumeStatus status) {
        by_item.try_emplace(item_uid, args.response_code).first->second.IncrementByStatus(status);
    };
    for (const auto& [status, uids] : settled)
        for (const std::string& uid : uids)
            if (const auto item_uid = pending_.GetItemUidByPurchaseUid(uid)) count(*item_uid, status);
    for (const std::string& item_uid : result.failed_item_uids) count(item_uid, ConsumeStatus::Failed);
    for (const auto& [item_uid, info] : by_item)
        notifier_.NotifyByUid(item_uid, info, ServerChangeType::UpdateConsumeInfo);

    for (const auto& [status, uids] : settled)
        for (const std::string& uid : uids) pending_.Remove(uid);
    pending_.SaveData();
}

void ServerConsumeService::NotifyAlreadyConsumedPurchases(const std::vector<std::string>& purchase_uids) {
    ServerConsumeArgs lost_answer{ServerConsumeResponseCode::Ok};
    for (const PurchaseData& entry : pending_.Entries())
        if (std::ranges::count(purchase_uids, entry.purchase_uid) > 0)
            lost_answer.consume_result.consumed.push_back(entry.purchase_uid);
    NotifyWithConsumeResult(lost_answer);
}

} // namespace store_library
