// Writes every attempt of every request to the log, as it is made and as it ends. It changes no request.
#pragma once

#include <set>

#include "library/server/http/sending/request.h"

namespace server {

class AnalyticSystem {
public:
    explicit AnalyticSystem(std::shared_ptr<core::logging::ILogging> logger) : logger_(std::move(logger)) {}

    // Begins to trace.
    void Init() { is_init_ = true; }
    // To be called when a backend request has made its HTTP request (external), and when an HTTP request has made an
    // attempt (internal).
    void OnCreateExternalRequest(http::IHttpRequest& root, http::IHttpRequest& request);
    void OnCreateInternalRequest(http::IHttpRequest& root, http::IHttpRequest& attempt);

private:
    // Forgets requests that are gone.
    class Seen {
    public:
        bool IsNew(http::IHttpRequest& request);

    private:
        std::set<std::weak_ptr<http::IHttpRequest>, std::owner_less<>> requests_;
    };

    const std::shared_ptr<core::logging::ILogging> logger_;
    bool is_init_ = false;
    Seen backend_requests_, http_requests_;
};

} // namespace server
