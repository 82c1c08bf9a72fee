/*
 * Runs one backend request around an inner HTTP request. `OnSend` first waits for a session if the
 * protocol needs one, then `ContinueSend` creates the inner request once and sends it. After an
 * attempt the inner request asks `Handle`, which keeps the decision callback until a new session,
 * a delay or the caller's condition leads to `Repeat`. The end of the inner request comes back
 * through `TakeInnerEnd`.
 */
#include "library/server/requests/behaviour_request.h"

#include "library/core/logging/outputs.h"
#include "library/server/http/messages/secrets.h"
#include "library/server/http/sending/later.h"
#include "library/server/requests/request_info.h"

namespace server::requests {

using core::logging::ILogging;
using core::logging::LogBuilder;
using http::HttpResponse;

RlvRequestModel::RlvRequestModel(const RlvProtocol& protocol, std::function<std::string()> sid,
                                 std::shared_ptr<ILogging> logger)
    : model_(protocol.RequestModel), sign_in_(protocol.sign_in), sid_(std::move(sid)), logger_(std::move(logger)) {}

void RlvRequestModel::ApplyTo(http::RequestHttpDataBuilder& builder) {
    if (sign_in_ == SignIn::Required) {
        std::string sid = sid_.Get();
        // Logged in masked form, and before the move in the next statement gives the text away.
        LogBuilder(IsTrace(logger_.get(), this)).AddNode("Add sid", http::MaskedValue(sid)).Build();
        builder.AddRequestHeader("sid", std::move(sid));
    }
    model_->ApplyTo(builder);
}

// The name is read from the member `parameters_`, since the argument has been moved from by then.
// `parameters_` must therefore stay declared before `name_`, and `name_` before `logger_`.
RlvBehaviourRequest::RlvBehaviourRequest(RlvRequestParameters parameters, RlvRequestProvider& provider)
    : parameters_(std::move(parameters)),
      provider_(provider),
      name_(parameters_.Protocol.RequestModel->Type()),
      logger_(provider.logger_ ? std::make_shared<core::logging::LoggerProxy>(name_, provider.logger_) : nullptr),
      code_repeats_("ServerResponseCode", ForAnswers().RepeatWhileServerResponseCode),
      delays_(ForAnswers().Delays()) {}

// --- sending ---

void RlvBehaviourRequest::OnSend() {
    if (!parameters_.Protocol.IsAuthorizeRequired()) return ContinueSend();
    waits_for_sign_in_ = http::MakeWaiter([this] { ContinueSend(); });
    if (!provider_.authorization_.AddWait(name_, waits_for_sign_in_)) return ContinueSend();
    Log("WaitAuthorizeBeforeSend");
}

void RlvBehaviourRequest::ContinueSend() {
    const ThisSend send(*this);
    waits_for_sign_in_ = nullptr;
    // A later send uses the same inner request again.
    if (!inner_) CreateInnerRequest();
    // Listeners run while the inner request is created and may end this send; then nothing must go
    // out.
    if (send.IsOver()) return;
    // Subscribed before the send, so that even an end within `Send` is noticed.
    inner_ended_ = inner_->OnComplete.Subscribe([this](IHttpRequest& inner) { TakeInnerEnd(*inner.Response()); });
    inner_->Send();
}

// Can run only once for each request, because it moves the behaviour parameters out of
// `parameters_`.
void RlvBehaviourRequest::CreateInnerRequest() {
    // Captures the authorization handler and not `this`, since the model belongs to the inner
    // request, which may live longer.
    const auto sid = [&authorization = provider_.authorization_] { return authorization.GetSid(); };
    http::RequestParameters inner{std::move(parameters_.RequestBehaviourParameters), parameters_.Cache,
                                  std::make_shared<RlvRequestModel>(parameters_.Protocol, sid, logger_)};
    // Listeners of `OnCreateRequest` may hold the inner request for longer than this one lives.
    inner.BehaviourParameters.SetRepeatCondition(
        [this, alive = weak_from_this()](const HttpResponse& response, Decision decide) {
            // `alive` is tested first, because `IsSending` would touch a destroyed object. The
            // answer false lets the inner request end instead of waiting for a decision that never
            // comes.
            if (alive.expired() || !IsSending()) return decide(false);
            Handle(response, std::move(decide));
        });
    inner_ = provider_.http_.CreateRequest(std::move(inner));
    provider_.requests_.Adopt(inner_);
    provider_.OnCreateRequest.RaiseToEach(*this, *inner_);
}

// --- after an attempt that the HTTP layer does not repeat by itself ---

void RlvBehaviourRequest::Handle(const HttpResponse& response, Decision decide) {
    const ThisSend send(*this);
    const auto answer =
        std::make_shared<const HttpResponse>(parameters_.Protocol.CreateResponse(response, logger_.get()));
    // The local pointer keeps the answer alive for the rest of this method, even if a handler
    // stops the request and `answer_` is cleared.
    answer_ = answer;
    decide_ = std::move(decide);
    LogBuilder(IsTrace(logger_.get(), this, "HandleResponse"))
        .AddNode("IsCanceled", answer->IsCanceled())
        .AddNode("TypeError", answer->GetTypeError())
        .AddNode("IsRcAuthError", IsRcAuthError(*answer))
        .AddNode("IsExistResponseHandlers", !ForAnswers().ResponseHandlers.IsEmpty())
        .Build();
    ForAnswers().ResponseHandlers.Handle(*answer);
    // A handler may have stopped the request, and then there is no decision left to make.
    if (send.IsOver()) return;

    // Comes before the check of the codes, so a refused session doesn't use up one of the counted
    // repeats.
    if (IsRcAuthError(*answer) && parameters_.Protocol.IsAuthorizeRequired()) return RepeatUnderNewSession();
    if (answer->IsServerError() && code_repeats_.IsRepeat() &&
        ForAnswers().CheckServerResponseCode(answer->ResponseCode()))
        return RepeatAfterDelay();
    Log("SetBehaviourAction Check repeat condition");
    condition_.Ask(ForAnswers(), *answer, [this](bool repeats) { Repeat(repeats); });
}

void RlvBehaviourRequest::RepeatUnderNewSession() {
    waits_for_sign_in_ = http::MakeWaiter([this] { Repeat(true); });
    // A newer session may be there already. If that is refused as well, the request waits then.
    if (!provider_.authorization_.WaitAuth(name_, GetSid(*inner_), waits_for_sign_in_)) return Repeat(true);
    Log("WaitAuthorizeAfterResponseForRepeat");
}

// Waits before the repeat, with `decide_` still open. Each call counts as one repeat and moves the
// delays one step on.
void RlvBehaviourRequest::RepeatAfterDelay() {
    Log("Repeat by server error(" + std::to_string(answer_->ResponseCode()) + ")");
    code_repeats_.IncrementAttempt();
    const http::SubtypeRequestError subtype = answer_->Info.subtypeError;
    const bool is_out_of_order =
        subtype == http::SubtypeRequestError::InternalServerError || subtype == http::SubtypeRequestError::NotFound;
    // After a time without a repeat the delays begin anew, even for a server that is out of order.
    const bool begins_anew = last_delay_ > 0 && http::Now() - last_delay_start_ > 2 * last_delay_;
    if (begins_anew) delays_.Reset();
    last_delay_start_ = http::Now();
    last_delay_ = float(delays_.Current());
    delays_.MoveNext();
    // The lower bound of the wait. A delay of 4 becomes 60 for a server that is out of order and
    // stays 4 otherwise; a delay of 0.5 becomes 1.
    const float shortest = is_out_of_order && !begins_anew ? 60 : 1;
    delay_ = http::CallAfter(std::max(last_delay_, shortest), [this] { Repeat(true); });
}

void RlvBehaviourRequest::Repeat(bool repeats) {
    LogBuilder(IsDebug(logger_.get(), this, "HandleResponse")).AddNode("Repeat", repeats).Build();
    waits_for_sign_in_ = nullptr;
    // Forgotten before a repeat, so that the next attempt's response counts. Without a repeat it
    // stays and becomes the final answer in `TakeInnerEnd`.
    if (repeats) answer_ = nullptr;
    // The member is emptied before the call, because the decision may lead straight to another
    // attempt, whose `Handle` stores a new one.
    std::exchange(decide_, nullptr)(repeats);
}

// --- ends ---

// When time runs out during a wait, the answer that has caused the wait is the last word.
void RlvBehaviourRequest::TakeInnerEnd(const HttpResponse& response) {
    Complete(answer_
                 ? answer_
                 : std::make_shared<const HttpResponse>(parameters_.Protocol.CreateResponse(response, logger_.get())));
}

void RlvBehaviourRequest::OnStopSend() {
    // Otherwise `TakeInnerEnd` would report the earlier answer instead of the cancellation.
    answer_ = nullptr;
    // The inner request's own end then completes this one. Without one under way, as during the
    // first wait for a sign-in, a cancelled response is made up here.
    if (inner_ && inner_->IsSending()) return inner_->StopSend();
    HttpResponse stopped;
    stopped.Info.typeCancel = http::TypeRequestCancel::User;
    stopped.Info.typeRequest = name_;
    TakeInnerEnd(stopped);
}

// Drops whatever could still call back into this send: the subscription, the waiter, the open
// condition and the delay. The inner request stays for another send.
void RlvBehaviourRequest::Cease() {
    inner_ended_ = {};
    answer_ = nullptr;
    decide_ = nullptr;
    waits_for_sign_in_ = nullptr;
    condition_.Close();
    delay_ = {};
}

void RlvBehaviourRequest::Log(std::string_view message) const {
    IsDebug(logger_.get(), this, "HandleResponse").Log(message);
}

} // namespace server::requests
