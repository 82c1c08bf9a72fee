/*
 * Logs requests at two levels. `OnCreateExternalRequest` only checks that a backend request comes
 * after `Init` and is not announced twice, while `OnCreateInternalRequest` logs each attempt and
 * subscribes `TraceEnd` to its completion. Both recognise a request by its root, through a `Seen`
 * set of their own.
 */
#include "library/server/client/module/tracing.h"

#include "library/server/requests/request_info.h"

namespace server {

using namespace core::logging;
using requests::RequestType;

static std::string RequestText(const http::IHttpRequest& attempt) {
    return "\n" + attempt.RequestData()->Data.ToString();
}

static void TraceEnd(ILogging* logger, const http::IHttpRequest& attempt) {
    const http::HttpResponse& response = *attempt.Response();
    // The error is tested first, so a response that is both failed and canceled is logged as a
    // failure.
    const std::string outcome = response.IsError()      ? "Fail(" + engine::ToText(response.GetTypeError()) + ")"
                                : response.IsCanceled() ? "Canceled"
                                                        : "Success";
    // The texts of request and response are put together only if the log is open at this level.
    if (const auto log = IsTrace(logger, RequestType(attempt) + "][" + outcome, "OnCompleteRequest"))
        log.Log(RequestText(attempt) + "\n" + response.Info.ToString() + "\n" + response.Data.ToString());
}

// True the first time a request is passed, false while that same request lives. Ended ones are
// erased first, or the set would grow with every request. The set compares owners, so the request
// must be held by a `shared_ptr`.
bool AnalyticSystem::Seen::IsNew(http::IHttpRequest& request) {
    std::erase_if(requests_, [](const auto& seen) { return seen.expired(); });
    return requests_.insert(request.weak_from_this()).second;
}

void AnalyticSystem::OnCreateExternalRequest(http::IHttpRequest& root, http::IHttpRequest&) {
    const char* const tag = "OnCreateExternalRequest";
    if (!is_init_)
        LogBuilder(IsWarn(logger_.get(), this, tag)).AddNode("Not init for request", RequestType(root)).Build();
    else if (!backend_requests_.IsNew(root))
        LogBuilder(IsError(logger_.get(), this, tag)).AddNode("WTF? Duplicate request", RequestType(root)).Build();
}

void AnalyticSystem::OnCreateInternalRequest(http::IHttpRequest& root, http::IHttpRequest& attempt) {
    if (!is_init_) return;
    // Attempts of one request share a root: the first is tagged as new, the second and later ones
    // as repeats.
    const char* const tag = http_requests_.IsNew(root) ? "FirstCreateRequest" : "RepeatCreateRequest";
    if (const auto log = IsDebug(logger_.get(), RequestType(attempt), tag)) log.Log(RequestText(attempt));

    // The listener holds its own subscription, and so goes with the attempt.
    const auto subscription = std::make_shared<engine::Subscription>();
    *subscription = attempt.OnComplete.Subscribe(
        [logger = logger_, subscription](http::IHttpRequest& ended) { TraceEnd(logger.get(), ended); });
}

} // namespace server
