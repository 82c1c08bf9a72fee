#include "library/store_library/backend/server_info.h"

namespace store_library {

void ServerInfoNotifier::Deliver(const Listeners& listeners, const std::string& key, const std::any& info,
                                 ServerChangeType type) {
    const auto found = listeners.find(key);
    if (found == listeners.end()) return;
    IServerInfoListener& listener = *found->second;
    switch (type) {
        case ServerChangeType::UpdateStatus:
            return listener.UpdateServerStatus(info);
        case ServerChangeType::AppendStatus:
            return listener.AppendServerStatus(info);
        case ServerChangeType::UpdateMeta:
            return listener.UpdateServerMeta(info);
        case ServerChangeType::UpdateConsumeInfo:
            return listener.UpdateConsumeInfo(info);
    }
}

engine::Task<ServerArgs<ServerProducts>> ServerInfoManager::GetServerProductsAsyncAndNotify() {
    ServerArgs<ServerProducts> answer = co_await extractor_.GetServerProductsAsync();
    if (!answer.IsRequestSuccess() || !answer.response) co_return answer;
    const auto deliver = [this](const auto& items) {
        for (const auto& item : items) notifier_.NotifyBySku(item.sku, item, ServerChangeType::UpdateMeta);
    };
    deliver(answer.response->consumables);
    deliver(answer.response->non_consumables);
    deliver(answer.response->subscriptions);
    ServerProductsObtained.RaiseToEach(*answer.response);
    co_return answer;
}

engine::Task<ServerArgs<ProductsStatuses>> ServerInfoManager::GetServerProductStatusesAsyncAndNotify() {
    ServerArgs<ProductsStatuses> answer = co_await extractor_.GetServerProductsStatusesAsync();
    if (answer.IsRequestSuccess() && answer.response) {
        constexpr auto update = ServerChangeType::UpdateStatus;
        for (const auto& [uid, list] : answer.response->consumables) notifier_.NotifyByUid(uid, list, update);
        for (const auto& [uid, list] : answer.response->non_consumables) notifier_.NotifyByUid(uid, list, update);
        for (const auto& record : answer.response->subscriptions)
            notifier_.NotifyByUid(record.item_uid, record, update);
    }
    ServerStatusesObtained.RaiseToEach(answer.response);
    co_return answer;
}

} // namespace store_library
