/*
 * Takes one server answer through a row of checks and, if it passes them all, carries its results
 * into the documents and queues. Each rejection returns or throws before `ApplyChanges`, so the
 * order of the checks decides which result the caller sees. Sent operations and answers are paired
 * by position alone, which is why their counts must agree first. Refused operations are gathered
 * by index, logged together, and may add to the skip keys of the remote document.
 */
#include "library/profile/synchronisation/answer_handler.h"

#include "engine/base/numbers.h"
#include "library/core/runtime/errors.h"

namespace profile {

using namespace core::logging;

ResponseResult AnswerHandler::ResponseHandle(const ServerAnswer& answer) {
    // These two kinds are settled before the body is parsed, so it does not matter what the body
    // holds.
    if (answer.kind == ServerAnswer::Kind::Cancelled) return ResponseResult::Canceled;
    if (answer.kind == ServerAnswer::Kind::SignInLost) return ResponseResult::AuthError;
    const ProfileGameDataModel model(answer.body);
    if (answer.kind == ServerAnswer::Kind::Failed || !model.is_valid) {
        IsError(logger_, this).Log("Wtf? ProfileGameDataModel is not valid");
        return ResponseResult::BadResponse;
    }
    const ProfileOperationsResult counts = CheckOperations(model);
    // When all operations are duplicates, the token is not compared, and `ApplyChanges` does not
    // confirm a write either. The two conditions must stay alike.
    if (!counts.AllOperationsDuplicate() && !validation_.CheckDataToken(model.profile_game_data_hash)) {
        IsError(logger_, this).Log("Wtf? CheckDataToken is not valid. Impossible!");
        return ResponseResult::NotValid;
    }
    if (!model.operations) throw engine::FormatError("the answer has no operations_result");
    const Operations sent = queues_.GetSendingOperations();
    if (!CheckCountSendAndReceiveOperations(sent, *model.operations)) return ResponseResult::SendNotEqualsReceive;
    ApplyChanges(sent, *model.operations, counts);
    IsTrace(logger_, this).Log("Apply Changes");
    return ResponseResult::Ok;
}

bool AnswerHandler::CheckCountSendAndReceiveOperations(const Operations& sent, const Answers& answers) const {
    if (sent.size() == answers.size()) return true;
    // Starts with the sent keys, so the log lists answers whose key was sent or came up earlier:
    // for a, b sent and a, c, c answered it shows "a,c,".
    Keys seen;
    for (const ProfileOperation& operation : sent) seen.insert(operation.key);
    std::string repeated;
    for (const ProfileOperationResponse& answer : answers)
        if (!seen.insert(answer.key).second) repeated += answer.key + ',';
    IsException(logger_, this)
        .LogFormat("Send operations count({0}) not equals receive operation count({1})\n{2}", sent.size(),
                   answers.size(), repeated);
    return false;
}

void AnswerHandler::ApplyChanges(const Operations& sent, const Answers& answers,
                                 const ProfileOperationsResult& counts) {
    // Operations whose answer has no code count as accepted, unless other answers show that the server has treated the
    // operations differently.
    const bool is_mixed = counts.count_refused > 0 || (counts.count_duplicates > 0 && !counts.AllOperationsDuplicate());
    std::vector<std::size_t> refused;
    for (std::size_t i = 0; i < sent.size(); ++i) {
        // In a mixed answer, an operation that was not accepted never reaches `ApplyOperation`.
        // With three sent and the second refused, the first and third are applied and index 1 is
        // noted. When the answer is not mixed, a `Get` that returns false is passed over without a
        // note.
        const bool is_applied = (!is_mixed || answers[i].IsAccepted()) && ApplyOperation(sent[i], answers[i]);
        if (!is_applied && is_mixed) refused.push_back(i);
    }
    if (!refused.empty()) NoteRefusals(sent, answers, refused);

    if (counts.AllOperationsDuplicate())
        IsDebug(logger_, this).Log("All operations is duplicates");
    else
        validation_.ConfirmOwnWrite();
    // Comes after the loop and the notes, and is reached even when some operations were refused.
    queues_.ApplySendData();
    // Saved last, as the listeners of the documents may write to the profile or wipe it.
    profiles_.Save();
}

bool AnswerHandler::ApplyOperation(const ProfileOperation& sent, const ProfileOperationResponse& answer) {
    switch (sent.Type()) {
        case OperationType::Get:
            if (queues_.IsExistFullSetOperationInWaitOperations(sent.key)) return false;
            // A null value leaves both documents as they are, yet counts as applied.
            if (answer.value.IsNull()) return true;
            // Both documents take the value, but the waiting operations are replayed on the local
            // one only, so the remote one keeps what the server sent.
            profiles_.remote.SetPair(sent.key, answer.value);
            profiles_.local.SetPair(sent.key, answer.value);
            // What the player has changed meanwhile, above or below this key, is newer than what was read.
            for (const ProfileOperation& waiting : queues_.GetAllOperations()) profiles_.local.Apply(waiting);
            return true;
        case OperationType::Set:
        case OperationType::Unset:
            // Only the remote document changes here.
            profiles_.remote.Apply(sent);
            return true;
        case OperationType::Push:
        case OperationType::Remove:
        case OperationType::Reset:
            // Neither document changes, and returning true keeps the operation out of the
            // refusals.
            IsError(logger_, this).LogFormat("Don't use ({0}) type, because need do duplicate's block", sent.Type());
            return true;
        default:
            IsException(logger_, this).Log(core::runtime::NotImplementationSwitchCaseEnum(sent.Type()));
            return true;
    }
}

void AnswerHandler::NoteRefusals(const Operations& sent, const Answers& answers,
                                 const std::vector<std::size_t>& refused) {
    // A copy that only grows below, so comparing its size with `known` is enough to tell whether a
    // key is new. A refused `Set` of a key that is already in it leaves the size alone and spares
    // the call to `SetSkipKeys`.
    Keys skip_keys = profiles_.remote.GetSkipKeys();
    const std::size_t known = skip_keys.size();
    std::string codes, reads;
    for (const std::size_t i : refused) {
        // An answer may come without a key; the operation at the same index then supplies it.
        const std::string& key = answers[i].key.empty() ? sent[i].key : answers[i].key;
        codes += '(' + key + ", " + engine::ToText(answers[i].rc) + "),";
        if (sent[i].Type() == OperationType::Get) reads += sent[i].Serialize() + ',';
        // Refused operations of other types are logged, but their keys are not skipped.
        if (sent[i].Type() == OperationType::Set) skip_keys.insert(key);
    }
    if (skip_keys.size() != known) profiles_.remote.SetSkipKeys(skip_keys);
    IsException(logger_, this).Log("List keys which has bad response code\n" + codes);
    if (!reads.empty()) IsInfo(logger_, this).Log("List keys 'get' operations which was skip\n" + reads);
}

} // namespace profile
