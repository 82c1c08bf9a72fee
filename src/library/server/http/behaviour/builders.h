// Says in one sentence how a request behaves:
//
//     manager.CreateRequestBehaviourBuilder(model).RepeatWhileWebError(unlimited).OnRequestComplete(...).Build()->Send();
#pragma once

#include "library/server/http/behaviour/parameters.h"
#include "library/server/http/sending/request.h"

namespace server::http {

// The options are explained at `RequestBehaviourParameters`. A build resets them all.
template <class TBuilder>
class RequestBehaviourParametersBuilder {
public:
    using Handler = std::shared_ptr<core::tasks::IHandler<HttpResponse>>;
    using Callback = std::function<void(const HttpResponse&)>;

    virtual ~RequestBehaviourParametersBuilder() = default;

    TBuilder& SetGlobalTimeoutInSeconds(int seconds) { return Set(Parameters.GlobalTimeoutInSeconds, seconds); }
    TBuilder& RepeatWhileWebError(int repeats) { return Set(Parameters.RepeatWhileWebError, repeats); }
    TBuilder& RepeatWhileTimeout(int repeats) { return Set(Parameters.RepeatWhileTimeout, repeats); }
    TBuilder& RepeatWhileServerError(int repeats) { return Set(Parameters.RepeatWhileServerError, repeats); }
    TBuilder& RepeatWhileAnyError(int repeats) { return Set(Parameters.RepeatWhileAnyError, repeats); }
    TBuilder& WaitRestoreNetworkConnect(bool waits = true) { return Set(Parameters.WaitRestoreNetworkConnect, waits); }
    TBuilder& SetDelayBetweenFailRequest(std::vector<int> seconds) {
        return Set(Parameters.DelayBetweenFailRequest, std::move(seconds));
    }
    TBuilder& SetCachePolicy(CachePolicy policy) { return Set(Cache, std::move(policy)); }

    TBuilder& RepeatWhileCondition(RequestBehaviourParameters::Condition condition) {
        ForAnswers().SetRepeatCondition(std::move(condition));
        return Self();
    }
    TBuilder& RepeatWhileCondition(RequestBehaviourParameters::AsyncCondition condition) {
        ForAnswers().SetRepeatCondition(std::move(condition));
        return Self();
    }
    TBuilder& AddHandler(Handler handler) {
        ForAnswers().ResponseHandlers.AddHandler(std::move(handler));
        return Self();
    }
    TBuilder& AddHandler(Callback callback) { return AddHandler(Wrapped(std::move(callback))); }
    // Replaces an earlier one.
    TBuilder& OnRequestComplete(Handler handler) {
        return Set(ForAnswers().ResponseCompleteHandler, std::move(handler));
    }
    TBuilder& OnRequestComplete(Callback callback) { return OnRequestComplete(Wrapped(std::move(callback))); }

    RequestBehaviourParameters Parameters;
    CachePolicy Cache;

protected:
    // The options that hold the handlers and the repeat condition.
    virtual RequestBehaviourParameters& ForAnswers() { return Parameters; }
    RequestParameters CreateParameters() { return {std::exchange(Parameters, {}), std::exchange(Cache, {})}; }

    TBuilder& Self() { return static_cast<TBuilder&>(*this); }
    template <class Option, class T>
    TBuilder& Set(Option& option, T value) {
        option = std::move(value);
        return Self();
    }

private:
    static Handler Wrapped(Callback callback) {
        return std::make_shared<core::tasks::WrapperHandler<HttpResponse>>(std::move(callback));
    }
};

// For requests to the client's own server.
template <class TBuilder>
class ServerRequestBehaviourParametersBuilder : public RequestBehaviourParametersBuilder<TBuilder> {
public:
    TBuilder& WaitRestoreServerConnect(bool waits = true) {
        return this->Set(this->Parameters.WaitRestoreServerConnect, waits);
    }
};

class ServerRequestManager;

class HttpRequestBehaviourBuilder final : public ServerRequestBehaviourParametersBuilder<HttpRequestBehaviourBuilder> {
public:
    HttpRequestBehaviourBuilder(ServerRequestManager& manager, std::shared_ptr<IHttpRequestModel> model)
        : manager_(manager), model_(std::move(model)) {}
    std::shared_ptr<IHttpRequest> Build();

private:
    ServerRequestManager& manager_;
    std::shared_ptr<IHttpRequestModel> model_;
};

// Goes on to the next address after every error, and repeats often enough for each to have its turn.
class ContentRequestBehaviourBuilder final : public RequestBehaviourParametersBuilder<ContentRequestBehaviourBuilder> {
public:
    ContentRequestBehaviourBuilder(ServerRequestManager& manager, HttpContentModel model)
        : manager_(manager), model_(std::move(model)) {}
    std::shared_ptr<IHttpRequest> Build();

private:
    ServerRequestManager& manager_;
    HttpContentModel model_;
};

} // namespace server::http
