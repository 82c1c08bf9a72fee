// Implements the pipeline of `personal_data_consent.h`: three ways to the player's answer, one after another.
#pragma once

#include "library/consent/personal_data_consent.h"
#include "library/consent/tracking/tracking.h"
#include "library/core/logging/logging.h"
#include "library/core/tasks/operations.h"

namespace consent {

// Reads the state of each step from its source, and starts that source's request.
class WrapperConsentRequests {
public:
    WrapperConsentRequests(IPersonalDataConsent& consent, std::shared_ptr<tracking::IAppTrackingTransparency> tracking)
        : consent_(consent), tracking_(std::move(tracking)) {}

    // Both throw `ArgumentError` for a step or a status that is outside its enumeration.
    TypeUserStatus GetUserStatus(TypeRequest step) const;
    TypeRequestStatus GetRequestStatus(TypeRequest step) const;
    // Starts the step's request, unless it runs already. It may have ended when the call returns.
    std::shared_ptr<core::tasks::ITaskSourceState> RunRequest(TypeRequest step);

private:
    IPersonalDataConsent& consent_;
    const std::shared_ptr<tracking::IAppTrackingTransparency> tracking_;
    std::map<TypeRequest, std::shared_ptr<core::tasks::ManualOperation>> requests_;
    engine::Subscription tracking_completed_;
};

class ConsentRequestsPipeline final : public IConsentRequestsPipeline {
public:
    ConsentRequestsPipeline(WrapperConsentRequests sources, std::shared_ptr<core::logging::ILogging> logger)
        : sources_(std::move(sources)), logger_(std::move(logger)) {}

    std::shared_ptr<core::tasks::ITaskSourceState> StartRequest() override;
    TaskState RequestState() const override { return request_ ? request_->State() : TaskState::Dispose; }
    TypeUserStatus GetUserStatus(TypeRequest step) const override { return sources_.GetUserStatus(step); }
    TypeRequestStatus GetRequestStatus(TypeRequest step) const override { return sources_.GetRequestStatus(step); }

private:
    struct Reading {
        std::string step = "None";
        TypeUserStatus user_status = TypeUserStatus::Undefined;
        TypeRequestStatus request_status = TypeRequestStatus::None;
    };
    // Always from the first step: whatever has ended, the sources say how things stand.
    void RunRequests();
    void RunRequest(TypeRequest step, const Reading& reading);
    // A reason means that the pipeline has failed.
    void EndRequestsPipeline(const Reading& last, std::optional<engine::Value> reason = {});
    core::logging::LoggerFacade Info() const { return core::logging::IsInfo(logger_.get(), this); }

    WrapperConsentRequests sources_;
    const std::shared_ptr<core::logging::ILogging> logger_;
    std::shared_ptr<core::tasks::ManualOperation> request_;
};

} // namespace consent
