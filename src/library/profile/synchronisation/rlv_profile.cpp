/*
 * Takes the game's changes into the local document and the queues, and moves them to the server in
 * cycles. TrySendData starts a validation, EndValidation goes on to SyncRun if something is
 * queued, and TryOnRequestCompleted handles the answer and tries again. The state, the timer
 * between requests and is_another_validation_due_ decide together whether a step may go on. Events
 * are raised in the middle of these steps and their listeners can call back in, so the state is
 * checked again after them.
 */
#include "library/profile/synchronisation/rlv_profile.h"

#include "library/core/tasks/operations.h"
#include "library/profile/synchronisation/repair.h"

namespace profile {

using namespace core::logging;
using Change = ProfileStorage::Change;

// In seconds.
static constexpr float shortest_pause_between_sends = 1;

static std::string JoinedKeys(const Dictionary& document) {
    std::string keys;
    for (const auto& [key, value] : document) keys += keys.empty() ? key : ',' + key;
    return keys;
}

// The configured time can lengthen the pause but not shorten it below the minimum: 0.2 gives 1
// second, 5 gives 5. When the pause is over, the timer calls TrySendData, which picks up what was
// queued meanwhile.
RlvProfile::RlvProfile(ModuleParameters parameters)
    : parameters_(std::move(parameters)),
      usual_pause_(
          engine::TimeSpan::Seconds(std::max(shortest_pause_between_sends, parameters_.config.time_between_request))),
      timer_wait_between_request_(usual_pause_, [this] { TrySendData(); }) {
    Init();
}

// The new state is stored before the listeners hear of it, so a listener may already move it on. A
// caller that continues after this has to look at state_ again, as SyncRun does.
void RlvProfile::SetState(ProfileState state, std::string_view note) {
    if (state == state_) return;
    const ProfileState previous = std::exchange(state_, state);
    LogBuilder(IsDebug(logger_, this)).AddNode(note).AddNode("prevState", previous).AddNode("newState", state).Build();
    ChangeState.RaiseSafely(state);
}

void RlvProfile::Fail(std::string_view note, const std::string& message) {
    SetState(ProfileState::DataError, note);
    IsException(logger_, this).Log(message + '\n' + engine::Describe(std::current_exception()));
}

// --- the first load ---

void RlvProfile::Init() {
    SetState(ProfileState::WaitLoadData, "Init");
    subscriptions_ += queues_.OnOperationsChange.Subscribe([this](TypeOperations) { TrySendData(); });
    subscriptions_ += request_.Complete.Subscribe(this, &RlvProfile::TryOnRequestCompleted);
    subscriptions_ += validation_.Comparing.Subscribe([this] { Comparing.RaiseSafely(); });
    // Kept so that OnAuthorizeComplete can tell a change of player from the same one signing in
    // again.
    player_ = parameters_.server->GetGlobalUserId();
    subscriptions_ += parameters_.server->SignedIn.Subscribe(this, &RlvProfile::OnAuthorizeComplete);
    subscriptions_ += parameters_.server->Reconnected.Subscribe(this, &RlvProfile::SendSoon);
    subscriptions_ += profiles_.remote.ExternalLoadEvent.Subscribe([this] { WaitLoadData().Detach(); });
    subscriptions_ +=
        profiles_.remote.SkipKeysExpiredTimeEvent.Subscribe(this, &RlvProfile::OnSkipKeysExpiredTimeEvent);
    // The order matters: the handlers are in place and the files repaired before anything is read,
    // and the queues are filled before the profiles, because WaitLoadData asks the queues whether
    // there are unsent changes.
    RepairFiles(storage_, logger_);
    queues_.Load();
    profiles_.Load();
}

engine::Task<> RlvProfile::WaitLoadData() {
    try {
        co_await MigrationProcess();
        // A known server's copy needs only a check. Without one, local data or queued operations
        // have to be reconciled with the server's document, and a device that has nothing simply
        // takes that document.
        if (!profiles_.remote.IsEmpty())
            co_await Validation(ValidationState::CheckSync);
        else if (queues_.IsExistDiffData() || !profiles_.local.IsEmpty())
            co_await Validation(ValidationState::SyncFirstLoad);
        else
            co_await LoadFromServer();
    } catch (...) {
        Fail("WaitLoadData", "WaitLoadData");
        co_return profiles_.remote.TaskFail();
    }
    profiles_.remote.TaskSuccess();
    OnLoaded.RaiseSafely();
}

engine::Task<> RlvProfile::MigrationProcess() {
    if (!parameters_.config.wait_migration_on_start) co_return IsInfo(logger_, this).Log("Migration disabled");
    SetState(ProfileState::WaitMigration, "MigrationProcess");
    co_await migration_.Run();
}

// Run of the migration polls this field through its reference to the parameters. In other states
// the id is dropped, so the caller has to wait for WaitMigration.
void RlvProfile::SetMigrationUid(std::string uid) {
    if (state_ == ProfileState::WaitMigration) parameters_.migration_uid = std::move(uid);
}

engine::Task<> RlvProfile::LoadFromServer() {
    const LoggerFacade trace = IsTrace(logger_, this);
    trace.Log("Start load data from remote");
    ProfileLoadTaskArgs loaded;
    // The flag is cleared before each request and read after it. If another player signs in or
    // CheckServer is called while the request is under way, its answer is thrown away and the
    // server is asked again.
    do {
        is_another_validation_due_ = false;
        loaded = co_await validation_.GetServerProfile();
    } while (is_another_validation_due_);
    // The game may have made changes while the request was running. Taking the server's document
    // now would overwrite them, so they go through a validation instead.
    if (queues_.IsExistDiffData() || validation_.HasUnsent()) {
        trace.Log("Skip load data from remote, because exist diff data");
        co_return co_await Validation(ValidationState::SyncFirstLoad);
    }
    {
        const Change change(storage_);
        validation_.Confirm(loaded);
        profiles_.Reset(loaded.data);
    }
    trace.Log("End load data from remote");
    SetState(ProfileState::WaitForNewSendData, "WaitLoadData");
    TrySendData();
}

// The operations go straight to the queues: the local document already has these values, and would drop the operations
// as repetitions.
void RlvProfile::OnSkipKeysExpiredTimeEvent(const Keys& keys) {
    queues_.AddOperations(utils::ToProfileOperationsOfKeys(profiles_.local.GetData(), keys));
}

// --- the game's changes ---

void RlvProfile::AddOperations(const Operations& operations) {
    if (operations.empty()) return;
    Operations skipped;
    // The document reports which operations changed something, and only these are queued. The
    // skipped ones are collected for the trace alone, so nothing is gathered when tracing is off.
    const Operations applied =
        profiles_.local.AddOperationsWithSkipDuplicates(operations, IsTrace(logger_, this) ? &skipped : nullptr);
    Take("AddOperations", applied, skipped);
}

bool RlvProfile::AddOperations(const Dictionary& diff) {
    constexpr const char* sender = "AddOperationsWithDiff";
    const LoggerFacade info = IsInfo(logger_, this, sender), error = IsError(logger_, this, sender);
    const auto correct = utils::ConvertToCorrect(
        diff, [&](const auto& failure) { info.LogFormat("Convert error:\n{0}", failure.what()); });
    if (!correct) {
        error.Log("Diff not null, but have not correct data when convert. See logs.");
        return false;
    }
    // A partly converted diff is refused as a whole: if 4 of 5 keys survive, false is returned
    // before the document or the queues are touched. An empty diff passes both checks and returns
    // true without queueing anything.
    if (correct->size() != diff.size()) {
        info.LogFormat("Diff is bad\nDiff keys({0}):\n{1}\nCorrecting keys({2}):\n{3}", diff.size(), JoinedKeys(diff),
                       correct->size(), JoinedKeys(*correct));
        error.Log("Diff is bad, because count parameters after correcting data is change. See logs.");
        return false;
    }
    if (!correct->empty()) Take(sender, profiles_.local.AddOperationsWithSkipDuplicates(*correct), {});
    return true;
}

// Both overloads of AddOperations end here. The queues and the document are written within one
// Change, since a restart that found only one of them updated would see a document that doesn't
// match its queues.
void RlvProfile::Take(const char* sender, const Operations& applied, const Operations& skipped) {
    if (!applied.empty()) {
        const Change change(storage_);
        // The operations are queued before the listeners of the document hear of them: what a listener writes is newer
        // and must come later in the queue.
        queues_.AddOperations(applied);
        profiles_.local.Save(applied);
    }
    LogBuilder trace(IsTrace(logger_, this, sender));
    trace.AddNode("ExistInputOperations", true)
        .AddNode("ExistApplyOperations", !applied.empty())
        .AddNode("CountSkipOperations", skipped.size())
        .AddNode("state", state_);
    if (!skipped.empty()) trace.AddNewLine().AddNode("Skip list keys which don't send because values is duplicate");
    for (const ProfileOperation& operation : skipped)
        trace.AddNode((operation.key.empty() ? "<empty>" : operation.key) + ',');
    trace.Build();
}

std::shared_ptr<core::tasks::ITaskSourceState> RlvProfile::ClearProfile() {
    return core::tasks::OperationFactory().CreateCompleteOperation(RemoveProfile(), {});
}

// Refused while a validation runs, because its result would be applied on top of the emptied
// documents. Otherwise the queues are cleared along with the documents, so that no old operation
// is sent afterwards.
bool RlvProfile::RemoveProfile() {
    if (state_ == ProfileState::WaitValidation) {
        IsException(logger_, this).Log("Don't delete profile, because validation in process");
        return false;
    }
    IsInfo(logger_, this).Log("Remove profile");
    const Change change(storage_);
    // A request that ends without an answer starts the timer.
    request_.Stop();
    timer_wait_between_request_.Stop();
    queues_.Clear();
    profiles_.Clear();
    return true;
}

// The first copy is the server's document with the queued operations replayed on it, which is what
// the server would hold once they are accepted. The second is the local document that the last
// reset replaced, empty if there was none or if it belonged to another player.
std::vector<Dictionary> RlvProfile::GetOtherCopies() {
    Dictionary sent = profiles_.remote.GetData();
    utils::Replay(sent, queues_.GetAllOperations());
    return {std::move(sent), replaced_document_};
}

// --- sending ---

bool RlvProfile::IsOnServer(std::string_view key) const {
    // Before the validation has ended, the server's document may still replace the local one.
    if (!IsLoaded() || is_another_validation_due_) return false;
    // An empty key asks about the whole profile, so a single queued operation is enough for false.
    if (key.empty()) return !queues_.IsExistDiffData();
    return std::ranges::none_of(queues_.GetAllOperations(), [&](const ProfileOperation& operation) {
        return operation.key.empty() || operation.key == key || operation.key.starts_with(std::string(key) + '.');
    });
}

// Can be called at any time and as often as wanted: queue changes, the timer and finished steps
// all end up here. A due validation starts even while the timer runs, but queued operations wait
// for it; the timer then calls this again, so they are not forgotten.
void RlvProfile::TrySendData() {
    const bool is_need_sync = queues_.IsExistDiffData();
    LogBuilder(IsTrace(logger_, this))
        .AddNode("TrySendData")
        .AddNode("state", state_)
        .AddNode("IsNeedSync", is_need_sync)
        .Build();
    // Another device may have written a moment ago, so the server is asked before every write.
    if (IsSync() && (is_another_validation_due_ || (is_need_sync && !timer_wait_between_request_.IsProcess())))
        StartValidation(ValidationState::CheckSync).Detach();
}

// Takes back a pause lengthened by PauseAfterBreak. The row of delays is not rewound, so another
// break goes on with the next delay.
void RlvProfile::SendSoon() { timer_wait_between_request_.SetInterval(usual_pause_); }

// The question before a write may be answered though the write itself never gets through.
void RlvProfile::PauseAfterBreak() {
    const auto pause = engine::TimeSpan::Seconds(pauses_.Current());
    pauses_.MoveNext();
    // The longer of the two counts: with a usual pause of 5 seconds, a delay of 2 still gives 5
    // and a delay of 10 gives 10.
    timer_wait_between_request_.SetInterval(std::max(usual_pause_, pause));
    timer_wait_between_request_.Restart();
}

// Called by EndValidation only, right after the server's state was checked. The timer starts
// before the request, so the pause is measured from the start of one write to the next.
void RlvProfile::SyncRun() {
    timer_wait_between_request_.SetInterval(usual_pause_);
    timer_wait_between_request_.Start();
    SetState(ProfileState::WaitResponse, "SyncRun");
    // A listener may have begun a validation or wiped the profile.
    if (state_ != ProfileState::WaitResponse) return;
    // The listeners of the state may have emptied the queues, and an empty request would be
    // pointless.
    if (!queues_.IsExistDiffData()) return SetState(ProfileState::WaitForNewSendData, "SyncRun");
    queues_.PrepareDataToSend();
    request_.SetData(queues_.GetSendingOperations());
    request_.Run();
}

void RlvProfile::TryOnRequestCompleted(const ServerAnswer& answer) {
    constexpr std::string_view note = "TryOnRequestCompleted";
    // Drops the answer to a request that a validation has stopped in the meantime.
    if (state_ != ProfileState::WaitResponse) return;
    ResponseResult result;
    try {
        const Change change(storage_);
        result = answers_.ResponseHandle(answer);
    } catch (...) {
        return Fail(note, answer.describe ? answer.describe() : "");
    }
    IsDebug(logger_, this).LogFormat("{0} is end with result({1})", "ResponseHandle", result);
    // Only broken writes lengthen the pause. Any other result, even a refusal, shows that the
    // server was reached, so the delays start over.
    result == ResponseResult::Canceled ? PauseAfterBreak() : pauses_.Reset();
    // Handling the answer can raise events whose listeners start a validation. Its state must not
    // be overwritten here.
    if (state_ != ProfileState::WaitResponse) return;
    if (result == ResponseResult::AuthError || result == ResponseResult::NotValid) {
        StartValidation(ValidationState::CheckSync).Detach();
    } else if (result == ResponseResult::SendNotEqualsReceive) {
        SetState(ProfileState::DataError, note);
    } else {
        SetState(ProfileState::WaitForNewSendData, note);
        TrySendData();
    }
}

// --- validation ---

// A load or validation that is still running may have asked the server about the player who was signed in before. Its
// result would mix the profiles of the two.
void RlvProfile::OnAuthorizeComplete() {
    const std::string before = std::exchange(player_, parameters_.server->GetGlobalUserId());
    // A running load or validation sees the flag and asks again for the new player.
    // StartValidation below does nothing in that case, so without the flag the sign-in would be
    // lost.
    if (!IsLoaded() && !before.empty() && before != player_) is_another_validation_due_ = true;
    StartValidation(ValidationState::CheckSync).Detach();
}

void RlvProfile::CheckServer() {
    SendSoon();
    // Unlike a sign-in, this marks the running step as outdated whoever the player is, because the
    // caller wants an answer newer than this call.
    if (!IsLoaded()) is_another_validation_due_ = true;
    StartValidation(ValidationState::CheckSync).Detach();
}

engine::Task<> RlvProfile::StartValidation(ValidationState type) {
    if (state_ == ProfileState::DataError)
        IsDebug(logger_, this)
            .LogFormat("State is {0}. It is block profile logic. Find exception/error. Only reset game.", state_);
    // Keeps a second validation from running beside the first load or another validation. Whoever
    // needs a fresh answer then has to set is_another_validation_due_ beforehand.
    if (!IsLoaded()) co_return;
    try {
        co_await Validation(type);
    } catch (...) {
        Fail("CreateValidationTask", "StartValidation");
    }
}

// The timer between two requests is not stopped: if every answer led to a validation, requests would follow each other
// as fast as the network allows.
engine::Task<> RlvProfile::Validation(ValidationState type) {
    IsDebug(logger_, this).Log("Start validation");
    // The state changes before the request is stopped, so TryOnRequestCompleted ignores whatever
    // the stop still reports. The operations of that request are not lost, as they stay in the
    // queues.
    SetState(ProfileState::WaitValidation, engine::ToText(type));
    validation_state_ = type;
    request_.Stop();
    ChangeValidationState.RaiseSafely(type);
    bool is_resolved;
    try {
        ResolveArgs args;
        // Repeats until an answer arrives during which nobody asked for a newer one; only that one
        // is resolved.
        do {
            is_another_validation_due_ = false;
            args = co_await validation_.StartValidation(type);
        } while (is_another_validation_due_);
        IsDebug(logger_, this).Log("End validation");
        is_resolved = ResolveValidation(args);
    } catch (...) {
        // Leaves the validation state at None before the exception goes on to the caller, which
        // logs it through Fail.
        EndValidation(ProfileState::DataError);
        throw;
    }
    EndValidation(is_resolved ? ProfileState::WaitForNewSendData : ProfileState::DataError);
}

// Both outcomes pass through here. If the timer is free and something is queued, the write follows
// at once without another validation; otherwise TrySendData starts the one that is due or leaves
// the queues to the timer.
void RlvProfile::EndValidation(ProfileState next) {
    validation_state_ = ValidationState::None;
    SetState(next, "CreateValidationTask");
    // Passes the field and not None, since a listener of the state change above may already have
    // begun another validation.
    ChangeValidationState.RaiseSafely(validation_state_);
    // What the server has just said is good for one write.
    const bool may_write = IsSync() && !is_another_validation_due_ && !timer_wait_between_request_.IsProcess();
    if (may_write && queues_.IsExistDiffData()) return SyncRun();
    TrySendData();
}

bool RlvProfile::ResolveValidation(const ResolveArgs& args) {
    const ProfileType type = args.resolve_result ? args.resolve_result->type : ProfileType::None;
    LogBuilder(IsTrace(logger_, this))
        .AddNode("validation", validation_.IsValid())
        .AddNode("ResolveResult", type)
        .AddNode("ValidationProblem", args.validation_problem)
        .Build();
    // False sends the profile to DataError through EndValidation, with documents and queues left
    // as they are.
    if (!validation_.IsValid()) return false;
    const Change change(storage_);
    // Nothing had to be resolved, so the documents and queues stay and only the user is confirmed.
    if (!args.resolve_result) {
        validation_.ConfirmUser();
        return true;
    }
    // Has to come first: each branch that succeeds clears the queues, and a reset also replaces
    // the local document.
    validation_.KeepUnsent(args.owners);
    if (type == ProfileType::Server) {
        ResetProfile(args.server_profile.data, args.owners);
    } else if (type == ProfileType::Merge) {
        if (!args.resolve_result->merged) throw engine::NullError("a merge without its document");
        ResetProfile(*args.resolve_result->merged, args.owners);
        // The server doesn't have the merged document yet. Its own one is recorded as the remote
        // copy, and the difference is made up by queueing the local document.
        profiles_.remote.SetData(args.server_profile.data);
        QueueLocalProfile(args.resolve_result->dropped_keys);
    } else if (type == ProfileType::Local) {
        profiles_.remote.SetData(args.server_profile.data);
        QueueLocalProfile(args.resolve_result->dropped_keys);
    } else {
        throw engine::ArgumentError("[RlvProfile][ResolveValidation] ProfileType." + engine::ToText(type) +
                                    " not impl.");
    }
    // Comes last, so a branch that throws leaves the server's profile unconfirmed.
    validation_.Confirm(args.server_profile);
    return true;
}

void RlvProfile::ResetProfile(const Dictionary& document, const DocumentOwners& owners) {
    IsInfo(logger_, this).Log("Reset profile");
    // Read before the reset overwrites it. Between two players nothing is kept, so that
    // GetOtherCopies can't show one of them the other's document.
    replaced_document_ = owners.AreTwoPlayers() ? Dictionary() : profiles_.local.GetData();
    queues_.Clear();
    profiles_.Reset(document);
}

// Replaces the queues by the whole local document, apart from the skip keys. The earlier
// operations can go because their values are already in that document.
void RlvProfile::QueueLocalProfile(const std::vector<std::string>& dropped_keys) {
    Operations operations =
        utils::ToProfileOperationsOnlyMainKeys(profiles_.local.GetData(), profiles_.remote.GetSkipKeys());
    // The operations made from the document only carry values it has, so a key that is to
    // disappear from the server needs an unset operation of its own.
    for (const std::string& key : dropped_keys) operations.push_back(ProfileOperation::CreateUnsetOperation(key));
    queues_.Clear();
    queues_.AddOperations(operations);
}

} // namespace profile
