// Finds out whether the server's profile is still the one that this device knows, and if not, which of the two wins.
// Every write carries the token of its device, and the server tells the last one. While that is another device's, the
// documents are compared.
#pragma once

#include "library/core/tasks/handlers.h"
#include "library/profile/collisions/resolve_profile_controller.h"
#include "library/profile/documents/profile.h"
#include "library/profile/operations/profile_diff_data.h"
#include "library/profile/requests/answers.h"
#include "library/profile/synchronisation/module_parameters.h"

namespace profile {

struct ResolveArgs {
    // `nullopt` when there is no collision.
    std::optional<ResolveResult> resolve_result;
    ProfileLoadTaskArgs server_profile;
    ValidationProblemType validation_problem = ValidationProblemType::None;
};

class ValidationProfileData {
public:
    ValidationProfileData(const ModuleParameters& parameters, ProfileStorage& storage, const ProfileObject& profiles,
                          const ProfileDiffData& queues);

    // Asks the server until its answers make sense; changes neither document. While a validation runs, its task is
    // returned.
    engine::Task<ResolveArgs> StartValidation(ValidationState kind);
    // False while one runs, and after the resolver has found a version problem.
    bool IsValid() const { return is_valid_; }

    engine::Task<ProfileLoadTaskArgs> GetServerProfile();
    // Notes whose device has written this document of the server's, and that it belongs to the player who is signed in.
    void Confirm(const ProfileLoadTaskArgs& server_profile);
    // Notes that this device was the last to write to the server.
    void ConfirmOwnWrite();
    // Whether this token of the last writer is the one that was noted last, or stands for this device.
    bool CheckDataToken(const std::optional<std::string>& server_token) const;

private:
    void NoteUser();
    DocumentOwners GetOwners(const UserInfo& user) const;
    engine::Task<ResolveArgs> ValidationOnUserInfo();
    engine::Task<ResolveArgs> ValidationOnFirstLoad();
    ValidationProblemType GetValidationProblem(const UserInfo& user) const;
    bool IsOurUnansweredWrite(const ProfileLoadTaskArgs& server_profile) const;
    bool IsAsWeLeftIt(const ProfileLoadTaskArgs& server_profile) const;
    engine::RealSeconds PauseAfter(const std::string& error);
    ResolveArgs EndResolve(ResolveArgs args);

    IProfileServer& server_;
    core::logging::ILogging* logger_;
    ProfileStorage& storage_;
    const RemoteProfile& remote_;
    const ProfileDiffData& queues_;
    ResolveProfileController resolver_;
    core::tasks::DelayIterator delay_;
    std::optional<engine::Task<ResolveArgs>> task_;
    bool is_valid_ = false;
};

} // namespace profile
