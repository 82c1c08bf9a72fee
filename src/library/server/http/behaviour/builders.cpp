/*
 * Turns the builders' settings into parameters and has the manager make the request. For a
 * download with several addresses, the request and a response handler share one model: the handler
 * moves it on after an error, and the next attempt reads the next address from it.
 */
#include "library/server/http/behaviour/builders.h"

#include "library/server/http/behaviour/request_manager.h"

namespace server::http {
namespace {

// Asks one mirror after the other, and the first again after the last.
class ContentRequestModel final : public IHttpRequestModel {
public:
    explicit ContentRequestModel(HttpContentModel content) : content_(std::move(content)) {}

    std::string Type() const override { return engine::ToText(content_.ContentType); }
    // Stays true after the first change of mirror, so each later attempt is built anew with the
    // current address.
    bool IsChanged() override { return turn_ > 0; }
    void ApplyTo(RequestHttpDataBuilder& builder) override {
        builder.SetMethod(content_.RequestMethod);
        // Without an address the request fails like any other that can't be sent.
        if (!content_.Urls.empty()) builder.SetUrl(content_.Urls[turn_ % content_.Urls.size()]);
        for (const auto& [name, value] : content_.Headers) builder.AddRequestHeader(name, value);
    }
    // `turn_` only grows and is wrapped when read: with three addresses, turn 4 asks the one at
    // index 1.
    void SetNextUrl() { ++turn_; }

private:
    const HttpContentModel content_;
    std::size_t turn_ = 0;
};

} // namespace

std::shared_ptr<IHttpRequest> HttpRequestBehaviourBuilder::Build() {
    RequestParameters parameters = CreateParameters();
    parameters.RequestModel = model_;
    return manager_.CreateRequest(std::move(parameters));
}

std::shared_ptr<IHttpRequest> ContentRequestBehaviourBuilder::Build() {
    const auto mirrors = std::make_shared<ContentRequestModel>(model_);
    if (const int count = int(model_.Urls.size()); count > 1) {
        const int repeats = Parameters.RepeatWhileAnyError.value_or(0);
        // The limit is raised to at least the number of mirrors: with three addresses 0 becomes 3,
        // while 5 stays. A negative limit is left alone.
        if (repeats >= 0) RepeatWhileAnyError(std::max(repeats, count));
        AddHandler([mirrors](const HttpResponse& response) {
            if (response.IsError()) mirrors->SetNextUrl();
        });
    }
    RequestParameters parameters = CreateParameters();
    parameters.RequestModel = mirrors;
    parameters.ContentModel = model_;
    return manager_.CreateRequest(std::move(parameters));
}

} // namespace server::http
