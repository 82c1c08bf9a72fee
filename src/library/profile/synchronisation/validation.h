// Finds out whether the server's profile is still the one that this device knows, and if not, which of the two wins.
// Every write carries the token of its device, and the server tells the last one. While that is another device's, the
// documents are compared. So they are once in every run, as this device may have forgotten what it wrote.
#pragma once

#include "library/core/tasks/handlers.h"
#include "library/profile/collisions/resolve_profile_controller.h"
#include "library/profile/documents/profile.h"
#include "library/profile/operations/profile_diff_data.h"
#include "library/profile/requests/answers.h"
#include "library/profile/storage/save_keys.h"
#include "library/profile/synchronisation/module_parameters.h"
#include "library/profile/synchronisation/unsent_profiles.h"

namespace profile {

struct ResolveArgs {
    // `nullopt` when there is no collision.
    std::optional<ResolveResult> resolve_result;
    ProfileLoadTaskArgs server_profile;
    ValidationProblemType validation_problem = ValidationProblemType::None;
    DocumentOwners owners;
};

class ValidationProfileData {
public:
    ValidationProfileData(const ModuleParameters& parameters, ProfileStorage& storage, const ProfileObject& profiles,
                          const ProfileDiffData& queues);

    engine::Event<> Comparing;
    // Asks the server until its answers make sense; changes neither document. While a validation runs, its task is
    // returned.
    engine::Task<ResolveArgs> StartValidation(ValidationState kind);
    // False while one runs, and after the resolver has found a version problem.
    bool IsValid() const { return is_valid_; }

    engine::Task<ProfileLoadTaskArgs> GetServerProfile();
    // Notes whose device has written this document of the server's, and that it belongs to the player who is signed in.
    void Confirm(const ProfileLoadTaskArgs& server_profile);
    // Notes the same player for a document in which nothing has changed. He may have got his account since.
    void ConfirmUser();
    // Notes that this device was the last to write to the server.
    void ConfirmOwnWrite();
    // To be called before another player's document takes the place of the local one. If the server lacks changes of
    // it, they stay on this device until their player comes back.
    void KeepUnsent(const DocumentOwners& owners);
    // Whether the player who is signed in has left any here.
    bool HasUnsent() const { return unsent_.Find(server_.GetGlobalUserId()).has_value(); }
    // Whether this token of the last writer is the one that was noted last, or stands for this device.
    bool CheckDataToken(const std::optional<std::string>& server_token) const;
    // Whether the local document belongs to a player with an account.
    bool HasAccount() const { return !storage_.Load(save_keys::user_has_account).empty(); }

private:
    // Of the local document and of the one that the server has for this player, with the token of its last writer.
    DocumentOwners GetOwners(std::string server_user, const std::string& writer) const;
    // The document that the server has for this player as the device knows it, and the same after the write whose
    // answer is missing. Of a player who is new to it, the device knows nothing: an empty document.
    std::vector<Dictionary> GetKnownCopies(const std::string& server_user) const;
    // What the player has left on this device meets the server's document first. The better of the two then meets the
    // local one.
    IResolveCollisionProfileDataControl::Answer Resolve(ValidationProblemType problem, Dictionary server_profile,
                                                        DocumentOwners owners);
    engine::Task<ResolveArgs> ValidationOnUserInfo();
    engine::Task<ResolveArgs> ValidationOnFirstLoad();
    ValidationProblemType GetValidationProblem(const UserInfo& user) const;
    engine::RealSeconds PauseAfter(const std::string& error);
    ResolveArgs EndResolve(ResolveArgs args);

    IProfileServer& server_;
    core::logging::ILogging* logger_;
    ProfileStorage& storage_;
    const ProfileObject& profiles_;
    const ProfileDiffData& queues_;
    ResolveProfileController resolver_;
    UnsentProfiles unsent_{storage_};
    core::tasks::DelayIterator delay_;
    std::optional<engine::Task<ResolveArgs>> task_;
    bool is_valid_ = false;
    // Whether the documents were compared in this run.
    bool is_compared_ = false;
    // What the server has called the player in its last answer.
    std::string last_id_;
};

} // namespace profile
