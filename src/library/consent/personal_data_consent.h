// Whether the player consents to the use of his personal data. Once in every run the pipeline asks three sources, until
// one of them has the answer: the platform's question about tracking, the consent-management platform's form, and the
// backend together with the library's own popup.
//
//     co_await core::tasks::WaitTask(*consent.ConsentPipeline().StartRequest());
//     const bool has_accepted = consent.ConsentPipeline().GetUserStatus(TypeRequest::Gdpr) == TypeUserStatus::Approved;
#pragma once

#include "library/consent/platform/consent_platform.h"
#include "library/consent/popup/view.h"
#include "library/core/tasks/task_source.h"

namespace consent {

using core::tasks::TaskState;

// The steps of the pipeline, in their order.
NAMED_ENUM(TypeRequest, std::int32_t, IosTracking, Cmp, Gdpr)
// NoSupport: the step does not apply to this player.
NAMED_ENUM(TypeUserStatus, std::int32_t, Undefined, Approved, Declined, NoSupport)
NAMED_ENUM(TypeRequestStatus, std::int32_t, None, NoSupport, Wait, Completed)

// The pipeline keeps no answer of its own, and has no time-out.
class IConsentRequestsPipeline {
public:
    virtual ~IConsentRequestsPipeline() = default;

    // Begins, unless it runs or has succeeded. It may have ended when the call returns.
    virtual std::shared_ptr<core::tasks::ITaskSourceState> StartRequest() = 0;
    // `Dispose` before the first start.
    virtual TaskState RequestState() const = 0;
    engine::Event<> IsCompletedRequest;

    virtual TypeUserStatus GetUserStatus(TypeRequest step) const = 0;
    virtual TypeRequestStatus GetRequestStatus(TypeRequest step) const = 0;
};

class IPersonalDataConsent {
public:
    virtual ~IPersonalDataConsent() = default;

    virtual IConsentRequestsPipeline& ConsentPipeline() = 0;
    virtual platform::IConsentManagementPlatform& ConsentManagementPlatform() = 0;
    virtual popup::IPersonalDataConsentViewInfo& GetViewInfo() = 0;

    // --- the check, which is the last two steps of the pipeline. It runs once and never fails ---
    virtual core::tasks::ITaskSourceState& CheckStatus() = 0;
    virtual TaskState GetCheckStatus() const = 0;
    // Whether the library's own popup has to ask. It does not where the platform's form applies, whatever the player
    // has said there.
    virtual bool IsConsentRequired() const = 0;
    // Undefined until the check has ended.
    virtual UserConsentStatus Status() const = 0;
    engine::Event<> StatusUpdated;
    virtual bool IsSynchronizedWithServer() const = 0;
    engine::Event<> SynchronizeStatusUpdated;

    // --- the player's answer; it counts while the check runs and the popup is shown ---
    virtual void Approve() = 0;
    // `Decline` and `Ignore` only log an error below protocol version 100.
    virtual void Decline() = 0;
    virtual void Ignore() = 0;

    // For testers. The form forgets its answer; with `can_delete` the backend and the device forget theirs.
    virtual void Delete() = 0;
    // Raised with true when the answer is deleted, and with false when a check has cancelled the deletion.
    engine::Event<bool> DeleteEvent;

    // An operation that has already succeeded, with true.
    virtual std::shared_ptr<core::tasks::IDataSourceReadonly<bool>> GetAdvertiserTrackingEnabled() const = 0;
};

} // namespace consent
