/*
 * Carries out one request as a chain of attempts. `StartSend` waits for the connection if need be,
 * `ContinueSend` sends an attempt and `Handle` sorts its response: an error with repeats left goes
 * through `PauseAfterError` back to `StartSend`, a cancelled one ends the request, and the others
 * go to `AskRepeatCondition`, which ends or repeats. The wait, the pause, the question and the
 * global time-out are held in members, so that `Cease` can drop them together.
 */
#include "library/server/http/behaviour/behaviour_request.h"

#include "library/server/http/connectivity/connection_handler.h"
#include "library/server/http/sending/later.h"
#include "library/server/http/sending/request_builder.h"
#include "library/server/http/sending/timeouts.h"

namespace server::http {

using core::logging::LogBuilder;

// In seconds. The connection's return ends a pause early, but never before this has passed.
constexpr float shortest_pause = 1;

BehaviourHttpRequest::Repeats::Repeats(const RequestBehaviourParameters& options)
    : web_error("WebError", options.RepeatWhileWebError),
      timeout("Timeout", options.RepeatWhileTimeout),
      server_error("ServerError", options.RepeatWhileServerError),
      any_error("AnyError", options.RepeatWhileAnyError),
      response_code("ServerResponseCode", options.RepeatWhileServerResponseCode) {}

// Once `timeout` or `web_error` is set, it decides alone about its errors: a time-out with no
// repeats left gives null, even if `any_error` would allow more. `server_error` differs, for when
// it is used up the error passes on to `response_code` or `any_error`.
RepeatControl* BehaviourHttpRequest::Repeats::For(const HttpResponse& response,
                                                  const RequestBehaviourParameters& options) {
    const auto decided_by = [](RepeatControl& control) { return control.IsRepeat() ? &control : nullptr; };
    if (!response.IsError()) return nullptr;
    if (response.IsTimeoutError() && timeout.IsSet()) return decided_by(timeout);
    if (response.IsWebError() && web_error.IsSet()) return decided_by(web_error);
    if (response.IsServerError() && server_error.IsRepeat()) return &server_error;
    if (response.IsServerError() && response_code.IsSet())
        return options.CheckServerResponseCode(response.ResponseCode()) ? decided_by(response_code) : nullptr;
    return decided_by(any_error);
}

// The first attempt is made here already, because `RequestData` and `Progress` read from it even
// before sending. `CreateAttempt` uses `parameters_` and `surroundings_`, which must stay declared
// before `attempt_`. `surroundings` is kept by reference and has to outlive the request.
BehaviourHttpRequest::BehaviourHttpRequest(RequestParameters parameters, const RequestSurroundings& surroundings)
    : parameters_(std::move(parameters)),
      surroundings_(surroundings),
      logger_(surroundings.logger_of(*parameters_.RequestModel)),
      attempt_(CreateAttempt()),
      repeats_(Options()),
      delays_(Options().Delays()) {}

// --- sending ---

void BehaviourHttpRequest::OnSend() {
    sent_at_ = Now();
    // Each send begins with fresh counts and delays, taken from the options as they are now.
    repeats_ = Repeats(Options());
    delays_.Reset();
    // Spans the whole send, with its waits, pauses and attempts. Zero or less sets no such limit.
    if (Options().GlobalTimeoutInSeconds > 0)
        global_timeout_ = CallAfter(float(Options().GlobalTimeoutInSeconds), [this] {
            IsTrace(logger_.get(), this).Log("GlobalTimeout");
            HttpResponseInfo info;
            info.SetError(TypeRequestError::Timeout, SubtypeRequestError::GlobalTimeout, "GlobalTimeout");
            EndEarly(std::move(info));
        });
    StartSend();
}

void BehaviourHttpRequest::StartSend() {
    ConnectionHandler& connection = surroundings_.connection;
    // A request that repeats without end waits for the network, instead of failing again and again.
    const bool needs_network =
        Options().WaitRestoreNetworkConnect || repeats_.web_error.IsUnlimited() || repeats_.any_error.IsUnlimited();
    LogBuilder(IsTrace(logger_.get(), this, "SendRequest"))
        .AddNode("NeedWaitRestoreServerConnect", Options().WaitRestoreServerConnect)
        .AddNode("NeedWaitRestoreNetworkConnect", needs_network)
        .AddNode("IsNetworkConnect", connection.IsNetwork())
        .AddNode("IsServerConnect", connection.IsServer())
        .Build();

    waits_for_connection_ = MakeWaiter([this] { ContinueSend(); });
    // The network is tried only if no wait for the server was set up. With neither, the attempt
    // goes out at once.
    if (Options().WaitRestoreServerConnect && connection.AddWaitServer(waits_for_connection_))
        LogAction({TypeBehaviourActions::Wait, "WaitRestoreServerConnect"});
    else if (needs_network && connection.AddWaitNetwork(waits_for_connection_))
        LogAction({TypeBehaviourActions::Wait, "WaitRestoreNetworkConnect"});
    else
        ContinueSend();
}

void BehaviourHttpRequest::ContinueSend() {
    const ThisSend send(*this);
    waits_for_connection_ = nullptr;
    // With an unchanged model the same attempt is sent again, without `on_create`. A changed one,
    // such as a download that moved on to another mirror, needs a new attempt to carry the new
    // data.
    const bool is_first = !std::exchange(was_attempt_sent_, true);
    if (is_first || parameters_.RequestModel->IsChanged()) {
        if (!is_first) attempt_ = CreateAttempt();
        IsDebug(logger_.get(), this).Log(is_first ? "FirstCreateRequest" : "RepeatCreateRequest");
        core::tasks::InvokeSafe(surroundings_.on_create, *this, *attempt_);
        // The listener may have ended this send, and then nothing more may go out.
        if (send.IsOver()) return;
    }
    attempt_ended_ = attempt_->OnComplete.Subscribe([this](IHttpRequest& attempt) { Handle(attempt.Response()); });
    attempt_->Send();
}

std::shared_ptr<IHttpRequest> BehaviourHttpRequest::CreateAttempt() const {
    HttpRequestBuilder builder({}, [&timeouts = surroundings_.timeouts](const HttpRequestParameters& request) {
        return timeouts.GetRequestTimeoutControl(request.Type, request.Data.Url).GetTimeoutInfo();
    });
    parameters_.RequestModel->ApplyTo(builder.GetMethods());
    builder.SetType(parameters_.RequestModel->Type()).SetCachePolicy(parameters_.Cache);
    // A download has its address from its model's `ApplyTo`, so the server's is set only for other
    // requests.
    if (const auto& content = parameters_.ContentModel)
        builder.SetContent(content->ContentType)
            .SetFilePath(content->FileSavePath)
            .SetAdditionalParameters(content->AdditionalParameters);
    else
        builder.SetUrl(surroundings_.server_url);
    const auto attempt = surroundings_.transport.Create(builder.CreateParameters());
    surroundings_.requests.Adopt(attempt);
    return attempt;
}

// --- after an attempt ---

void BehaviourHttpRequest::Handle(std::shared_ptr<const HttpResponse> response) {
    const ThisSend send(*this);
    LogBuilder(IsTrace(logger_.get(), this, "HandleResponse"))
        .AddNode("IsCanceled", response->IsCanceled())
        .AddNode("TypeError", response->GetTypeError())
        .AddNode("IsExistResponseHandlers", !Options().ResponseHandlers.IsEmpty())
        .AddNode("IsRepeatWhileTimeout", repeats_.timeout.IsRepeat())
        .AddNode("IsRepeatWhileWebError", repeats_.web_error.IsRepeat())
        .AddNode("IsRepeatWhileServerError", repeats_.server_error.IsRepeat())
        .AddNode("IsRepeatWhileAnyError", repeats_.any_error.IsRepeat())
        .AddNode("IsRepeatWhileServerResponseCode", repeats_.response_code.IsRepeat())
        .Build();
    // Handlers run before the choice about a repeat, so what they change, such as a download's
    // mirror, already holds for the next attempt. They may also end this send, hence the check
    // after them.
    parameters_.BehaviourParameters.ResponseHandlers.Handle(*response);
    if (send.IsOver()) return;
    if (response->IsCanceled()) return Complete(std::move(response));

    surroundings_.timeouts.GetRequestTimeoutControl(RequestData()->Type, RequestData()->Data.Url)
        .SetTimeout(response->Info);
    RepeatControl* const control = repeats_.For(*response, Options());
    // Reached by a success as well as by an error without repeats left; the condition can ask for
    // another attempt after either.
    if (!control) return AskRepeatCondition(std::move(response));
    control->IncrementAttempt();
    // No waiter is set up until this time has passed, so a connection that keeps coming and going
    // can't cause a rush of attempts.
    pause_ = CallAfter(shortest_pause, [this, kind = control->Type(), is_web_error = response->IsWebError()] {
        PauseAfterError(kind, is_web_error);
    });
}

// Waits for the rest of the pause between two attempts, or until the connection that was missing returns.
void BehaviourHttpRequest::PauseAfterError(const char* kind, bool is_web_error) {
    // One second has passed already: a delay of 5 leaves 4, while a delay of 1 leaves 0 and
    // repeats at once.
    const float rest = float(delays_.Current()) - shortest_pause;
    delays_.MoveNext();
    LogAction({.Type = TypeBehaviourActions::Repeat, .Description = kind, .Delay = rest});
    if (rest <= 0) return Repeat();

    ConnectionHandler& connection = surroundings_.connection;
    // The waiter and the pause below compete. Whichever comes first calls `Repeat`, which clears
    // the pause and has `StartSend` replace the waiter.
    waits_for_connection_ = MakeWaiter([this] { Repeat(); });
    if (is_web_error) connection.AddWaitInternet(waits_for_connection_);
    // A download does not come from the client's server.
    if (parameters_.ContentModel || !connection.AddWaitServer(waits_for_connection_))
        connection.AddWaitNetwork(waits_for_connection_);
    pause_ = CallAfter(rest, [this] { Repeat(); });
}

// The time taken to answer counts towards the pause: after 0.3 seconds 0.7 remain, after 0.95 the
// repeat comes at once. Such a repeat puts the delays back to their start, but not the counts in
// `repeats_`.
void BehaviourHttpRequest::AskRepeatCondition(std::shared_ptr<const HttpResponse> response) {
    LogAction({TypeBehaviourActions::Repeat, "RepeatWhileCondition", "Check condition"});
    condition_.Ask(Options(), *response, [this, response, asked_at = Now()](bool repeats) {
        LogAction({TypeBehaviourActions::Repeat, "RepeatWhileCondition", repeats ? "Repeat" : "Complete"});
        if (!repeats) return Complete(response);
        delays_.Reset();
        const float rest = shortest_pause - (Now() - asked_at);
        if (rest < 0.1f) return Repeat();
        pause_ = CallAfter(rest, [this] { Repeat(); });
    });
}

void BehaviourHttpRequest::Repeat() {
    pause_ = {};
    StartSend();
}

// --- ends ---

void BehaviourHttpRequest::OnStopSend() {
    IsTrace(logger_.get(), this).Log("UserStopRequest");
    HttpResponseInfo info;
    info.typeCancel = TypeRequestCancel::User;
    EndEarly(std::move(info));
}

// `self` keeps the request alive should its owners let go of it during these calls. `Cease` comes
// before `StopSend`, so that the end of the attempt doesn't reach `Handle` and complete the
// request a second time.
void BehaviourHttpRequest::EndEarly(HttpResponseInfo info) {
    const auto self = shared_from_this();
    Cease();
    attempt_->StopSend();
    info.timeSendRequest = sent_at_;
    info.typeRequest = RequestData()->Type;
    info.url = RequestData()->Data.Url;
    Complete(std::make_shared<const HttpResponse>(std::move(info)));
}

// A new member that can call back later has to be cleared here too, or it could start an attempt
// after the end.
void BehaviourHttpRequest::Cease() {
    attempt_ended_ = {};
    pause_ = {};
    global_timeout_ = {};
    waits_for_connection_ = nullptr;
    condition_.Close();
}

void BehaviourHttpRequest::LogAction(const BehaviourActionsArgs& action) const {
    const char* const tag = action.Type == TypeBehaviourActions::Wait ? "SendRequest" : "HandleResponse";
    LogBuilder line(IsDebug(logger_.get(), this, tag));
    line.AddNode("SetBehaviourAction").AddNode(action.Description);
    if (action.Delay)
        line.AddNode("Delay", *action.Delay);
    else
        line.AddNode(action.Description2);
    line.Build();
}

} // namespace server::http
