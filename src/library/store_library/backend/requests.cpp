#include "library/store_library/backend/requests.h"

#include "engine/waiting/waits.h"
#include "library/server/client/manager.h"
#include "library/server/http/messages/secrets.h"
#include "library/server/requests/request_info.h"
#include "library/store_library/basics/platform.h"

namespace store_library {
namespace {

using engine::Task;
using server::requests::RlvProtocolBuilder;
using RequestPointer = std::shared_ptr<server::http::IHttpRequest>;

ServerResponseCode OutcomeOf(const server::http::HttpResponse& response, const Log& log) {
    const auto trouble = [&](const char* format, ServerResponseCode code) {
        log.Warn(format, response.ResponseCode(), response.MessageError());
        return code;
    };
    if (response.IsWebError())
        return trouble("Request ended with a network issue: rc: {0} | msg: {1}", ServerResponseCode::NetworkIssue);
    if (server::requests::IsRcAuthError(response))
        return trouble("Request ended with an auth error issue: rc {0} | msg: {1}",
                       ServerResponseCode::AuthenticationError);
    if (response.ResponseCode() == int(ServerResponseCode::InternalServerError))
        return trouble("Request ended with a server issue: rc {0} | msg: {1}", ServerResponseCode::InternalServerError);
    if (response.AsString().empty())
        return trouble("Request ended with an empty server response.", ServerResponseCode::EmptyResponse);
    return ServerResponseCode::Ok;
}

RlvProtocolBuilder SignedEvent(server::IRlvManager& client, std::string name) {
    RlvProtocolBuilder protocol = client.CreateBuilderProtocolWithDictionaryResponse();
    protocol.SetTypeRequest(std::move(name)).SetAuthorizeRequire();
    return protocol;
}

template <class Model>
Task<ServerArgs<Model>> AskAndParse(RequestPointer request,
                                    std::optional<ParsedAnswer<Model>> (*parse)(std::string_view), Log log) {
    const ServerResponse response = co_await RunRequestAsync(std::move(request), log);
    if (response.IsRequestFailed()) co_return ServerArgs<Model>{response.response_code};
    if (auto answer = parse(response.body))
        co_return ServerArgs<Model>{ServerResponseCode::Ok, std::move(answer->model), answer->rc};
    log.Error("Request ended with a parse error.");
    co_return ServerArgs<Model>{ServerResponseCode::FormatMismatch};
}

RequestPointer Question(server::IRlvManager& client, std::string name) {
    return client.RequestManager().CreateRequest(SignedEvent(client, std::move(name)).AddPlatform().Build());
}

RequestPointer QuestionWithSubscriptions(server::IRlvManager& client, std::string name) {
    return client.RequestManager().CreateRequest(
        SignedEvent(client, std::move(name)).AddPlatform().AddParameter("with_subscriptions", true).Build());
}

template <class Model>
Task<ServerArgs<Model>> EmptyAnswer() {
    co_await engine::NextFrame();
    co_return ServerArgs<Model>{ServerResponseCode::Ok, Model()};
}

} // namespace

Task<ServerResponse> RunRequestAsync(RequestPointer request, Log log) {
    server::http::HttpResponse response;
    try {
        if (!request) throw engine::NullError("there is no request");
        response = co_await request->SendAsTask();
    } catch (...) {
        log.Error("Your request has faulted: {0}", engine::Describe(std::current_exception()));
        co_return ServerResponse{ServerResponseCode::RequestFault};
    }
    log.Debug("Your response is {0}", server::http::Masked(response.AsString()));
    co_return ServerResponse{OutcomeOf(response, log), std::string(response.AsString())};
}

// --- of the backend ---

Task<ServerArgs<ProductsStatuses>> DefaultServerInfoExtractor::GetServerProductsStatusesAsync() {
    return AskAndParse(Question(client_, "purchase_statuses"), ParseProductsStatuses, log_);
}

Task<ServerArgs<ServerProducts>> DefaultServerInfoExtractor::GetServerProductsAsync() {
    return AskAndParse(Question(client_, "grouped_store_items"), ParseServerProducts, log_);
}

Task<ServerArgs<PurchaseStatistics>> DefaultServerInfoExtractor::GetPurchaseStatisticsAsync() {
    return AskAndParse(QuestionWithSubscriptions(client_, "in.purchase_statistics"), ParsePurchaseStatistics, log_);
}

Task<ServerArgs<PurchaseTransactions>> DefaultServerInfoExtractor::GetPurchaseTransactionsAsync() {
    return AskAndParse(QuestionWithSubscriptions(client_, "in.purchase_transactions"), ParsePurchaseTransactions, log_);
}

ConsumeRequestExecutor GetServerConsumeRequestExecutor(server::IRlvManager& client, Log log) {
    using Answer = ServerArgs<ServerConsumeResult>;
    if (PlatformContext::CastToPlatformType(client.Parameters().GetPlatform()) == Platform::Uwp)
        return [](const std::vector<std::string>& uids) -> Task<Answer> {
            return Answer{ServerResponseCode::Ok, ServerConsumeResult{.consumed = uids}};
        };
    return [&client, log](const std::vector<std::string>& uids) {
        auto protocol = SignedEvent(client, "consume_purchases");
        protocol.AddParameter("purchase_uids", engine::List(uids.begin(), uids.end()));
        return AskAndParse(client.RequestManager().CreateRequest(protocol.Build()), ParseServerConsumeResult, log);
    };
}

// --- of nobody ---

Task<ServerArgs<ProductsStatuses>> EmptyServerInfoExtractor::GetServerProductsStatusesAsync() {
    return EmptyAnswer<ProductsStatuses>();
}

Task<ServerArgs<ServerProducts>> EmptyServerInfoExtractor::GetServerProductsAsync() {
    return EmptyAnswer<ServerProducts>();
}

Task<ServerArgs<PurchaseStatistics>> EmptyServerInfoExtractor::GetPurchaseStatisticsAsync() {
    return EmptyAnswer<PurchaseStatistics>();
}

Task<ServerArgs<PurchaseTransactions>> EmptyServerInfoExtractor::GetPurchaseTransactionsAsync() {
    return EmptyAnswer<PurchaseTransactions>();
}

} // namespace store_library
