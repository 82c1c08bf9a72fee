/*
 * Finds the player's answer by reading the steps in order and starting a request only for a step
 * that has no result yet. `StartRequest` creates the shared operation and walks the steps; when a
 * step's request succeeds, the walk starts over, so results are read from the sources and not
 * passed along. The walk ends at a declined step, at an approval after the tracking step, at a
 * failed request or when no step is left. Each ending goes through `EndRequestsPipeline`, which
 * completes the operation and then raises the event.
 */
#include "library/consent/pipeline.h"

namespace consent {
namespace {

using core::tasks::Begin;
using core::tasks::ManualOperation;

[[noreturn]] void ThrowOutOfRange(const std::string& name) { throw engine::ArgumentError(name + " is out of range"); }

TypeUserStatus UserStatusOf(UserConsentStatus status) {
    switch (status) {
        case UserConsentStatus::Undefined:
            return TypeUserStatus::Undefined;
        case UserConsentStatus::Approved:
            return TypeUserStatus::Approved;
        case UserConsentStatus::Declined:
            return TypeUserStatus::Declined;
    }
    ThrowOutOfRange("the consent status");
}

TypeUserStatus UserStatusOf(tracking::AppTrackingStatus status) {
    switch (status) {
        using enum tracking::AppTrackingStatus;
        case NOT_DETERMINED:
            return TypeUserStatus::Undefined;
        // Either value ends the pipeline as declined at its first step, so the pipeline does not
        // start the check.
        case RESTRICTED:
        case DENIED:
            return TypeUserStatus::Declined;
        case AUTHORIZED:
            return TypeUserStatus::Approved;
    }
    ThrowOutOfRange("the tracking status");
}

} // namespace

TypeUserStatus WrapperConsentRequests::GetUserStatus(TypeRequest step) const {
    switch (step) {
        case TypeRequest::IosTracking:
            if (!tracking_->IsPlatformSupported()) return TypeUserStatus::NoSupport;
            // Until the request has completed in this session the status is withheld, even if the
            // system knows it, so the pipeline makes the request in each run.
            return tracking_->IsCompletedRunStatusRequestInSession() ? UserStatusOf(tracking_->GetAppTrackingStatus())
                                                                     : TypeUserStatus::Undefined;
        case TypeRequest::Cmp: {
            const auto& form = consent_.ConsentManagementPlatform();
            return form.IsSupport() ? UserStatusOf(form.Status()) : TypeUserStatus::NoSupport;
        }
        case TypeRequest::Gdpr:
            // While the status is Undefined this does not apply, so before the check has ended the
            // step is requested and not skipped.
            if (consent_.Status() != UserConsentStatus::Undefined && !consent_.IsConsentRequired())
                return TypeUserStatus::NoSupport;
            return UserStatusOf(consent_.Status());
    }
    ThrowOutOfRange("request");
}

TypeRequestStatus WrapperConsentRequests::GetRequestStatus(TypeRequest step) const {
    const auto status = [](bool is_running, bool has_completed) {
        return is_running      ? TypeRequestStatus::Wait
               : has_completed ? TypeRequestStatus::Completed
                               : TypeRequestStatus::None;
    };
    switch (step) {
        case TypeRequest::IosTracking:
            if (!tracking_->IsPlatformSupported()) return TypeRequestStatus::NoSupport;
            return status(tracking_->IsProcessStatusRequest(), tracking_->IsCompletedRunStatusRequestInSession());
        // One check serves both steps, so they complete together. If the form ends in an error and
        // stays Undefined, the walk passes on to Gdpr without a second check.
        case TypeRequest::Cmp:
        case TypeRequest::Gdpr:
            return status(core::tasks::IsProcess(consent_.GetCheckStatus()),
                          core::tasks::IsSuccess(consent_.GetCheckStatus()));
    }
    ThrowOutOfRange("request");
}

std::shared_ptr<core::tasks::ITaskSourceState> WrapperConsentRequests::RunRequest(TypeRequest step) {
    // A running operation is shared by its callers; a finished one is replaced below.
    if (const auto known = requests_[step]; known && !known->IsCompleted()) return known;
    const auto request = requests_[step] = std::make_shared<ManualOperation>(Begin::Now);
    if (step == TypeRequest::IosTracking) {
        // Subscribing comes first because the request may complete inside `RunStatusRequest`; the
        // event would then be missed and the step would never end.
        tracking_completed_ = tracking_->StatusRequestCompleted.Subscribe([request] { request->TaskSuccess(); });
        tracking_->RunStatusRequest();
    } else {
        core::tasks::WaitSuccessOrFail(
            consent_.CheckStatus(), [request] { request->TaskSuccess(); }, [request] { request->TaskFail(); });
    }
    return request;
}

std::shared_ptr<core::tasks::ITaskSourceState> ConsentRequestsPipeline::StartRequest() {
    if (!request_ || request_->IsFailed()) {
        // Must be set before the walk, which may reach `EndRequestsPipeline` before it returns,
        // and that completes `request_`.
        request_ = std::make_shared<ManualOperation>(Begin::Now);
        RunRequests();
    }
    return request_;
}

void ConsentRequestsPipeline::RunRequests() {
    for (const TypeRequest step : {TypeRequest::IosTracking, TypeRequest::Cmp, TypeRequest::Gdpr}) {
        const Reading reading{engine::ToText(step), GetUserStatus(step), GetRequestStatus(step)};
        // A completed request without an answer counts as done, or the walk would request the step
        // again and again. `Wait` does not, and `RunRequest` then joins the running request.
        const bool is_done = reading.user_status != TypeUserStatus::Undefined ||
                             reading.request_status == TypeRequestStatus::NoSupport ||
                             reading.request_status == TypeRequestStatus::Completed;
        if (!is_done) return RunRequest(step, reading);
        // Permission to track is not yet consent to the rest.
        const bool is_final = reading.user_status == TypeUserStatus::Declined ||
                              (reading.user_status == TypeUserStatus::Approved && step != TypeRequest::IosTracking);
        // With tracking authorized and the form approved, the first step is logged and passed, and
        // the second ends the pipeline before Gdpr is read.
        if (is_final) return EndRequestsPipeline(reading);
        Info().LogFormat("{0}: status({1}) requestStatus({2})", reading.step, reading.user_status,
                         reading.request_status);
    }
    // No step was final, for instance because all three report NoSupport. This counts as success.
    EndRequestsPipeline({});
}

void ConsentRequestsPipeline::RunRequest(TypeRequest step, const Reading& reading) {
    Info().LogFormat("type({0})_userStatus({1})_requestStatus({2})", reading.step, reading.user_status,
                     reading.request_status);
    const auto request = sources_.RunRequest(step);
    core::tasks::Wait(
        *request, [this] { RunRequests(); },
        [this, reading, &failed = *request] { EndRequestsPipeline(reading, failed.GetReason()); });
}

void ConsentRequestsPipeline::EndRequestsPipeline(const Reading& last, std::optional<engine::Value> reason) {
    core::logging::LogBuilder line(Info());
    line.AddNode("success", !reason).AddNode("type", last.step);
    for (const char* const moment : {"Status before request:", "Status after request:"})
        line.AddNewLine()
            .AddNode(moment)
            .AddNode("userStatus", last.user_status)
            .AddNode("requestStatus", last.request_status);
    line.AddNode("message", reason.value_or(engine::Value())).Build();

    // The copy keeps the operation alive while it completes: after a failure a listener may call
    // `StartRequest`, which replaces `request_`.
    const auto request = request_;
    request->Complete(!reason, reason.value_or(engine::Value()));
    // Raised after a failure as well; `RequestState` tells the two apart.
    IsCompletedRequest.RaiseToEach();
}

} // namespace consent
