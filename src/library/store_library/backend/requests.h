// The library's requests to the backend. Each is sent once: whoever asks decides about another try.
#pragma once

#include "engine/waiting/task.h"
#include "library/store_library/backend/answers.h"
#include "library/store_library/basics/log.h"

namespace server {
class IRlvManager;
namespace http {
class IHttpRequest;
}
} // namespace server

namespace store_library {

NAMED_ENUM(ServerResponseCode, std::int32_t, Ok, AuthenticationError = 401, InternalServerError = 500,
           NetworkIssue = 901, EmptyResponse, FormatMismatch, RequestFault)

template <class Model>
struct ServerArgs {
    // How the exchange went.
    ServerResponseCode server_rc = ServerResponseCode::Ok;
    // None unless the answer could be read.
    std::optional<Model> response;
    // The "rc" of the answer.
    std::int32_t model_rc = 0;

    bool IsRequestSuccess() const { return server_rc == ServerResponseCode::Ok && model_rc == 0; }
};

struct ServerResponse {
    ServerResponseCode response_code = ServerResponseCode::Ok;
    std::string body;

    bool IsRequestFailed() const { return response_code != ServerResponseCode::Ok; }
};

// Sends the request and sorts the outcome. A refusal with a body is Ok here, unless it is 401 or 500.
engine::Task<ServerResponse> RunRequestAsync(std::shared_ptr<server::http::IHttpRequest> request, Log log);

// --- the four questions; a task fails when a record of the answer is broken ---

class IServerInfoExtractor {
public:
    virtual ~IServerInfoExtractor() = default;

    virtual engine::Task<ServerArgs<ProductsStatuses>> GetServerProductsStatusesAsync() = 0;
    virtual engine::Task<ServerArgs<ServerProducts>> GetServerProductsAsync() = 0;
    virtual engine::Task<ServerArgs<PurchaseStatistics>> GetPurchaseStatisticsAsync() = 0;
    virtual engine::Task<ServerArgs<PurchaseTransactions>> GetPurchaseTransactionsAsync() = 0;
};

class DefaultServerInfoExtractor final : public IServerInfoExtractor {
public:
    DefaultServerInfoExtractor(server::IRlvManager& client, Log log) : client_(client), log_(std::move(log)) {}

    engine::Task<ServerArgs<ProductsStatuses>> GetServerProductsStatusesAsync() override;
    engine::Task<ServerArgs<ServerProducts>> GetServerProductsAsync() override;
    engine::Task<ServerArgs<PurchaseStatistics>> GetPurchaseStatisticsAsync() override;
    engine::Task<ServerArgs<PurchaseTransactions>> GetPurchaseTransactionsAsync() override;

private:
    server::IRlvManager& client_;
    Log log_;
};

// For a program without a backend: every question has an empty answer in the next frame.
class EmptyServerInfoExtractor final : public IServerInfoExtractor {
public:
    engine::Task<ServerArgs<ProductsStatuses>> GetServerProductsStatusesAsync() override;
    engine::Task<ServerArgs<ServerProducts>> GetServerProductsAsync() override;
    engine::Task<ServerArgs<PurchaseStatistics>> GetPurchaseStatisticsAsync() override;
    engine::Task<ServerArgs<PurchaseTransactions>> GetPurchaseTransactionsAsync() override;
};

// --- consuming ---

using ConsumeRequestExecutor =
    std::function<engine::Task<ServerArgs<ServerConsumeResult>>(const std::vector<std::string>& purchase_uids)>;

// Sends "consume_purchases". For the Windows store, whose purchases the backend does not consume, it sends nothing and
// answers that all are consumed.
ConsumeRequestExecutor GetServerConsumeRequestExecutor(server::IRlvManager& client, Log log);

} // namespace store_library
