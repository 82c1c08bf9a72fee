// How a request has ended. No failure is ever thrown: it is read here.
#pragma once

#include "library/core/logging/logging.h"

namespace server::http {

NAMED_ENUM(TypeRequestError, std::int32_t, None, WebError, Timeout, ServerError, DataError, Unknown)
NAMED_ENUM(SubtypeRequestError, std::int32_t, None, HttpError, NetworkError, BadResponseCode, ManualTimeout,
           NativeTimeout, CacheNotExist, CacheError, GlobalTimeout, ProgressTimeout, DataReceiveError, BadRequest = 400,
           BadAuthorization = 401, NotFound = 404, InternalServerError = 500, ServerBadGateway = 502, Unknown = 32767)
// Native is the engine's own limit, Manual ours for the whole attempt, Progress that for a time without new bytes.
NAMED_ENUM(TypeTimeout, std::int32_t, None, Native, Manual, Progress)
NAMED_ENUM(TypeRequestCancel, std::int32_t, None, User)

struct HttpResponseInfo final : core::logging::ILogNode {
    TypeRequestError typeError = TypeRequestError::None;
    SubtypeRequestError subtypeError = SubtypeRequestError::None;
    TypeRequestCancel typeCancel = TypeRequestCancel::None;
    TypeTimeout typeTimeout = TypeTimeout::None;
    bool isCache = false;
    // The HTTP status, or the "rc" of a backend answer that could be read; -1 after a time-out.
    int responseCode = 0;
    std::string errorMessage;
    // The time-outs that were in force, in seconds.
    float progressTimeout = 0, manualTimeout = 0, nativeTimeout = 0;
    std::string url;
    // The address to which redirections have led.
    std::string platformPath;
    std::string typeRequest;
    std::string filePath;
    // In seconds since the program began.
    float timeSendRequest = 0, timeReceiveResponse = 0;
    float timeSendNativeRequest = 0, timeReceiveNativeResponse = 0, timeCompleteNativeResponse = 0;
    std::uint64_t receivedBytes = 0;

    // A request that was stopped is no error, and no success either.
    bool IsError() const { return typeError != TypeRequestError::None; }
    bool IsCanceled() const { return typeCancel != TypeRequestCancel::None; }
    // Whether something has kept the answer from arriving; time-outs are included.
    bool IsWebError() const {
        return typeError == TypeRequestError::WebError || IsTimeoutError() || typeError == TypeRequestError::Unknown;
    }
    bool IsTimeoutError() const { return typeError == TypeRequestError::Timeout; }
    bool IsServerError() const { return typeError == TypeRequestError::ServerError; }

    void SetError(TypeRequestError type, SubtypeRequestError subtype, std::string message);

    void GetLog(core::logging::TypeLog level, std::string& text) const override;
    std::string ToString() const;
};

// The raw outcome of an attempt as the transport sees it, which `GetError` classifies.
struct RequestErrorData {
    std::string ErrorMessage;
    int ResponseCode = 0;
    bool IsHttpError = false, IsNetworkError = false, IsDataReceiveError = false, IsBadResponseCode = false;
    TypeTimeout TimeoutType = TypeTimeout::None;

    struct Error {
        TypeRequestError type = TypeRequestError::None;
        SubtypeRequestError subtype = SubtypeRequestError::None;
        std::string message;
    };
    Error GetError() const;
};

} // namespace server::http
