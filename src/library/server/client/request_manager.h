// Turns protocols into requests, and hands out the HTTP layer below them.
#pragma once

#include "library/server/http/web_client.h"
#include "library/server/requests/request_provider.h"

namespace server {

class RlvRequestManager final : public requests::RlvRequestProvider {
public:
    RlvRequestManager(http::IWebClient& web, requests::ISession& session,
                      std::shared_ptr<core::logging::ILogging> logger)
        : RlvRequestProvider(web.RequestManager(), session, std::move(logger)), web_(web) {}

    using RlvRequestProvider::CreateRequest;
    // The request comes unsent, and neither repeats nor waits.
    std::shared_ptr<http::IHttpRequest> CreateRequest(requests::RlvProtocol protocol) {
        return CreateRequestBuilder(std::move(protocol)).Build();
    }

    // For downloads, and what else is no backend request.
    http::ServerRequestManager& RequestManager() { return web_.RequestManager(); }
    http::IWebClient& WebClient() { return web_; }

private:
    http::IWebClient& web_;
};

// For a request that repeats after every web error: a handler that also hears of those. The usual ones do not, as the
// HTTP layer repeats without asking.
inline void AddHandlerOfAllAttempts(requests::RlvRequestBuilder& builder,
                                    const requests::RlvRequestBuilder::Callback& handler) {
    builder.AddHandler(handler);
    builder.Parameters.ResponseHandlers.AddHandler([handler](const http::HttpResponse& response) {
        if (response.IsWebError()) handler(response);
    });
}

} // namespace server
