#include "library/server/requests/request_provider.h"

#include "library/server/requests/behaviour_request.h"

namespace server::requests {

using core::logging::ILogging;

RlvRequestProvider::RlvRequestProvider(http::ServerRequestManager& http, ISession& session,
                                       std::shared_ptr<ILogging> logger)
    : http_(http), logger_(std::move(logger)), authorization_(session, logger_) {}

std::shared_ptr<http::IHttpRequest> RlvRequestProvider::CreateRequest(RlvRequestParameters parameters) {
    if (!parameters.Protocol.RequestModel) throw engine::NullError("a protocol needs a request model");
    const auto request = std::make_shared<RlvBehaviourRequest>(std::move(parameters), *this);
    requests_.Adopt(request);
    return request;
}

std::shared_ptr<ILogging> RlvRequestProvider::LoggerOf(const http::IHttpRequestModel& model) {
    const auto* const own = dynamic_cast<const RlvRequestModel*>(&model);
    return own ? own->Logger() : nullptr;
}

} // namespace server::requests
