#include "library/server/http/messages/data_builder.h"

#include "engine/base/text.h"
#include "library/core/serialize/json.h"
#include "library/server/http/messages/urls.h"

namespace server::http {

using core::logging::StaticLogger;

bool CheckParameter(std::string_view name, const std::optional<std::string>& value, const char* sender) {
    if (name.empty()) StaticLogger::LogError(sender, {}, "Key is null or empty");
    return !name.empty() && value;
}

RequestHttpDataBuilder& RequestHttpDataBuilder::SetMethod(std::string method) {
    method_ = std::move(method);
    return *this;
}

RequestHttpDataBuilder& RequestHttpDataBuilder::SetUrl(std::string url) {
    url_ = std::move(url);
    return *this;
}

RequestHttpDataBuilder& RequestHttpDataBuilder::SetProtocol(std::string protocol) {
    protocol_ = std::move(protocol);
    return *this;
}

RequestHttpDataBuilder& RequestHttpDataBuilder::AddRequestParameter(std::string name,
                                                                    std::optional<std::string> value) {
    if (CheckParameter(name, value, "AddRequestParameter")) parameters_.Set(std::move(name), std::move(*value));
    return *this;
}

RequestHttpDataBuilder& RequestHttpDataBuilder::AddRequestHeader(std::string name, std::optional<std::string> value) {
    if (CheckParameter(name, value, "AddRequestHeader")) headers_.Set(std::move(name), std::move(*value));
    return *this;
}

HttpRequestData RequestHttpDataBuilder::Build() {
    HttpRequestData data;
    data.Url = UrlWithProtocol();
    data.Body = EncodeBody();
    data.Method = std::move(method_);
    data.Headers = std::move(headers_);
    *this = {};
    return data;
}

std::string RequestHttpDataBuilder::UrlWithProtocol() const {
    if (url_.empty())
        StaticLogger::Log(core::logging::TypeLog::Exception, "AddProtocol", {},
                          "Request(" + protocol_ + ") url is null or empty");
    std::string url = url_.empty() ? "http://<EMPTY>" : url_;
    if (protocol_.empty()) return url;
    std::string_view path = protocol_;
    while (path.starts_with('/')) path.remove_prefix(1);
    while (path.ends_with('/')) path.remove_suffix(1);
    return url.append(url.ends_with('/') ? "" : "/").append(path);
}

static std::string JsonBody(const Fields& parameters) {
    if (parameters.size() == 1) return parameters.begin()->second;
    engine::Dictionary object;
    for (const auto& [name, value] : parameters) object.Append(name, value);
    return core::serialize::JsonConverter::ToJson(engine::Value(std::move(object)));
}

HttpBodyData RequestHttpDataBuilder::EncodeBody() {
    if (parameters_.empty() || (method_ != "GET" && method_ != "POST")) return {};
    if (method_ == "POST") {
        const std::string* named = headers_.FindIgnoringCase("content-type");
        const std::string content_type = named && !named->empty() ? *named : form_content;
        if (!named || named->empty()) headers_.Set("content-type", content_type);

        const std::string lowered = engine::Lowered(content_type);
        if (lowered.find(json_content) != lowered.npos) return {HttpBodyData::Kind::Text, JsonBody(parameters_)};
        if (lowered.find(form_content) == lowered.npos)
            StaticLogger::LogError("GetHttpData", {},
                                   "for content-type(" + content_type + "). Set default for(" + form_content + ")");
    }
    return {HttpBodyData::Kind::Bytes, FormEncoded(parameters_)};
}

} // namespace server::http
