/*
 * Gathers the description of a request in `draft_` through setters that can be chained, then turns
 * it into parameters and an unsent request. The factory, the source of time-outs and the creation
 * callback belong to the builder and serve every request it makes, while the draft is used up by
 * each one.
 */
#include "library/server/http/sending/request_builder.h"

#include "library/server/http/messages/urls.h"

namespace server::http {

HttpRequestBuilder::HttpRequestBuilder(EngineHttpRequestFactory factory,
                                       HttpRequestParameters::TimeoutSource dynamic_timeouts,
                                       std::function<void(IHttpRequest&)> on_create)
    : factory_(std::move(factory)), dynamic_timeouts_(std::move(dynamic_timeouts)), on_create_(std::move(on_create)) {}

HttpRequestBuilder& HttpRequestBuilder::SetType(std::string type) {
    draft_.type = std::move(type);
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::SetTimeout(RequestTimeoutInfo timeout) {
    draft_.timeout = timeout;
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::SetCachePolicy(CachePolicy policy) {
    draft_.cache = std::move(policy);
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::SetAdditionalParameter(std::string name, std::optional<std::string> value) {
    // The value is unwrapped only after `CheckParameter` has accepted it; otherwise the parameter
    // is left out and the chain goes on.
    if (CheckParameter(name, value, "SetAdditionalParameter"))
        draft_.additional.Set(std::move(name), std::move(*value));
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::SetAdditionalParameters(const Fields& parameters) {
    for (const auto& [name, value] : parameters) SetAdditionalParameter(name, value);
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::SetContent(ContentType type) {
    // The content type travels as text among the additional parameters, as the file path does, and
    // not in a field of its own.
    return SetAdditionalParameter(transport_keys::content_type, engine::ToText(type));
}

HttpRequestBuilder& HttpRequestBuilder::SetFilePath(std::string path) {
    return SetAdditionalParameter(transport_keys::file_path, std::move(path));
}

HttpRequestBuilder& HttpRequestBuilder::SetMethod(std::string method) {
    draft_.data.SetMethod(std::move(method));
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::SetUrl(std::string url) {
    draft_.data.SetUrl(std::move(url));
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::SetProtocol(std::string protocol) {
    // The protocol becomes the type only while none is set. `SetType` wins whether it comes before
    // or after, but a second `SetProtocol` leaves the type taken from the first.
    if (!draft_.type) draft_.type = protocol;
    draft_.data.SetProtocol(std::move(protocol));
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::AddRequestParameter(std::string name, std::optional<std::string> value) {
    draft_.data.AddRequestParameter(std::move(name), std::move(value));
    return *this;
}

HttpRequestBuilder& HttpRequestBuilder::AddRequestHeader(std::string name, std::optional<std::string> value) {
    draft_.data.AddRequestHeader(std::move(name), std::move(value));
    return *this;
}

HttpRequestParameters HttpRequestBuilder::CreateParameters() {
    // Moving the draft out leaves a fresh one behind, so nothing of this request leaks into the
    // next.
    Draft draft = std::exchange(draft_, {});
    HttpRequestParameters parameters{.Data = draft.data.Build(),
                                     .Cache = std::move(draft.cache),
                                     .AdditionalData = std::move(draft.additional),
                                     .timeout_source = dynamic_timeouts_};
    // Read from the finished data, because the address is known only after `Build`. A type set to
    // an empty string counts as set and is not replaced.
    parameters.Type = draft.type ? std::move(*draft.type) : GetProtocolIfExist(parameters.Data.Url);
    // Without a shared source, the time-out of this draft is captured by value and stays the same
    // for the life of the parameters.
    if (!dynamic_timeouts_) parameters.timeout_source = [fixed = draft.timeout](const auto&) { return fixed; };
    return parameters;
}

std::shared_ptr<IHttpRequest> HttpRequestBuilder::Build() {
    const auto request = factory_.Create(CreateParameters());
    // Runs while the request is still unsent and before the caller has it, so the callback can
    // subscribe ahead of any event.
    core::tasks::InvokeSafe(on_create_, *request);
    return request;
}

} // namespace server::http
