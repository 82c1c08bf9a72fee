// The response to a request: how it has ended, its headers and its body.
#pragma once

#include <any>

#include "library/core/serialize/converters.h"
#include "library/server/http/messages/outcome.h"
#include "library/server/http/messages/request_data.h"

namespace server::http {

// The body of an answer. Copies share the bytes.
class ResponseData {
public:
    ResponseData() = default;
    explicit ResponseData(std::string bytes, std::any object = {});
    // The file is read when somebody first asks for its content.
    static ResponseData OfFile(std::filesystem::path path);

    // The bytes as they came, whether they are text or not.
    const std::string& AsBytes() const;
    // Without a byte-order mark.
    std::string_view AsString() const;

    // What was made of the bytes: a texture, a bundle, the model of a backend answer.
    const std::any& Object() const;
    ResponseData WithObject(std::any object) const;

    // The object when it is a T, else the JSON read as one; each key leads one level deeper. None when nothing stands
    // there, and, with a log line, when that is no T.
    template <class T>
    std::optional<T> GetAs(std::span<const std::string> nested_keys = {}) const;

private:
    struct Bytes {
        std::string read;
        std::filesystem::path unread;
    };
    engine::Value Nested(std::span<const std::string> keys) const;
    static void LogCannotConvert(const std::type_info& wanted);

    std::shared_ptr<Bytes> bytes_;
    std::shared_ptr<const std::any> object_;
};

struct ResponseHttpData final : core::logging::ILogNode {
    ResponseHttpData() = default;
    ResponseHttpData(ResponseData body, Fields headers, std::string request_type)
        : Body(std::move(body)), Headers(std::move(headers)), request_type(std::move(request_type)) {}

    ResponseData Body;
    Fields Headers;
    std::string request_type;

    // Without the values of secrets, and without the body of a download.
    void GetLog(core::logging::TypeLog level, std::string& text) const override;
    std::string ToString() const;
};

struct HttpResponse {
    HttpResponseInfo Info;
    ResponseHttpData Data;

    bool IsError() const { return Info.IsError(); }
    bool IsCanceled() const { return Info.IsCanceled(); }
    bool IsWebError() const { return Info.IsWebError(); }
    bool IsTimeoutError() const { return Info.IsTimeoutError(); }
    bool IsServerError() const { return Info.IsServerError(); }
    TypeRequestError GetTypeError() const { return Info.typeError; }
    const std::string& MessageError() const { return Info.errorMessage; }
    int ResponseCode() const { return Info.responseCode; }

    std::string_view AsString() const { return Data.Body.AsString(); }
    // None for an error. Who wants to read a refusal asks `Data.Body`.
    template <class T>
    std::optional<T> GetAs(std::span<const std::string> nested_keys = {}) const {
        return IsError() ? std::nullopt : Data.Body.GetAs<T>(nested_keys);
    }
    std::optional<engine::Dictionary> AsDictionary() const { return GetAs<engine::Dictionary>(); }
};

// Makes the response of what an attempt has brought. Tests put their own answers in here.
using ResponseFactory = std::function<HttpResponse(HttpResponseInfo info, ResponseHttpData data)>;

// The JSON of a server, with every whole number 64 bits wide. None when it is broken or cut off.
std::optional<engine::Value> ReadAnswer(std::string_view text);

template <class T>
std::optional<T> ResponseData::GetAs(std::span<const std::string> nested_keys) const {
    if (const T* ready = std::any_cast<T>(&Object()); ready && nested_keys.empty()) return *ready;
    try {
        return core::serialize::detail::ConvertValue<T>(Nested(nested_keys));
    } catch (const std::exception&) {
        LogCannotConvert(typeid(T));
        return std::nullopt;
    }
}

} // namespace server::http
