/*
 * Ties the score, its delivery and the reward together. IncreaseScore stores an increment and
 * wakes the sync, which gets its action from PrepareGameAction. A delivered score is written into
 * the list of actions, whose update sets the score here and then either sends what is waiting or
 * checks whether the bonus is full. A full bonus is finished on the backend, and both the actions
 * and the reward are loaded again.
 */
#include "library/crosspromo/magic_bonus/logic.h"

namespace cross_promo::magic_bonus {

using namespace core::logging;

// Members are initialised in the order of their declaration, so logger_ must be declared before
// the members that copy it here.
MagicBonusLogic::MagicBonusLogic(const Config& config, core::io::IDataStorage& storage, IRlvManager& client,
                                 Logger logger)
    : collected_id_(config.MagicBonusCollectedActionId),
      logger_(std::move(logger)),
      storage_(storage, client.Parameters().GetServerUrl(), logger_),
      actions_(client, logger_),
      sync_(storage_, client, std::bind_front(&MagicBonusLogic::PrepareGameAction, this), logger_),
      reward_(config.MagicBonusProjectName, config.MagicBonusGlobalUsedActionId, client, actions_,
              std::bind_front(&MagicBonusLogic::ForceUpdate, this)),
      reward_subscription_(reward_.Updated.Subscribe(this, &MagicBonusLogic::OnRewardUpdated)) {
    score_subscriptions_ += actions_.Updated.Subscribe(this, &MagicBonusLogic::OnActionsUpdated);
    score_subscriptions_ += sync_.DeltaSuccessDelivered.Subscribe(this, &MagicBonusLogic::OnDeltasDelivered);
    // The action may have been finished unseen: by another game, or by a request whose answer was lost.
    score_subscriptions_ += sync_.DeltaNotDelivered.Subscribe([this] { actions_.LoadActions({}); });
}

void MagicBonusLogic::IncreaseScore(int progress) {
    // SyncDeltas takes a sum of 0 for an empty list and clears it, so an increment of -2 beside
    // one of 2 would lose both.
    if (progress < 1) return;
    storage_.AddDelta({.Delta = progress, .Timestamp = SecondsFromUnixEra()});
    sync_.ScheduleSendDeltas();
}

engine::Task<bool> MagicBonusLogic::ForceUpdate() {
    return reload_.JoinOr([this] {
        // Both loads get a copy of this callback, so the count is shared: 2, 1, 0. LoadActions
        // answers after a failure too, so the result true does not mean success.
        const auto answered = [this, missing = std::make_shared<int>(2)](const auto&...) {
            if (--*missing == 0) reload_.Complete(true);
        };
        actions_.LoadActions(answered);
        reward_.Load(answered);
    });
}

engine::Task<std::string> MagicBonusLogic::PrepareGameAction() {
    engine::Completion<std::string> id;
    actions_.GetOrStartAction(collected_id_, [id](const GameActionsProvider::Action& action) mutable {
        id.TrySet(action ? action->game_action_uid : "");
    });
    // The id is already there when a loaded list held the running action; then no load has to be
    // waited for.
    if (!id.IsDone()) {
        co_await id.Task();
        // The sync must still be waiting when the list tells of this load: if the action is not in it, that would begin
        // the next sync, and so on without a break.
        co_await engine::NextFrame();
    }
    co_return id.Task().Result();
}

void MagicBonusLogic::OnDeltasDelivered(int progress) {
    if (!actions_.ChangeProgressLocal(collected_id_, progress)) ForceUpdate().Detach();
}

void MagicBonusLogic::OnActionsUpdated() {
    const auto action = actions_.GetAction(collected_id_);
    // A finished action may still carry its old progress: 40 with a start at 100 and a finish at
    // 200 counts as 0.
    score_ = action && !action->IsFinished() ? action->progress : 0;
    if (storage_.HasDeltas())
        sync_.ScheduleSendDeltas();
    else
        CheckFinishProgressAction();
}

void MagicBonusLogic::OnRewardUpdated() {
    // With the list still loading, the check would be skipped, so this method runs again after the
    // load.
    if (actions_.State() == State::Loading) return actions_.LoadActions([this](const auto&) { OnRewardUpdated(); });
    CheckFinishProgressAction();
    Updated.Raise();
}

bool MagicBonusLogic::IsFull() const {
    const auto action = actions_.GetAction(collected_id_);
    return action && !action->IsFinished() && action->progress >= FinishMagicBonusProgress;
}

void MagicBonusLogic::CheckFinishProgressAction() {
    if (actions_.State() != State::Loaded || reward_.State() != State::Loaded) {
        IsWarn(logger_.get(), this)
            .LogFormat("CheckFinishProgressAction skipped actions={0}, reward={1}", actions_.State(), reward_.State());
    } else if (!IsFull()) {
        // Once the bonus is no longer full, the next full one is finished without a pause.
        has_tried_to_finish_ = false;
        finish_pauses_.Reset();
    } else if (finish_.IsDone()) {
        finish_ = FinishCollectedAction();
        finish_.Start();
    }
}

engine::Routine MagicBonusLogic::FinishCollectedAction() {
    // A backend that accepts the finish and lets the action run on would otherwise be asked without a break.
    if (std::exchange(has_tried_to_finish_, true)) co_await engine::RealSeconds(finish_pauses_.Next());
    // The list may have changed during the pause.
    if (!IsFull()) co_return;
    engine::Completion<bool> answer;
    actions_.FinishAction(collected_id_, [answer](bool is_finished) mutable { answer.TrySet(is_finished); });
    // The update is not awaited, so this routine has ended when the loads answer, and a bonus that
    // is still full can begin another try. After a refusal, the next update of the actions or the
    // reward does so.
    if (co_await answer.Task()) ForceUpdate().Detach();
}

} // namespace cross_promo::magic_bonus
