/*
 * Leads the player's consent from a check to a stored status and its report to the server.
 * CheckStatus asks the platform's form first; when that does not apply, ResolveState decides from
 * the storage whether to read the server's status, show the popup or finish. Answers are written
 * to the storage before ResolveState runs again, because it reads them from there, and
 * EndCheckStatus closes the check. The report goes on after that in sync_status_, the task that
 * also carries a deletion; is_deleting_ tells the two apart.
 */
#include "library/consent/state_machine.h"

#include <fmt/format.h>

#include "library/core/tasks/invoke_safe.h"

namespace consent {

using core::logging::TypeLog;

// Below this protocol version a player can only accept.
constexpr int min_version_to_refuse = 100;

PersonalDataConsent::PersonalDataConsent(ModuleParameters parameters, LocalStorage storage,
                                         std::unique_ptr<popup::GdprViewPresenter> presenter,
                                         std::shared_ptr<tracking::IAppTrackingTransparency> tracking,
                                         std::shared_ptr<core::logging::ILogging> logger)
    : parameters_(std::move(parameters)),
      logger_(std::move(logger)),
      storage_(std::move(storage)),
      presenter_(std::move(presenter)),
      get_status_(std::make_shared<GdprTask>(
          [this](RequestsProvider::Callback callback) { return requests_.CreateRequestGetStatus(std::move(callback)); },
          logger_)),
      sync_status_(std::make_shared<GdprTask>(
          [this](RequestsProvider::Callback callback) {
              return requests_.CreateRequestSetStatus(GetStatusForRequest(), std::move(callback));
          },
          logger_)),
      platform_(
          parameters_.form, parameters_.preferences, parameters_.GetUmpConsentSettings(),
          [this] { iab_sender_.Send(); }, logger_),
      iab_sender_(platform_.GetIABTCFStrings(), parameters_.firebase, logger_),
      pipeline_(WrapperConsentRequests(*this, std::move(tracking)), logger_) {
    using Self = PersonalDataConsent;
    subscriptions_ += get_status_->OnEventComplete.Subscribe(this, &Self::OnGetStatus);
    subscriptions_ += sync_status_->OnEventSuccess.Subscribe(this, &Self::OnSyncStatus);
    subscriptions_ += presenter_->StatusChoosePressed.Subscribe(this, &Self::OnStatusChoosePressed);
    subscriptions_ += presenter_->PopupUnavailable.Subscribe(this, &Self::OnPopupUnavailable);
    subscriptions_ += platform_.RequestConsentEndEvent.Subscribe(this, &Self::OnCmpRequest);

    const UserConsentStatus stored = storage_.Status();
    // Version 2 reports an answer that is stored but not yet delivered, without waiting for a
    // check. status_ is set directly, so StatusUpdated is not raised. Version 3 is left to
    // ResolveState, which reads the server's status first.
    if (parameters_.config.protocol_version == 2 && !IsSynchronizedWithServer() &&
        stored != UserConsentStatus::Undefined) {
        status_ = stored;
        RestartSyncTask();
    }
}

bool PersonalDataConsent::IsConsentRequired() const {
    const auto mocked = parameters_.mock_provider ? parameters_.mock_provider->IsConsentRequired() : std::nullopt;
    return mocked ? *mocked : storage_.IsConsentRequired();
}

std::shared_ptr<core::tasks::IDataSourceReadonly<bool>> PersonalDataConsent::GetAdvertiserTrackingEnabled() const {
    return std::make_shared<core::tasks::DataSourceMock<bool>>(true, true);
}

// --- the check ---

core::tasks::ITaskSourceState& PersonalDataConsent::CheckStatus() {
    // A check that runs or has succeeded is not begun again; the caller gets its state. Start
    // comes before RequestConsent, so an answer that arrives within that call finds the check in
    // progress.
    if (!check_->IsSuccess() && !check_->IsProcess()) {
        check_->Start();
        platform_.RequestConsent();
    }
    return *check_;
}

void PersonalDataConsent::OnCmpRequest(const platform::CmpResponse& response) {
    At(TypeLog::Info, "CheckStatus").Log("CMP Response: " + response.ToString());
    // The check goes on whatever becomes of this: the start of the game waits for it.
    core::tasks::InvokeSafe([this] { iab_sender_.Send(); });
    if (!response.was_applicable) {
        // Without a stored answer, "not required" can only be left from a run in which the form applied or failed.
        if (storage_.Status() == UserConsentStatus::Undefined && !storage_.IsConsentRequired())
            storage_.SetIsConsentRequired(true);
        return ResolveState();
    }
    if (storage_.IsConsentRequired()) storage_.SetIsConsentRequired(false);
    EndCheckStatus(response.consent_status);
}

// Runs again after each new piece of knowledge. Take version 2 without a mock and with nothing
// stored: the first pass starts the read. If the server sends neither status nor country,
// ApplyVersion stores "not required", and the second pass stores Approved, ends the check and
// starts the report.
void PersonalDataConsent::ResolveState() {
    if (!IsKnownVersion("ResolveState")) return;
    // Must come before a report is started: with is_deleting_ still set, OnSyncStatus would take
    // the report's success for a deletion and empty the storage.
    StopDelete();
    const UserConsentStatus stored = storage_.Status();
    const bool is_unanswered = stored == UserConsentStatus::Undefined;
    if ((is_unanswered || parameters_.config.protocol_version == 3) && !get_status_->IsCompleted())
        return get_status_->Start();

    const bool asks_again = stored == UserConsentStatus::Declined && parameters_.config.is_show_popup_on_decline;
    if ((is_unanswered || asks_again) && IsConsentRequired()) return ShowPopup();
    if (is_unanswered) {
        storage_.SetStatus(UserConsentStatus::Approved);
        SetIsSynchronized(false);
        At(TypeLog::Info).Log("Consent required is false, status set to approve by default");
    }

    // The check ends before the report is delivered, since that request repeats without a time-out
    // and would hold up whoever waits for the check. This also sets status_, which RestartSyncTask
    // logs.
    EndCheckStatus(storage_.Status());
    if (IsSynchronizedWithServer())
        At(TypeLog::Info).LogFormat("Status({0}) is sync.", status_);
    else
        RestartSyncTask();
}

void PersonalDataConsent::OnGetStatus() {
    At(TypeLog::Debug, "GetStatus").Log("Complete");
    // Going on could store a status again or, through ResolveState, cancel the deletion.
    if (is_deleting_) return;
    const auto response = get_status_->GetData();
    if (!response) return ResolveState();
    At(TypeLog::Debug, "GetStatus").Log(response->ToString());
    if (IsKnownVersion("GetStatus")) ApplyVersion(*response);
}

void PersonalDataConsent::ApplyVersion(const GdprResponse& response) {
    texts_from_server_ = response.view_data;
    if (IsConsentRequired() != response.is_eu_country) storage_.SetIsConsentRequired(response.is_eu_country);

    // The status is the server's unchecked number, so only these two values are stored, and they
    // replace a different answer in the storage. Any other number is not stored.
    if (response.status == UserConsentStatus::Approved || response.status == UserConsentStatus::Declined) {
        if (storage_.Status() != response.status) storage_.SetStatus(response.status);
        SetIsSynchronized(true);
    } else if (response.is_eu_country && storage_.Status() == UserConsentStatus::Undefined) {
        SetIsSynchronized(false);
        return ShowPopup();
    }
    ResolveState();
}

void PersonalDataConsent::EndCheckStatus(UserConsentStatus status) {
    // Takes the new status and compares the old one with it: Undefined to Approved raises
    // StatusUpdated, Approved to Approved does not. The event comes after TaskSuccess, so its
    // listeners find the check ended.
    const bool has_changed = std::exchange(status_, status) != status;
    check_->TaskSuccess();
    if (has_changed) TellUpdate(StatusUpdated);
}

bool PersonalDataConsent::IsKnownVersion(const char* tag) const {
    const int version = parameters_.config.protocol_version;
    if (version == 2 || version == 3) return true;
    At(TypeLog::Exception, tag).LogFormat("Not exist apply response for version({0})", version);
    return false;
}

// --- the popup ---

void PersonalDataConsent::ShowPopup() {
    // The server's texts win over those of the module's parameters, and those over the built-in
    // ones.
    presenter_->Show(texts_from_server_.value_or(parameters_.view_data.value_or(popup::LocalizedViewData::Default())));
}

void PersonalDataConsent::OnStatusChoosePressed(bool is_accepted) {
    At(TypeLog::Info, "OnStatusChoosePressed").Log(std::string(is_accepted ? "Approve" : "Decline"));
    is_accepted ? Approve() : Decline();
}

// Nothing is stored, so the next start asks again.
void PersonalDataConsent::OnPopupUnavailable() {
    At(TypeLog::Error, "ShowPopup").Log("There is no consent popup to show");
    EndCheckStatus(UserConsentStatus::Undefined);
}

void PersonalDataConsent::TakeAnswer(UserConsentStatus answer) {
    if (!CanChangeStatus()) return;
    storage_.SetStatus(answer);
    SetIsSynchronized(false);
    ResolveState();
}

bool PersonalDataConsent::CanRefuse() const {
    if (parameters_.config.protocol_version >= min_version_to_refuse) return true;
    At(TypeLog::Error, "Decline")
        .LogFormat("Don't on version < {0}. SetProtocolVersion in builder", min_version_to_refuse);
    return false;
}

void PersonalDataConsent::Decline() {
    if (CanRefuse()) TakeAnswer(UserConsentStatus::Declined);
}

void PersonalDataConsent::Ignore() {
    if (!CanRefuse() || !CanChangeStatus()) return;
    storage_.SetStatus(UserConsentStatus::Undefined);
    throw engine::StateError("ignoring the question of consent is not implemented");
}

// --- the report ---

void PersonalDataConsent::RestartSyncTask() {
    At(TypeLog::Info).LogFormat("Sync process is started for status({0})", status_);
    SetIsSynchronized(false);
    // Stopping drops the former request, so its late answer can't pass for the new one's. Start
    // then makes a new request, which calls GetStatusForRequest at that moment.
    sync_status_->Stop();
    sync_status_->Dispose();
    sync_status_->Start();
}

void PersonalDataConsent::OnSyncStatus() {
    At(TypeLog::Debug, "SyncStatus").Log("Complete");
    if (!std::exchange(is_deleting_, false)) return SetIsSynchronized(true);

    const bool has_differed = std::exchange(status_, UserConsentStatus::Undefined) != storage_.Status();
    storage_.Delete();
    if (has_differed) TellUpdate(StatusUpdated);
    DeleteEvent.RaiseToEach(true);
    SynchronizeStatusUpdated.RaiseToEach();
}

void PersonalDataConsent::Delete() {
    // Stands before the conditions below, so the platform is told to delete its consent even while
    // a check runs or when can_delete is off.
    platform_.DeleteConsent();
    if (check_->IsProcess()) return;
    const auto warning = At(TypeLog::Warning, "DeleteStatus");
    if (!parameters_.config.can_delete)
        return warning.Log("Called disabled from builder (must be used only in debug versions)");
    warning.Log("Called (must be used only in debug versions)");
    // Set before the task starts, so OnSyncStatus knows what its success means. DeleteEvent then
    // brings true, or false if ResolveState cuts in first.
    is_deleting_ = true;
    RestartSyncTask();
}

void PersonalDataConsent::StopDelete() {
    if (!std::exchange(is_deleting_, false)) return;
    sync_status_->Stop();
    DeleteEvent.RaiseToEach(false);
}

void PersonalDataConsent::SetIsSynchronized(bool is_synchronized) {
    // A repeated value is neither stored nor told, so RestartSyncTask after TakeAnswer does not
    // raise the event twice.
    if (IsSynchronizedWithServer() == is_synchronized) return;
    storage_.SetIsSyncWithServer(is_synchronized);
    TellUpdate(SynchronizeStatusUpdated);
}

void PersonalDataConsent::TellUpdate(const engine::Event<>& event) const {
    // ToString is only called when there is a debug line to write it to.
    if (const auto line = At(TypeLog::Debug, "Updated")) line.Log(ToString());
    event.RaiseToEach();
}

std::string PersonalDataConsent::ToString() const {
    using engine::ToText;
    return fmt::format(
        "Status={}, IsSynchronizedWithServer={}, IsConsentRequired={}, CheckStatusState={}, "
        "GetStatusState={}, SyncStatusState={}",
        ToText(status_), IsSynchronizedWithServer(), IsConsentRequired(), ToText(check_->State()),
        ToText(get_status_->State()), ToText(sync_status_->State()));
}

} // namespace consent
