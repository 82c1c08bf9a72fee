#include "library/server/http/messages/outcome.h"

#include "library/server/http/messages/secrets.h"

namespace server::http {

using core::logging::TypeLog;
using engine::ToText;

void HttpResponseInfo::SetError(TypeRequestError type, SubtypeRequestError subtype, std::string message) {
    typeError = type;
    subtypeError = subtype;
    errorMessage = std::move(message);
}

void HttpResponseInfo::GetLog(TypeLog level, std::string& text) const {
    if (level == TypeLog::None) return;
    core::logging::LogBuilder log(text);
    const auto line = [&](std::string_view key, const auto& value) { log.AddNode(key, value).AddNewLine(); };
    log.AddNewLine().AppendConcreteWithBrackets("HttpResponseInfo").AddNewLine();
    line("Url", Masked(url));
    line("PlatformPath", Masked(platformPath));
    line("TypeRequest", typeRequest);
    line("ResponseCode", responseCode);

    const bool is_full = level != TypeLog::Info;
    if (is_full || IsError()) line("TypeError", typeError);
    if (is_full || subtypeError != SubtypeRequestError::None) line("SubtypeError", subtypeError);
    if (is_full || IsCanceled()) line("IsCanceled", IsCanceled());
    if (is_full || !filePath.empty()) line("FilePath", filePath);
    if (!is_full) return;

    line("ProgressTimeout", progressTimeout);
    line("ManualTimeout", manualTimeout);
    line("NativeTimeout", nativeTimeout);
    line("ErrorMessage", errorMessage);
    line("TimeSendRequest", ToText(timeSendRequest) + "s");
    line("TimeReceiveResponse", ToText(timeReceiveResponse) + "s");
    line("TimeSendNativeRequest", ToText(timeSendNativeRequest) + "s");
    line("TimeReceiveNativeResponse", ToText(timeReceiveNativeResponse) + "s");
    line("TimeCompleteNativeResponse", ToText(timeCompleteNativeResponse) + "s");
    line("TimeRequest", ToText((timeCompleteNativeResponse - timeSendNativeRequest) * 1000) + "ms");
}

std::string HttpResponseInfo::ToString() const {
    return core::logging::LogStringFactory::CreateString(TypeLog::All, *this);
}

// The first rule that fits. The engine's flags stand before a time-out, so that its own is a web error.
static std::pair<TypeRequestError, SubtypeRequestError> Classify(const RequestErrorData& data) {
    using Type = TypeRequestError;
    using Subtype = SubtypeRequestError;
    const int code = data.ResponseCode;
    const bool has_name = code == 400 || code == 401 || code == 404 || code == 500 || code == 502;
    if (has_name && data.TimeoutType == TypeTimeout::None) return {Type::ServerError, Subtype(code)};
    if (data.IsNetworkError) return {Type::WebError, Subtype::NetworkError};
    if (data.IsDataReceiveError) return {Type::WebError, Subtype::DataReceiveError};
    if (data.IsBadResponseCode && code != 0) return {Type::ServerError, Subtype::BadResponseCode};
    if (data.IsHttpError) return {Type::ServerError, Subtype::HttpError};
    if (data.IsBadResponseCode) return {Type::ServerError, Subtype::Unknown};
    if (!data.ErrorMessage.empty()) return {Type::Unknown, Subtype::Unknown};
    if (data.TimeoutType == TypeTimeout::Progress) return {Type::Timeout, Subtype::ProgressTimeout};
    if (data.TimeoutType == TypeTimeout::Manual) return {Type::Timeout, Subtype::ManualTimeout};
    if (data.TimeoutType == TypeTimeout::Native) return {Type::Timeout, Subtype::NativeTimeout};
    return {Type::None, Subtype::None};
}

RequestErrorData::Error RequestErrorData::GetError() const {
    const auto [type, subtype] = Classify(*this);
    if (type == TypeRequestError::None || !ErrorMessage.empty()) return {type, subtype, ErrorMessage};
    return {type, subtype, "'" + ToText(type) + "'.'" + ToText(subtype) + "' error rc(" + ToText(ResponseCode) + ")"};
}

} // namespace server::http
