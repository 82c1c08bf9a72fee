// The consent module at work. Its check asks the consent-management platform; where that does not apply it asks the
// backend, shows the popup if need be, keeps the answer, and reports it until the backend has it.
#pragma once

#include "library/consent/local_storage.h"
#include "library/consent/pipeline.h"
#include "library/consent/platform/user_messaging_platform.h"
#include "library/consent/popup/presenter.h"
#include "library/consent/requests.h"

namespace consent {

// Keeps one consent status for its callers and steers the popup, the stored answer and the server
// tasks around it. CheckStatus gives callers a task, and GetCheckStatus reads the state of check_.
// Status answers from status_, while storage_ keeps what has to outlast the run: the answer and
// whether the server has it. Reports take their value from storage_, not from status_, unless a
// deletion is under way. The order of the data members matters, since some are built from earlier
// ones.
class PersonalDataConsent final : public IPersonalDataConsent {
public:
    // Reports an answer that an earlier run has left unsent.
    PersonalDataConsent(ModuleParameters parameters, LocalStorage storage,
                        std::unique_ptr<popup::GdprViewPresenter> presenter,
                        std::shared_ptr<tracking::IAppTrackingTransparency> tracking,
                        std::shared_ptr<core::logging::ILogging> logger);

    IConsentRequestsPipeline& ConsentPipeline() override { return pipeline_; }
    platform::IConsentManagementPlatform& ConsentManagementPlatform() override { return platform_; }
    popup::IPersonalDataConsentViewInfo& GetViewInfo() override { return *presenter_; }

    core::tasks::ITaskSourceState& CheckStatus() override;
    TaskState GetCheckStatus() const override { return check_->State(); }
    bool IsConsentRequired() const override;
    UserConsentStatus Status() const override { return status_; }
    bool IsSynchronizedWithServer() const override { return storage_.IsSyncWithServer(); }

    void Approve() override { TakeAnswer(UserConsentStatus::Approved); }
    void Decline() override;
    void Ignore() override;
    void Delete() override;
    std::shared_ptr<core::tasks::IDataSourceReadonly<bool>> GetAdvertiserTrackingEnabled() const override;

    std::string ToString() const;

private:
    // --- the check ---
    void OnCmpRequest(const platform::CmpResponse& response);
    void ResolveState();
    void OnGetStatus();
    void ApplyVersion(const GdprResponse& response);
    void EndCheckStatus(UserConsentStatus status);
    bool IsKnownVersion(const char* tag) const;

    // --- the popup ---
    void ShowPopup();
    void OnStatusChoosePressed(bool is_accepted);
    void OnPopupUnavailable();
    // Both must hold: a check whose popup is not up yet gives false, and so does a popup without a
    // running check.
    bool CanChangeStatus() const { return check_->IsProcess() && presenter_->IsShowed(); }
    bool CanRefuse() const;
    void TakeAnswer(UserConsentStatus answer);

    // --- the report ---
    int GetStatusForRequest() const { return is_deleting_ ? RequestsProvider::delete_answer : int(storage_.Status()); }
    void RestartSyncTask();
    void OnSyncStatus();
    void StopDelete();
    void SetIsSynchronized(bool is_synchronized);

    void TellUpdate(const engine::Event<>& event) const;
    // The facade gets a plain pointer to the logger and the module as its sender, so use it on the
    // spot and don't keep it beyond the module's life.
    core::logging::LoggerFacade At(core::logging::TypeLog level, const char* tag = "") const {
        return {logger_.get(), level, this, tag};
    }

    const ModuleParameters parameters_;
    const std::shared_ptr<core::logging::ILogging> logger_;
    LocalStorage storage_;
    // Must not be null, as GetViewInfo and CanChangeStatus dereference it. The pointer is const,
    // so a reference from GetViewInfo stays good as long as the module lives.
    const std::unique_ptr<popup::GdprViewPresenter> presenter_;
    // Built from parameters_, which therefore has to stay declared above it.
    const RequestsProvider requests_{parameters_};
    const std::shared_ptr<core::tasks::TaskSource> check_ = std::make_shared<core::tasks::TaskSource>();
    const std::shared_ptr<GdprTask> get_status_, sync_status_;
    platform::UserMessagingPlatform platform_;
    platform::IabStringsSender iab_sender_;
    ConsentRequestsPipeline pipeline_;
    // Declared after the presenter, the tasks and the platform, so it is destroyed before them.
    engine::Subscriptions subscriptions_;

    UserConsentStatus status_ = UserConsentStatus::Undefined;
    std::optional<popup::LocalizedViewData> texts_from_server_;
    // While true, GetStatusForRequest sends delete_answer in place of the stored status.
    bool is_deleting_ = false;
};

} // namespace consent
