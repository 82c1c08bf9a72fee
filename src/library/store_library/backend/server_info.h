// Brings the backend's answers to the products that they are about.
#pragma once

#include <any>
#include <map>

#include "engine/base/event.h"
#include "library/store_library/backend/requests.h"

namespace store_library {

NAMED_ENUM(ServerChangeType, std::int32_t, UpdateStatus, AppendStatus, UpdateMeta, UpdateConsumeInfo)

// The meta is the product's item; the status is its list of purchases, or of a subscription the one purchase.
class IServerInfoListener {
public:
    virtual ~IServerInfoListener() = default;

    virtual void AppendServerStatus(const std::any& status) = 0;
    virtual void UpdateServerStatus(const std::any& status) = 0;
    virtual void UpdateServerMeta(const std::any& meta) = 0;
    virtual void UpdateConsumeInfo(const std::any& consume_info) = 0;
};

// One listener for each key; a later one takes its place. What nobody listens to is dropped.
class ServerInfoNotifier {
public:
    void SubscribeBySku(const std::string& sku, IServerInfoListener& listener) { by_sku_[sku] = &listener; }
    void UnsubscribeBySku(const std::string& sku) { by_sku_.erase(sku); }
    void NotifyBySku(const std::string& sku, const std::any& info, ServerChangeType type) const {
        Deliver(by_sku_, sku, info, type);
    }

    void SubscribeByUid(const std::string& uid, IServerInfoListener& listener) { by_uid_[uid] = &listener; }
    void UnsubscribeByUid(const std::string& uid) { by_uid_.erase(uid); }
    void NotifyByUid(const std::string& uid, const std::any& info, ServerChangeType type) const {
        Deliver(by_uid_, uid, info, type);
    }

private:
    using Listeners = std::map<std::string, IServerInfoListener*>;
    static void Deliver(const Listeners& listeners, const std::string& key, const std::any& info,
                        ServerChangeType type);

    Listeners by_sku_, by_uid_;
};

class ServerInfoManager {
public:
    ServerInfoManager(IServerInfoExtractor& extractor, ServerInfoNotifier& notifier)
        : extractor_(extractor), notifier_(notifier) {}

    // Items reach the products by their SKU.
    engine::Task<ServerArgs<ServerProducts>> GetServerProductsAsyncAndNotify();
    engine::Event<const ServerProducts&> ServerProductsObtained;

    // Purchases reach the products by the uid of their item. The event also follows a failed request.
    engine::Task<ServerArgs<ProductsStatuses>> GetServerProductStatusesAsyncAndNotify();
    engine::Event<const std::optional<ProductsStatuses>&> ServerStatusesObtained;

    auto GetPurchaseStatisticsAsync() { return extractor_.GetPurchaseStatisticsAsync(); }
    auto GetPurchaseTransactionsAsync() { return extractor_.GetPurchaseTransactionsAsync(); }

private:
    IServerInfoExtractor& extractor_;
    ServerInfoNotifier& notifier_;
};

} // namespace store_library
