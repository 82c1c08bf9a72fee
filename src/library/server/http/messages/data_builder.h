// Collects the parts of a request and encodes its parameters as the method and the content type want them.
#pragma once

#include "library/server/http/messages/request_data.h"

namespace server::http {

class RequestHttpDataBuilder {
public:
    // "POST" unless it is set.
    RequestHttpDataBuilder& SetMethod(std::string method);
    RequestHttpDataBuilder& SetPostMethod() { return SetMethod("POST"); }
    RequestHttpDataBuilder& SetUrl(std::string url);
    // The path that is added to the address.
    RequestHttpDataBuilder& SetProtocol(std::string protocol);
    // A later value replaces that of the same name. None is left out; an empty name also logs an error.
    RequestHttpDataBuilder& AddRequestParameter(std::string name, std::optional<std::string> value);
    RequestHttpDataBuilder& AddRequestHeader(std::string name, std::optional<std::string> value);

    // Parameters become a form. In a POST of JSON they become an object, and a single one is the body itself.
    // Afterwards the builder is as new.
    HttpRequestData Build();

private:
    std::string UrlWithProtocol() const;
    HttpBodyData EncodeBody();

    std::string url_, method_ = "POST", protocol_;
    Fields headers_, parameters_;
};

// Whether a field can be stored; one without a name is logged under the sender's.
bool CheckParameter(std::string_view name, const std::optional<std::string>& value, const char* sender);

} // namespace server::http
