// Makes the requests of the backend client. Those that need the session wait for the sign-in, and go again after a new
// one when the backend has forgotten it.
#pragma once

#include "library/server/http/behaviour/request_manager.h"
#include "library/server/requests/authorization_handler.h"
#include "library/server/requests/request_builder.h"

namespace server::requests {

// When a provider is destroyed, its requests cease.
class RlvRequestProvider {
public:
    RlvRequestProvider(http::ServerRequestManager& http, ISession& session,
                       std::shared_ptr<core::logging::ILogging> logger);

    RlvRequestBuilder CreateRequestBuilder(RlvProtocol protocol) { return {*this, std::move(protocol)}; }
    std::shared_ptr<http::IHttpRequest> CreateRequest(RlvRequestParameters parameters);

    // Raised with a backend request and the HTTP request that it has made, once for every backend request.
    engine::Event<http::IHttpRequest&, http::IHttpRequest&> OnCreateRequest;

    // For `WebBuilder::SetProviderForRequestLogger`: the lines of the HTTP layer get the name of the backend request.
    static std::shared_ptr<core::logging::ILogging> LoggerOf(const http::IHttpRequestModel& model);

private:
    friend class RlvBehaviourRequest;

    http::ServerRequestManager& http_;
    std::shared_ptr<core::logging::ILogging> logger_;
    AuthorizationHandler authorization_;
    http::RequestOwner requests_;
};

} // namespace server::requests
