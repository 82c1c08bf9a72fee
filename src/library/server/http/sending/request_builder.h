// Makes single attempts to any address, without repeats:
//
//     HttpRequestBuilder builder({.is_network = &PhysicalNetworkController::IsNetwork});
//     const HttpResponse response = co_await builder.SetMethod("GET").SetUrl(address).Build()->SendAsTask();
#pragma once

#include "library/server/http/messages/data_builder.h"
#include "library/server/http/sending/engine_request.h"

namespace server::http {

class HttpRequestBuilder {
public:
    // A source of time-outs wins over `SetTimeout`.
    explicit HttpRequestBuilder(EngineHttpRequestFactory factory = {},
                                HttpRequestParameters::TimeoutSource dynamic_timeouts = {},
                                std::function<void(IHttpRequest&)> on_create = {});

    // Without a type, the protocol serves as one, or else a part of the address.
    HttpRequestBuilder& SetType(std::string type);
    HttpRequestBuilder& SetTimeout(RequestTimeoutInfo timeout);
    HttpRequestBuilder& SetCachePolicy(CachePolicy policy);
    HttpRequestBuilder& SetAdditionalParameter(std::string name, std::optional<std::string> value);
    HttpRequestBuilder& SetAdditionalParameters(const Fields& parameters);
    HttpRequestBuilder& SetContent(ContentType type);
    HttpRequestBuilder& SetFilePath(std::string path);

    HttpRequestBuilder& SetMethod(std::string method);
    HttpRequestBuilder& SetUrl(std::string url);
    HttpRequestBuilder& SetProtocol(std::string protocol);
    HttpRequestBuilder& AddRequestParameter(std::string name, std::optional<std::string> value);
    HttpRequestBuilder& AddRequestHeader(std::string name, std::optional<std::string> value);
    // For request models to apply themselves to.
    RequestHttpDataBuilder& GetMethods() { return draft_.data; }

    // `CreateParameters` and `Build` reset the builder, which can then describe another request.
    HttpRequestParameters CreateParameters();
    std::shared_ptr<IHttpRequest> Build();

private:
    struct Draft {
        RequestHttpDataBuilder data;
        std::optional<std::string> type;
        RequestTimeoutInfo timeout;
        CachePolicy cache;
        Fields additional;
    };

    EngineHttpRequestFactory factory_;
    HttpRequestParameters::TimeoutSource dynamic_timeouts_;
    std::function<void(IHttpRequest&)> on_create_;
    Draft draft_;
};

} // namespace server::http
