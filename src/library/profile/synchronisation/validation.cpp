#include "library/profile/synchronisation/validation.h"

#include "library/core/runtime/errors.h"
#include "library/profile/requests/profile_request.h"
#include "library/profile/storage/save_keys.h"
#include "library/server/http/messages/secrets.h"

namespace profile {
namespace {

using server::http::MaskedValue;

bool IsNobody(const std::string& token) { return token.empty() || token == "default"; }

bool IsSameWriter(const std::string& first, const std::string& second) {
    return first == second || (IsNobody(first) && IsNobody(second));
}

// For the log, which may tell that nobody has written yet, but not the token of a device.
std::string Shown(const std::string& token) {
    if (token.empty()) return "NULL";
    return IsNobody(token) ? token : MaskedValue(token);
}

} // namespace

ValidationProfileData::ValidationProfileData(const ModuleParameters& parameters, ProfileStorage& storage,
                                             const ProfileObject& profiles, const ProfileDiffData& queues)
    : server_(*parameters.server),
      logger_(parameters.logger.get()),
      storage_(storage),
      remote_(profiles.remote),
      queues_(queues),
      resolver_(parameters.resolver, profiles.local, profiles.remote) {}

// --- what the device knows ---

void ValidationProfileData::Confirm(const ProfileLoadTaskArgs& server_profile) {
    const ProfileStorage::Change change(storage_);
    NoteUser();
    storage_.Save(save_keys::local_profile_data_token, server_profile.model.profile_game_data_hash.value_or(""));
}

void ValidationProfileData::NoteUser() {
    const ProfileStorage::Change change(storage_);
    storage_.Save(save_keys::user_id, server_.GetGlobalUserId());
    storage_.Save(save_keys::user_has_account, server_.HasAccount() ? "yes" : "");
}

DocumentOwners ValidationProfileData::GetOwners(const UserInfo& user) const {
    const bool has_account = !storage_.Load(save_keys::user_has_account).empty();
    return {.local = has_account ? storage_.Load(save_keys::user_id) : "", .server = user.user_uid};
}

void ValidationProfileData::ConfirmOwnWrite() {
    storage_.Save(save_keys::local_profile_data_token, server_.GetUserDataToken());
}

bool ValidationProfileData::CheckDataToken(const std::optional<std::string>& server_token) const {
    const std::string known = storage_.Load(save_keys::local_profile_data_token), own = server_.GetUserDataToken();
    const bool result = server_token == known || server_token == own;
    core::logging::LogBuilder(core::logging::IsInfo(logger_, this))
        .AddNode("localProfileDataToken", MaskedValue(known))
        .AddNode("serverProfileDataToken", MaskedValue(server_token.value_or("")))
        .AddNode("userDataToken", MaskedValue(own))
        .AddNode("result", result)
        .Build();
    return result;
}

// --- validations ---

engine::Task<ResolveArgs> ValidationProfileData::StartValidation(ValidationState kind) {
    if (task_ && !task_->IsDone()) return *task_;
    if (kind != ValidationState::CheckSync && kind != ValidationState::SyncFirstLoad)
        throw core::runtime::NotImplementationSwitchCaseEnum(kind);
    is_valid_ = false;
    delay_.Reset();
    task_ = kind == ValidationState::CheckSync ? ValidationOnUserInfo() : ValidationOnFirstLoad();
    return *task_;
}

engine::Task<ProfileLoadTaskArgs> ValidationProfileData::GetServerProfile() {
    ProfileRequest request(server_, storage_, logger_);
    co_return co_await request.LoadData();
}

engine::Task<ResolveArgs> ValidationProfileData::ValidationOnUserInfo() {
    while (true) {
        const std::optional<UserInfo> user = co_await server_.GetUserInfo();
        if (!user) {
            co_await PauseAfter("Wtf? GetUserInfoResponseModel not valid");
            continue;
        }
        const ValidationProblemType problem = GetValidationProblem(*user);
        if (problem == ValidationProblemType::None) {
            // He may have got his account since, which changes nothing else.
            if (user->user_uid == server_.GetGlobalUserId()) NoteUser();
            co_return EndResolve({});
        }

        const ProfileLoadTaskArgs loaded = co_await GetServerProfile();
        const std::string writer = loaded.model.profile_game_data_hash.value_or("");
        if (!IsSameWriter(user->profile_game_data_hash, writer)) {
            co_await PauseAfter("WTF? While validation task running, changed profileGameDataHash from(" +
                                Shown(user->profile_game_data_hash) + ") to(" + Shown(writer) + ")");
            continue;
        }
        if (problem != ValidationProblemType::OnServerChange && IsAsWeLeftIt(loaded))
            co_return EndResolve({ResolveResult{.type = ProfileType::Local}, loaded, problem});
        const auto result = co_await resolver_.ResolveCollisionData(problem, loaded.data, GetOwners(*user));
        if (!result) throw engine::NullError("the resolver of collisions gave no result");
        co_return EndResolve({result, loaded, problem});
    }
}

engine::Task<ResolveArgs> ValidationProfileData::ValidationOnFirstLoad() {
    const ProfileLoadTaskArgs loaded = co_await GetServerProfile();
    if (IsOurUnansweredWrite(loaded)) co_return EndResolve({});
    constexpr auto problem = ValidationProblemType::OnFirstLoad;
    while (true) {
        const auto result = co_await resolver_.ResolveCollisionData(problem, loaded.data);
        if (result) co_return EndResolve({result, loaded, problem});
        co_await PauseAfter("WTF? Resolve validation is null");
    }
}

ValidationProblemType ValidationProfileData::GetValidationProblem(const UserInfo& user) const {
    if (user.user_uid != storage_.Load(save_keys::user_id) || user.profile_game_data_hash.empty())
        return ValidationProblemType::OnAuthorization;
    if (user.profile_server_changed) return ValidationProblemType::OnServerChange;
    // The token of another device proves nothing, even when it is the one that was noted last: that device may have
    // written again.
    const std::string& writer = user.profile_game_data_hash;
    const bool is_unchanged = CheckDataToken(writer) && (writer == server_.GetUserDataToken() || IsNobody(writer));
    return is_unchanged ? ValidationProblemType::None : ValidationProblemType::OnOtherDevice;
}

// Whether the server's document is this device's own first write, whose answer was lost because the game ended. Taken
// for the document of another device, it could win against all that was played after it.
bool ValidationProfileData::IsOurUnansweredWrite(const ProfileLoadTaskArgs& server_profile) const {
    if (server_profile.model.profile_game_data_hash != server_.GetUserDataToken() ||
        storage_.Load(save_keys::user_id) != server_.GetGlobalUserId())
        return false;
    Dictionary written;
    utils::Replay(written, queues_.GetSendingOperations());
    return !written.empty() && written == server_profile.data;
}

// Whether the server's document is the one that this device has left there. A device that has lost its token or its
// player's id would otherwise take it for that of another device, which wins a tie against all that was not sent yet.
bool ValidationProfileData::IsAsWeLeftIt(const ProfileLoadTaskArgs& server_profile) const {
    const bool is_our_write = server_profile.model.profile_game_data_hash == server_.GetUserDataToken();
    const auto is_on_server = [&](const Dictionary& known) {
        if (!is_our_write) return known == server_profile.data;
        // The server's document may also have keys that this device has never had.
        Value written = utils::CopyOf(server_profile.data);
        utils::Replay(written.Entries(), utils::ToProfileOperations(known));
        return written.Entries() == server_profile.data;
    };
    Dictionary known = remote_.GetData();
    if (known.empty()) return false;
    if (is_on_server(known)) return true;
    utils::Replay(known, queues_.GetSendingOperations());
    return is_on_server(known);
}

engine::RealSeconds ValidationProfileData::PauseAfter(const std::string& error) {
    core::logging::IsError(logger_, this).Log(error);
    const int seconds = delay_.Current();
    delay_.MoveNext();
    return engine::RealSeconds(float(seconds));
}

ResolveArgs ValidationProfileData::EndResolve(ResolveArgs args) {
    is_valid_ = !args.resolve_result || args.resolve_result->result == ResolveProfileResult::Ok;
    return args;
}

} // namespace profile
