// The request that callers of a web client get. It makes attempts, and decides after each whether to pause and repeat,
// to wait for the connection, or to end.
#pragma once

#include "library/server/http/behaviour/request_manager.h"
#include "library/server/http/connectivity/waiting_list.h"

namespace server::http {

NAMED_ENUM(TypeBehaviourActions, std::int32_t, Repeat, Wait)

// A decision to wait or about a repeat, for the log.
struct BehaviourActionsArgs {
    TypeBehaviourActions Type;
    std::string_view Description, Description2;
    std::optional<float> Delay;
};

class BehaviourHttpRequest final : public IHttpRequest {
public:
    BehaviourHttpRequest(RequestParameters parameters, const RequestSurroundings& surroundings);

    const HttpRequestParameters* RequestData() const override { return attempt_->RequestData(); }
    float Progress() const override { return attempt_->Progress(); }

private:
    struct Repeats {
        explicit Repeats(const RequestBehaviourParameters& options);
        // The one that allows another attempt after this error, if any does.
        RepeatControl* For(const HttpResponse& response, const RequestBehaviourParameters& options);

        RepeatControl web_error, timeout, server_error, any_error, response_code;
    };

    void OnSend() override;
    void OnStopSend() override;
    void OnCompleteSend(const HttpResponse& response) override { Options().CallCompleteHandler(response); }
    void Cease() override;

    void StartSend();
    void ContinueSend();
    std::shared_ptr<IHttpRequest> CreateAttempt() const;

    void Handle(std::shared_ptr<const HttpResponse> response);
    void PauseAfterError(const char* kind, bool is_web_error);
    void AskRepeatCondition(std::shared_ptr<const HttpResponse> response);
    void Repeat();
    void EndEarly(HttpResponseInfo info);

    const RequestBehaviourParameters& Options() const { return parameters_.BehaviourParameters; }
    void LogAction(const BehaviourActionsArgs& action) const;

    RequestParameters parameters_;
    const RequestSurroundings& surroundings_;
    std::shared_ptr<core::logging::ILogging> logger_;

    std::shared_ptr<IHttpRequest> attempt_;
    bool was_attempt_sent_ = false;
    engine::Subscription attempt_ended_;

    Repeats repeats_;
    core::tasks::DelayIterator delays_;
    float sent_at_ = 0;
    engine::Routine pause_, global_timeout_;
    Waiter waits_for_connection_;
    OpenQuestion condition_;
};

} // namespace server::http
