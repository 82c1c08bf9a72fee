#include "library/server/requests/request_info.h"

#include "engine/base/text.h"
#include "library/server/http/messages/urls.h"

namespace server::requests {

static std::string NameThatBeginsWith(std::string_view prefix, std::string_view text) {
    const std::size_t start = engine::Lowered(text).find(prefix);
    if (start == text.npos) return "";
    const std::size_t quote = text.find('"', start);
    return std::string(text.substr(start, quote == text.npos ? 10 : quote - start));
}

std::string GetSid(const http::IHttpRequest& request) {
    return request.RequestData() ? request.RequestData()->Data.Headers.Get("sid") : "";
}

std::string RequestType(const http::IHttpRequest& request) {
    if (request.RequestData() && !request.RequestData()->Type.empty()) return request.RequestData()->Type;
    const std::string event_type = RequestEventType(request);
    return event_type.empty() ? http::RequestTypeFromUrl(request.RequestUrl()) : event_type;
}

std::string RequestEventType(const http::IHttpRequest& request) {
    return NameThatBeginsWith("in.", request.RequestAsString());
}

std::string ResponseEventType(const http::HttpResponse& response) {
    return NameThatBeginsWith("out.", response.AsString());
}

} // namespace server::requests
