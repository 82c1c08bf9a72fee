#include "library/server/http/behaviour/request_manager.h"

#include "library/server/http/behaviour/behaviour_request.h"

namespace server::http {

std::shared_ptr<IHttpRequest> ServerRequestManager::CreateRequest(RequestParameters parameters) {
    if (!parameters.RequestModel) throw engine::NullError("a request needs a model");
    const auto request = std::make_shared<BehaviourHttpRequest>(std::move(parameters), surroundings_);
    surroundings_.requests.Adopt(request);
    return request;
}

} // namespace server::http
