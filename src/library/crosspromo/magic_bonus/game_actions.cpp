/*
 * Loads the player's game actions and sends their starts, finishes and shifts. The list is
 * replaced as a whole by each successful load, and Updated tells listeners to read it again.
 * GetOrStartAction chains the steps: it looks in the list, loads it if needed, starts the action
 * if it is not running, and loads once more to see the result. Equal requests that overlap share
 * one answer through two queues of callbacks, one for the list and one for changes.
 */
#include "library/crosspromo/magic_bonus/game_actions.h"

#include "library/crosspromo/common/requests.h"

namespace cross_promo::magic_bonus {

using namespace core::logging;

namespace {

constexpr const char *start_request = "in.start_game_action", *finish_request = "in.finish_game_action";
// The response codes for an unknown action: of a start, and of a shift.
constexpr int ActionNotExistsRc = 404, ActionUidNotExists = 500;

struct GameActionsInfoResponse : BaseRlvResponse {
    std::vector<UserGameActionModel> user_game_actions;

    static void Describe(auto& type) {
        type.template Base<BaseRlvResponse>();
        type.Field("user_game_actions", &GameActionsInfoResponse::user_game_actions);
    }
};

struct GameActionProgressResponse : BaseRlvResponse {
    int progress = 0;

    static void Describe(auto& type) {
        type.template Base<BaseRlvResponse>();
        type.Field("progress", &GameActionProgressResponse::progress);
    }
};

} // namespace

void GameActionsProvider::LoadActions(ListCallback callback) {
    waiting_for_list_.push_back(std::move(callback));
    // The callback is queued before this test, so a caller that finds a load running is served by
    // that load.
    if (std::exchange(state_, State::Loading) == State::Loading) return;
    const auto take = [this](std::optional<GameActionsInfoResponse> answer) {
        state_ = answer ? State::Loaded : State::Error;
        // Once set, this stays true even if a later load fails.
        is_initialized_ |= answer.has_value();
        if (answer) actions_ = std::move(answer->user_game_actions);
        // The state is settled and the queue emptied before the callbacks run, so one of them may
        // call LoadActions again and begin a new load. After a failure they get the previous list;
        // only State tells the difference.
        for (const ListCallback& waiter : std::exchange(waiting_for_list_, {}))
            if (waiter) waiter(actions_);
        Updated.Raise();
    };
    Ask<GameActionsInfoResponse>(client_, Protocol<GameActionsInfoResponse>(client_, "in.get_user_game_actions_info"),
                                 take);
}

GameActionsProvider::Action GameActionsProvider::GetAction(const std::string& id) const {
    const auto action = std::ranges::find(actions_, id, &UserGameActionModel::game_action_uid);
    return action == actions_.end() ? Action() : *action;
}

void GameActionsProvider::Reload(const std::string& id, ActionCallback callback) {
    LoadActions([this, id, callback](const Actions&) {
        if (callback) callback(GetAction(id));
    });
}

void GameActionsProvider::GetOrLoadAction(const std::string& id, ActionCallback callback) {
    const Action action = GetAction(id);
    // A known action is answered within this call, but only while the list counts as loaded.
    // During a load or after a failed one, the answer comes from a new list.
    if (!action || state_ != State::Loaded) return Reload(id, std::move(callback));
    if (callback) callback(action);
}

void GameActionsProvider::GetOrStartAction(const std::string& id, ActionCallback callback) {
    if (!callback) callback = [](const Action&) {};
    GetOrLoadAction(id, [this, id, callback](const Action& action) {
        // An action that is finished or missing from the list is started. The reload is needed
        // because a start leaves the list unchanged, and the callback gets no value if the start
        // was refused or the action is still missing.
        if (action && !action->IsFinished()) return callback(action);
        StartAction(id, [this, id, callback](bool has_started) {
            has_started ? Reload(id, callback) : callback(std::nullopt);
        });
    });
}

void GameActionsProvider::StartAction(const std::string& id, SuccessCallback callback) {
    Change(start_request, id, std::move(callback));
}

void GameActionsProvider::FinishAction(const std::string& id, SuccessCallback callback) {
    Change(finish_request, id, std::move(callback));
}

void GameActionsProvider::Change(const std::string& request, const std::string& id, SuccessCallback callback) {
    // The key holds the request's name too, so a start and a finish of one action don't share an
    // answer. Only the first caller of a pair sends.
    auto& waiting = waiting_for_change_[{request, id}];
    waiting.push_back(std::move(callback));
    if (waiting.size() > 1) return;
    const auto take = [this, request, id](const HttpResponse& response) {
        // The queue leaves the map before its callbacks run; one that repeats the request then
        // sends a new one instead of growing the list being walked.
        const auto answered = waiting_for_change_.extract({request, id});
        if (request == start_request && response.ResponseCode() == ActionNotExistsRc)
            IsError(logger_.get(), this).Log("StartAction not exists action with id=" + id);
        for (const SuccessCallback& waiter : answered.mapped())
            if (waiter) waiter(response.ResponseCode() == 0);
    };
    PatientRequest(client_, Protocol(client_, request).AddParameter("game_action_uid", id))
        .OnRequestComplete(take)
        .Run();
}

bool GameActionsProvider::ChangeProgressLocal(const std::string& id, int progress) {
    const auto action = std::ranges::find(actions_, id, &UserGameActionModel::game_action_uid);
    if (action == actions_.end()) return false;
    // This changes only the copy in memory, and listeners run before the function returns.
    action->progress = progress;
    Updated.Raise();
    return true;
}

void SendShiftProgress(IRlvManager& client, const Logger& logger, const std::string& id, int shift,
                       std::function<void(std::optional<int>)> callback) {
    const auto take = [logger, id, callback](const HttpResponse& response) {
        // The answer's own code: the HTTP status 500 of a server in trouble must not cost the player any score.
        const auto* answer = std::any_cast<GameActionProgressResponse>(&response.Data.Body.Object());
        // The 0 counts as delivered, so SyncDeltas drops the increments; without a value it would
        // repeat them for an action that doesn't exist.
        if (answer && answer->rc == ActionUidNotExists) {
            IsError(logger.get(), "ProgressRequestFactory").LogFormat("Action id=({0}) is not exists", id);
            return callback(0);
        }
        // A body of another type makes `answer` null and gives no value, as do a code other than 0
        // and a negative progress.
        const bool is_delivered = answer && answer->IsValid() && answer->rc == 0 && answer->progress >= 0;
        callback(is_delivered ? std::optional(answer->progress) : std::nullopt);
    };
    auto protocol = Protocol<GameActionProgressResponse>(client, "in.set_game_action_progress");
    protocol.AddParameter("game_action_uid", id).AddParameter("shift_progress", shift);
    PatientRequest(client, protocol).OnRequestComplete(take).Run();
}

} // namespace cross_promo::magic_bonus
