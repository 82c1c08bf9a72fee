/*
 * Compares the server's last writer and document with what this device has noted, and hands a
 * difference to the resolver. StartValidation runs one of two coroutines, and a result of either
 * goes through EndResolve, with no resolve result when nothing differs. The coroutines only read
 * the notes about user and token: these change in the Confirm methods, which have to be called
 * afterwards. ConfirmUser also sets is_compared_, which lets the next check with an unchanged
 * token end without loading the document.
 */
#include "library/profile/synchronisation/validation.h"

#include "library/core/runtime/errors.h"
#include "library/profile/requests/profile_request.h"
#include "library/server/http/messages/secrets.h"

namespace profile {
namespace {

using server::http::MaskedValue;

bool IsNobody(const std::string& token) { return token.empty() || token == "default"; }

// The two forms of nobody match each other: an empty token and "default" are the same writer, so
// that difference alone doesn't send a validation round again.
bool IsSameWriter(const std::string& first, const std::string& second) {
    return first == second || (IsNobody(first) && IsNobody(second));
}

// Whether the server has what this device has left there. An empty document tells nothing.
bool IsAmong(const std::vector<Dictionary>& known_copies, const Dictionary& document) {
    // GetKnownCopies gives an empty document for an unknown player. Without the first test, an
    // empty document from the server would equal it and pass for known.
    return !document.empty() && std::ranges::count(known_copies, document) > 0;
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
      profiles_(profiles),
      queues_(queues),
      resolver_(parameters.resolver, profiles.local, profiles.remote) {}

// --- what the device knows ---

void ValidationProfileData::Confirm(const ProfileLoadTaskArgs& server_profile) {
    const ProfileStorage::Change change(storage_);
    ConfirmUser();
    // A document without a token is noted as an empty one.
    storage_.Save(save_keys::local_profile_data_token, server_profile.model.profile_game_data_hash.value_or(""));
}

void ValidationProfileData::ConfirmUser() {
    const ProfileStorage::Change change(storage_);
    storage_.Save(save_keys::user_id, server_.GetGlobalUserId());
    storage_.Save(save_keys::user_has_account, server_.HasAccount() ? "yes" : "");
    // Left set, this flag would let ValidationOnUserInfo choose the local profile for a later
    // difference without asking the resolver.
    if (!storage_.Load(save_keys::is_server_copy_guessed).empty()) storage_.Save(save_keys::is_server_copy_guessed, "");
    is_compared_ = true;
}

DocumentOwners ValidationProfileData::GetOwners(std::string server_user, const std::string& writer) const {
    std::string known_user = storage_.Load(save_keys::user_id);
    // A device that has written to the document of an account knows its player. If it doesn't, a backup was restored
    // from before the first login, and the progress in it has gone to whoever logged in then.
    const bool is_from_before_login =
        known_user != server_user && server_.HasAccount() && writer == server_.GetUserDataToken();
    // HasAccount() reads the note about the last confirmed player, while server_.HasAccount()
    // above speaks of the one signed in now. Say "17" was noted without an account and "42" signs
    // in to one: if another device wrote last, the local owner becomes empty; if this device did,
    // it stays "17".
    if (!HasAccount() && !is_from_before_login) known_user.clear();
    return {.local = std::move(known_user), .server = std::move(server_user)};
}

std::vector<Dictionary> ValidationProfileData::GetKnownCopies(const std::string& server_user) const {
    const std::string known_user = storage_.Load(save_keys::user_id);
    // An empty note is not another player: before the first ConfirmUser, the remote document still
    // counts as known.
    if (!known_user.empty() && known_user != server_user) return {Dictionary()};
    std::vector<Dictionary> copies{profiles_.remote.GetData()};
    // Without an answer, the server may stand before or after the write. If the remote document
    // has 5 coins and the operations being sent add 2, both 5 and 7 are known.
    if (!queues_.GetSendingOperations().empty())
        utils::Replay(copies.emplace_back(profiles_.remote.GetData()), queues_.GetSendingOperations());
    return copies;
}

// Needs the notes and documents of the leaving player, so it has to run before ConfirmUser. With
// the new id already noted, GetKnownCopies would take the leaving player for an unknown one and
// keep just an empty copy.
void ValidationProfileData::KeepUnsent(const DocumentOwners& owners) {
    const ProfileStorage::Change change(storage_);
    if (owners.AreTwoPlayers() && queues_.IsExistDiffData())
        unsent_.Keep(owners.local, {profiles_.local.GetData(), GetKnownCopies(owners.local)});
    // It has met the server's document by now.
    unsent_.Forget(owners.server);
}

void ValidationProfileData::ConfirmOwnWrite() {
    storage_.Save(save_keys::local_profile_data_token, server_.GetUserDataToken());
}

bool ValidationProfileData::CheckDataToken(const std::optional<std::string>& server_token) const {
    const std::string known = storage_.Load(save_keys::local_profile_data_token), own = server_.GetUserDataToken();
    // A missing token equals no string, not even an empty note, so the result is then false.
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
    // The kind is not looked at while a task runs: a caller who asks for a first load may get the
    // check that is under way.
    if (task_ && !task_->IsDone()) return *task_;
    if (kind != ValidationState::CheckSync && kind != ValidationState::SyncFirstLoad)
        throw core::runtime::NotImplementationSwitchCaseEnum(kind);
    // Stays false until EndResolve, and so also when the coroutine ends with an exception.
    is_valid_ = false;
    delay_.Reset();
    task_ = kind == ValidationState::CheckSync ? ValidationOnUserInfo() : ValidationOnFirstLoad();
    return *task_;
}

engine::Task<ProfileLoadTaskArgs> ValidationProfileData::GetServerProfile() {
    ProfileRequest request(server_, storage_, logger_);
    co_return co_await request.LoadData();
}

// Each `continue` asks again from the start, so the user info, the signed-in player and the
// document that reach the resolver come from one pass.
engine::Task<ResolveArgs> ValidationProfileData::ValidationOnUserInfo() {
    while (true) {
        const std::string asked_by = server_.GetGlobalUserId();
        std::optional<UserInfo> user = co_await server_.GetUserInfo();
        if (!user) {
            co_await PauseAfter("Wtf? GetUserInfoResponseModel not valid");
            continue;
        }
        // The signed-in id is read again because he may have changed during the wait. The noted id
        // goes to GetKnownCopies below in place of the signed-in one, so that its test for another
        // player doesn't hide an unchanged document.
        const std::string known_user = storage_.Load(save_keys::user_id), signed_in = server_.GetGlobalUserId();
        // The answer may be about the last player.
        if (!asked_by.empty() && asked_by != signed_in) continue;
        // A new id can stand for another document, which may have been written by this device, too.
        const std::string last_id = std::exchange(last_id_, user->user_uid);
        // This compares the server's own ids, so it has to come before user_uid is overwritten.
        // After "17", an answer with "42" forces the document to be loaded; the first answer of a
        // run leaves the flag alone.
        if (!last_id.empty() && last_id != last_id_) is_compared_ = false;
        // The sign-in has told who he is, whatever the server calls him here, as after two accounts were joined.
        user->user_uid = signed_in;
        ValidationProblemType problem = GetValidationProblem(*user);
        const bool is_our_write = problem == ValidationProblemType::None;
        if (is_our_write && is_compared_) co_return EndResolve({});

        const ProfileLoadTaskArgs loaded = co_await GetServerProfile();
        const std::string writer = loaded.model.profile_game_data_hash.value_or("");
        // Another device may write between the two requests. The problem was judged by the first
        // token, so it would not fit the document that came with the second.
        if (!IsSameWriter(user->profile_game_data_hash, writer)) {
            co_await PauseAfter("WTF? While validation task running, changed profileGameDataHash from(" +
                                Shown(user->profile_game_data_hash) + ") to(" + Shown(writer) + ")");
            continue;
        }
        const DocumentOwners owners = GetOwners(user->user_uid, writer);
        // What has not changed is the same document also when its player has got another id.
        if (IsAmong(GetKnownCopies(known_user), loaded.data)) co_return EndResolve({});
        // The copy to compare with is itself a guess here, so a difference from it doesn't show
        // that anything is lost. The problem stays None in this answer, and the owners are left
        // empty.
        if (is_our_write && !storage_.Load(save_keys::is_server_copy_guessed).empty())
            co_return EndResolve({ResolveResult{.type = ProfileType::Local}, loaded, problem});
        // This device has forgotten a part of what it has written: a backup was restored, or the disk was full.
        if (is_our_write) problem = ValidationProblemType::OnOtherDevice;
        const auto result = co_await Resolve(problem, loaded.data, owners);
        // Unlike the first load, which asks again after a pause, this check fails for its caller.
        if (!result) throw engine::NullError("the resolver of collisions gave no result");
        co_return EndResolve({result, loaded, problem, owners});
    }
}

engine::Task<ResolveArgs> ValidationProfileData::ValidationOnFirstLoad() {
    const ProfileLoadTaskArgs loaded = co_await GetServerProfile();
    // Asked after the wait, so this is the player who is signed in once the document has come.
    const DocumentOwners owners =
        GetOwners(server_.GetGlobalUserId(), loaded.model.profile_game_data_hash.value_or(""));
    const std::vector<Dictionary> known_copies = GetKnownCopies(owners.server);
    if (IsAmong(known_copies, loaded.data)) co_return EndResolve({});
    constexpr auto problem = ValidationProblemType::OnFirstLoad;
    // Only the resolver is asked again: the server's document and the owners stay the same, while
    // Resolve reads the local document anew each time.
    while (true) {
        const auto result = co_await Resolve(problem, loaded.data, owners);
        if (result) co_return EndResolve({result, loaded, problem, owners});
        co_await PauseAfter("WTF? Resolve validation is null");
    }
}

// The document and the owners are taken by value, so they live in the coroutine through its waits
// for the resolver.
IResolveCollisionProfileDataControl::Answer ValidationProfileData::Resolve(ValidationProblemType problem,
                                                                           Dictionary server_profile,
                                                                           DocumentOwners owners) {
    Comparing.RaiseSafely();
    const Dictionary local_profile = profiles_.local.GetData();
    const std::vector<Dictionary> known_copies = GetKnownCopies(owners.server);
    const auto unsent = unsent_.Find(owners.server);
    if (!unsent)
        co_return co_await resolver_.ResolveCollisionData(problem, local_profile, server_profile, owners, known_copies);

    // Both sides belong to the same player here, hence the same owner twice. The copies are those
    // kept with the document, not what the device knows now.
    const auto first =
        co_await resolver_.ResolveCollisionData(ValidationProblemType::OnFirstLoad, unsent->document, server_profile,
                                                {owners.server, owners.server}, unsent->known_copies);
    // Without a clear winner there is nothing for the local document to meet, so this answer
    // stands for the whole.
    if (!first || first->result != ResolveProfileResult::Ok) co_return first;
    const Dictionary better = first->type == ProfileType::Server  ? server_profile
                              : first->type == ProfileType::Local ? unsent->document
                                                                  : first->merged.value();
    auto result = co_await resolver_.ResolveCollisionData(problem, local_profile, better, owners, known_copies);
    if (!result) co_return result;
    // `Server` means `better` here, which may differ from what the server has. If the server has 5
    // coins and the document left here won with 7, a plain `Server` would point to the 5; a merge
    // carries the 7.
    if (result->type == ProfileType::Server) {
        result->type = ProfileType::Merge;
        result->merged = better;
    }
    const Dictionary kept = result->type == ProfileType::Local ? local_profile : result->merged.value();
    // A key dropped in the first comparison is lost only if the final document lacks it too. If
    // "hat" and "boots" were dropped and the local document brings "boots", just "hat" is added.
    for (const std::string& key : first->dropped_keys)
        if (!kept.Has(key)) result->dropped_keys.push_back(key);
    co_return result;
}

ValidationProblemType ValidationProfileData::GetValidationProblem(const UserInfo& user) const {
    if (user.user_uid != storage_.Load(save_keys::user_id) || user.profile_game_data_hash.empty())
        return ValidationProblemType::OnAuthorization;
    if (user.profile_server_changed) return ValidationProblemType::OnServerChange;
    // The token of another device proves nothing, even when it is the one that was noted last: that device may have
    // written again.
    const std::string& writer = user.profile_game_data_hash;
    // With "A" as this device's token, writer "A" gives None, and "B" gives OnOtherDevice even if
    // "B" was noted. "default" gives None if it was noted, as CheckDataToken has to agree as well.
    const bool is_unchanged = CheckDataToken(writer) && (writer == server_.GetUserDataToken() || IsNobody(writer));
    return is_unchanged ? ValidationProblemType::None : ValidationProblemType::OnOtherDevice;
}

// Only logs and hands back the wait, so the caller has to await it. Each call moves on to the next
// delay, and StartValidation goes back to the first.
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
