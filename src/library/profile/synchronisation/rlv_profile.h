// The module of the profile, as the game gets it. It keeps the profile on the device and the one on the server in step.
// Changes are taken in every state; the state alone decides what goes to the server:
//
//     WaitLoadData -> WaitMigration -> WaitValidation <-> WaitForNewSendData <-> WaitResponse
//
// A validation comes before every write. It also follows a sign-in, `CheckServer` and an answer that shows a lost
// sign-in or another writer. What can't be understood leads to `DataError`.
#pragma once

#include "library/core/runtime/timers.h"
#include "library/profile/requests/profile_request.h"
#include "library/profile/synchronisation/answer_handler.h"
#include "library/profile/synchronisation/migration.h"
#include "library/server/http/behaviour/parameters.h"

namespace profile {

class RlvProfile final : public IDataProfile, public IProfileSync, public IMigration {
public:
    // Reads the files and begins the first load.
    explicit RlvProfile(ModuleParameters parameters);

    void AddOperations(const Operations& operations) override;
    bool AddOperations(const Dictionary& diff) override;
    engine::Task<> WhenOnDisk() override { return storage_.WhenOnDisk(); }
    bool IsOnDisk() const override { return storage_.IsOnDisk(); }
    bool IsRefusedByDisk() const override { return storage_.IsRefused(); }
    bool IsOnServer(std::string_view key) const override;
    bool HasAccount() const override { return validation_.HasAccount(); }

    IProfile& GetLocalProfile() override { return profiles_.local; }
    IProfile& GetRemoteProfile() override { return profiles_.remote; }
    std::shared_ptr<core::tasks::ITaskSourceState> ClearProfile() override;
    std::vector<Dictionary> GetOtherCopies() override;
    void CheckServer() override;
    void SendSoon() override;

    IProfileSync& SyncInfo() override { return *this; }
    IMigration& Migration() override { return *this; }

    ProfileState GetState() const override { return state_; }
    ValidationState GetValidationState() const override { return validation_state_; }
    void SetMigrationUid(std::string uid) override;

private:
    void SetState(ProfileState state, std::string_view note);
    // Logs the exception that is being handled, and ends the synchronisation: to be called inside a catch block.
    void Fail(std::string_view note, const std::string& message);

    void Init();
    engine::Task<> WaitLoadData();
    engine::Task<> MigrationProcess();
    engine::Task<> LoadFromServer();
    void OnSkipKeysExpiredTimeEvent(const Keys& keys);

    bool RemoveProfile();
    void Take(const char* sender, const Operations& applied, const Operations& skipped);
    void TrySendData();
    void SyncRun();
    void PauseAfterBreak();
    void TryOnRequestCompleted(const ServerAnswer& answer);

    void OnAuthorizeComplete();
    engine::Task<> StartValidation(ValidationState type);
    engine::Task<> Validation(ValidationState type);
    void EndValidation(ProfileState next);
    bool ResolveValidation(const ResolveArgs& args);
    void ResetProfile(const Dictionary& document, const DocumentOwners& owners);
    void QueueLocalProfile(const std::vector<std::string>& dropped_keys);

    ModuleParameters parameters_;
    core::logging::ILogging* logger_ = parameters_.logger.get();
    ProfileStorage storage_{parameters_.files};
    ProfileObject profiles_{storage_, logger_, parameters_.application_version};
    ProfileDiffData queues_{storage_, logger_};
    ValidationProfileData validation_{parameters_, storage_, profiles_, queues_};
    AnswerHandler answers_{profiles_, queues_, validation_, logger_};
    ProfileMigration migration_{parameters_, storage_};
    ProfileRequest request_{*parameters_.server, storage_, logger_};
    const engine::TimeSpan usual_pause_;
    core::runtime::TimerOnFrameLogic timer_wait_between_request_;
    // Those after writes that have broken off, one after another.
    core::tasks::DelayIterator pauses_ = server::http::RequestBehaviourParameters().Delays();

    ProfileState state_ = ProfileState::NotInit;
    ValidationState validation_state_ = ValidationState::None;
    // The id of the player who signed in last.
    std::string player_;
    // Set when the load or validation that is running may rely on answers of the server that are no longer true.
    bool is_another_validation_due_ = false;
    Dictionary replaced_document_;
    engine::Subscriptions subscriptions_;
};

} // namespace profile
