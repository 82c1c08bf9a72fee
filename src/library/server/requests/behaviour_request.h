// The request that callers of the backend client get. It lies around a request of the HTTP layer, and is the condition
// which that one asks after every attempt that it does not repeat by itself.
#pragma once

#include "library/server/requests/request_provider.h"

namespace server::requests {

// Puts the session id before the protocol's own model.
class RlvRequestModel final : public http::IHttpRequestModel {
public:
    RlvRequestModel(const RlvProtocol& protocol, std::function<std::string()> sid,
                    std::shared_ptr<core::logging::ILogging> logger);

    std::string Type() const override { return model_->Type(); }
    void ApplyTo(http::RequestHttpDataBuilder& builder) override;
    bool IsChanged() override { return model_->IsChanged() || sid_.IsDirty(); }

    const std::shared_ptr<core::logging::ILogging>& Logger() const { return logger_; }

private:
    std::shared_ptr<http::IHttpRequestModel> model_;
    SignIn sign_in_;
    core::modules::ParameterCache<std::string> sid_;
    std::shared_ptr<core::logging::ILogging> logger_;
};

class RlvBehaviourRequest final : public http::IHttpRequest {
public:
    RlvBehaviourRequest(RlvRequestParameters parameters, RlvRequestProvider& provider);

    const http::HttpRequestParameters* RequestData() const override { return inner_ ? inner_->RequestData() : nullptr; }
    float Progress() const override { return inner_ ? inner_->Progress() : 0; }

private:
    using Decision = http::RequestBehaviourParameters::Decision;

    void OnSend() override;
    void OnStopSend() override;
    void OnCompleteSend(const http::HttpResponse& response) override { ForAnswers().CallCompleteHandler(response); }
    void Cease() override;

    void ContinueSend();
    void CreateInnerRequest();
    void TakeInnerEnd(const http::HttpResponse& response);

    void Handle(const http::HttpResponse& response, Decision decide);
    void RepeatUnderNewSession();
    void RepeatAfterDelay();
    void Repeat(bool repeats);

    http::RequestBehaviourParameters& ForAnswers() { return parameters_.OverrideRequestBehaviourParameters; }
    void Log(std::string_view message) const;

    RlvRequestParameters parameters_;
    RlvRequestProvider& provider_;
    std::string name_;
    std::shared_ptr<core::logging::ILogging> logger_;
    std::shared_ptr<http::IHttpRequest> inner_;
    engine::Subscription inner_ended_;

    // The answer to the last attempt, while the HTTP layer waits for the decision whether to repeat it.
    std::shared_ptr<const http::HttpResponse> answer_;
    Decision decide_;
    http::Waiter waits_for_sign_in_;
    http::OpenQuestion condition_;

    // The number of repeats and the delays are not reset by another send.
    http::RepeatControl code_repeats_;
    core::tasks::DelayIterator delays_;
    float last_delay_ = 0, last_delay_start_ = 0;
    engine::Routine delay_;
};

} // namespace server::requests
