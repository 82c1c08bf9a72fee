// What a backend request and its response tell about themselves.
#pragma once

#include "engine/device/device.h"
#include "library/server/http/sending/request.h"
#include "library/server/requests/event_models.h"

namespace server::requests {

// The backend does not know the session; the client is too old for it.
constexpr int ResponseCodeAuthError = 401, ResponseCodeAuthLowVersion = 2;

inline bool ServerResponseCodeIsDefault(const http::HttpResponse& response) { return response.ResponseCode() == 0; }
// Whether the backend has lost the session, which it tells by "rc" or by the HTTP status.
inline bool IsRcAuthError(const http::HttpResponse& response) {
    return response.IsServerError() && response.ResponseCode() == ResponseCodeAuthError;
}
inline bool IsRcAuthLowVersion(const http::HttpResponseInfo& info) {
    return info.IsServerError() && info.responseCode == ResponseCodeAuthLowVersion;
}
inline bool IsRcAuthLowVersion(const http::HttpResponse& response) { return IsRcAuthLowVersion(response.Info); }

// Empty when the request was sent without a session id.
std::string GetSid(const http::IHttpRequest& request);
// The name of the request; without one its event type, or the end of its address.
std::string RequestType(const http::IHttpRequest& request);
// "in.get_user_info", "out.get_user_info"
std::string RequestEventType(const http::IHttpRequest& request);
std::string ResponseEventType(const http::HttpResponse& response);

// --- for those who report on requests ---

NAMED_ENUM(ConnectionType, std::int32_t, Unknown, Server, Internet)

struct AdditionalRequestResultInfo {
    struct NetworkStatus {
        requests::ConnectionType Type = requests::ConnectionType::Unknown;
        int AbsoluteInternetState = 0, RelativeInternetState = 0, Speed = 0;
    };

    requests::ConnectionType ConnectionType = requests::ConnectionType::Unknown;
    http::HttpResponseInfo Info;
    engine::device::Reachability NetworkStateOnBeginRequest{}, NetworkStateOnFinishRequest{};
    std::string ConnectionName, TimeoutType;
};

struct RlvRequestResultInfo {
    RlvTypeRequest TypeRequest = RlvTypeRequest::Unknown;
    AdditionalRequestResultInfo AdditionalInfo;
    int ServerResponseCode = -1;

    const http::HttpResponseInfo& Info() const { return AdditionalInfo.Info; }
};

} // namespace server::requests
