// Makes the requests of one web client: those to its server, and downloads from anywhere.
#pragma once

#include "library/server/http/behaviour/builders.h"
#include "library/server/http/sending/engine_request.h"

namespace server::http {

class ConnectionHandler;
class TimeoutRequestManager;

// What all requests of a client share.
struct RequestSurroundings {
    using LoggerSource = std::function<std::shared_ptr<core::logging::ILogging>(const IHttpRequestModel&)>;

    std::string server_url;
    ConnectionHandler& connection;
    TimeoutRequestManager& timeouts;
    RequestOwner& requests;
    EngineHttpRequestFactory transport;
    LoggerSource logger_of;
    // Called for every new attempt.
    RequestCreateCallback on_create;
};

class ServerRequestManager {
public:
    explicit ServerRequestManager(RequestSurroundings surroundings) : surroundings_(std::move(surroundings)) {}

    HttpRequestBehaviourBuilder CreateRequestBehaviourBuilder(std::shared_ptr<IHttpRequestModel> model) {
        return {*this, std::move(model)};
    }
    ContentRequestBehaviourBuilder CreateContentRequestBehaviourBuilder(HttpContentModel model) {
        return {*this, std::move(model)};
    }
    // The model is read at once, and again before a repeat when it has changed.
    std::shared_ptr<IHttpRequest> CreateRequest(RequestParameters parameters);

private:
    RequestSurroundings surroundings_;
};

} // namespace server::http
