// All that it takes to talk to one server: requests that repeat and wait, a watch on the connection, time-outs that
// learn, and a cache.
//
//     const auto client = WebBuilder::New().SetServerUrl(address).SetServerPing(time_request).Build();
//     client->RequestManager().CreateRequestBehaviourBuilder(model).RepeatWhileWebError(3).Build()->Send();
#pragma once

#include "library/core/modules/builder.h"
#include "library/server/http/behaviour/request_manager.h"
#include "library/server/http/connectivity/observers.h"
#include "library/server/http/request_settings.h"

namespace server::http {

class IPing;

// When a client is destroyed, its requests cease.
class IWebClient {
public:
    virtual ~IWebClient() = default;
    virtual INetworkObserver& NetworkObserver() = 0;
    virtual ServerRequestManager& RequestManager() = 0;
    virtual TimeoutRequestManager& TimeoutManager() = 0;
    virtual http::CacheControl& CacheControl() = 0;
};

struct WebServicesMocks {
    // Has the last word on every attempt, which is still sent.
    http::ResponseFactory ResponseFactory;
};

class WebBuilder final : public core::modules::BaseBuilder<WebBuilder> {
public:
    static WebBuilder New() { return {}; }

    WebBuilder& SetServerUrl(std::string url) { return Set(server_url_, std::move(url)); }
    // How the server is tested: by a pinger, or by sending a request. The last one that was set counts.
    WebBuilder& SetServerPing(std::shared_ptr<IPing> pinger);
    WebBuilder& SetServerPing(std::shared_ptr<IHttpRequestModel> model);
    WebBuilder& SetConfig(RequestSettings settings) { return Set(settings_, std::move(settings)); }
    // For a client that downloads bundles and opens them.
    WebBuilder& SetAssets(engine::assets::Assets& assets) { return Set(assets_, &assets); }
    WebBuilder& SetMocks(WebServicesMocks mocks) { return Set(mocks_, std::move(mocks)); }
    WebBuilder& SetRequestCreateCallback(RequestCreateCallback callback) {
        return Set(on_create_, std::move(callback));
    }
    // For requests to which the source gives no logger, the client's own is used.
    WebBuilder& SetProviderForRequestLogger(RequestSurroundings::LoggerSource source) {
        return Set(logger_of_, std::move(source));
    }

    // The client begins to test the connection at once. Throws `StateError` without an address or a ping.
    std::shared_ptr<IWebClient> Build() const;

private:
    class WebClient;
    void Validate() const;

    std::string server_url_;
    std::shared_ptr<IPing> pinger_;
    std::shared_ptr<IHttpRequestModel> ping_model_;
    RequestSettings settings_;
    engine::assets::Assets* assets_ = nullptr;
    WebServicesMocks mocks_;
    RequestCreateCallback on_create_;
    RequestSurroundings::LoggerSource logger_of_;
};

} // namespace server::http
