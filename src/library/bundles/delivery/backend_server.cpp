/*
 * Sends the request for the bundle list to the backend and reports the state of the connection.
 * Connect has to come first: it fetches the client that the other methods use, sets its time-outs
 * and passes its network events on as ConnectionChanged. Without a client, a list request is
 * answered with an error and the state questions with false.
 */
#include "library/bundles/delivery/backend_server.h"

#include "library/server/client/manager.h"

namespace bundles::delivery {

namespace http = server::http;

constexpr const char* list_request = "in.get_bundles_list";
constexpr int list_version = 5;

// An empty list of time-outs leaves the usual steps of the backend client.
static http::TimeoutRequestInfo LaddersOf(std::string type, const std::vector<float>& manual,
                                          const std::vector<float>& progress, const std::vector<float>& native) {
    http::TimeoutRequestInfo ladders{std::move(type)};
    if (!manual.empty()) ladders.ManualTimeout.timeouts = manual;
    if (!progress.empty()) ladders.ProgressTimeout.timeouts = progress;
    if (!native.empty()) ladders.NativeTimeout.timeouts = native;
    return ladders;
}

void BackendServer::Connect(const RequestSettings& settings) {
    // Drops the subscriptions of an earlier call, so that a second Connect doesn't raise
    // ConnectionChanged twice for one event.
    subscriptions_ = {};
    client_ = find_client_();
    if (!client_) return;

    http::TimeoutRequestManager& timeouts = client_->RequestManager().WebClient().TimeoutManager();
    timeouts.Add(LaddersOf(engine::ToText(http::ContentType::AssetBundle), settings.bundle_manual_timeout,
                           settings.bundle_progress_timeout, {}));
    timeouts.Add(LaddersOf(list_request, settings.fetch_manual_timeout, settings.fetch_progress_timeout,
                           settings.fetch_native_timeout));

    const auto tell = [this](auto...) { ConnectionChanged.RaiseToEach(); };
    subscriptions_ += client_->NetworkObserver().ChangeNetworkConnect.Subscribe(tell);
    subscriptions_ += client_->NetworkObserver().Server().ChangeState.Subscribe(tell);
}

// The hashes are taken by value, because the coroutine may still need them after the caller's list
// is gone.
engine::Task<IServer::Answer> BackendServer::GetBundlesList(std::vector<std::string> hashes) {
    if (!client_) co_return Answer{.error = "no connection"};
    auto protocol = client_->CreateBuilderProtocolWithModelResponse<FetchResult>();
    protocol.SetTypeRequest(list_request).AddParameter("version", list_version).AddPlatform();
    protocol.AddParameter("bundle_hashes", engine::ToValue(hashes));
    const http::HttpResponse response =
        co_await client_->RequestManager().CreateRequest(protocol.Build())->SendAsTask();

    if (std::optional<FetchResult> list = response.GetAs<FetchResult>()) co_return Answer{std::move(*list)};
    // The server may refuse a request without giving a reason.
    const std::string& message = response.MessageError();
    // Callers see a failure only by a text in `error`, so it must not stay empty: code 503 without
    // a message gives "rc(503)".
    co_return Answer{.error = message.empty() ? "rc(" + std::to_string(response.ResponseCode()) + ")" : message};
}

bool BackendServer::IsNetwork() const { return client_ && client_->NetworkObserver().IsNetwork(); }
// Wider than IsConnected: a server in WaitConnect counts as well.
bool BackendServer::IsReachable() const {
    return IsConnected() || (client_ && client_->NetworkObserver().Server().State() == http::NetworkState::WaitConnect);
}
bool BackendServer::IsConnected() const { return client_ && client_->NetworkObserver().IsServer(); }

} // namespace bundles::delivery
