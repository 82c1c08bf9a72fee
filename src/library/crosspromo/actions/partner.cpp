/*
 * Carries the progress of incoming actions from the game to the device and on to the backend.
 * `SetProgress` stores a value and then reports it; a report that fails is not repeated here, but
 * the next list that loads is compared with the stored records and the difference is sent. A
 * delivered report can in turn start another load, so loads, reports and `ScoreDelivered` form a
 * loop, which `reloads_after_delivery_` keeps going and `pauses_` slows down.
 */
#include "library/crosspromo/actions/partner.h"

namespace cross_promo::actions {

using namespace core::logging;

// --- reports ---

void PartnerActionsProgressController::ChangeLocalProgressAndSave(const std::string& id, int progress) {
    if (local_.TrySetTargetProgress(id, progress)) local_.Save();
}

void PartnerActionsProgressController::SendChangeProgress(const std::string& id, int progress) {
    // The entry marks the id as busy before the request goes out. If 3 is under way when 5 and
    // then 7 arrive, the entry holds sent 3 and target 7; 5 is skipped, and 7 follows once 3 is
    // accepted.
    const auto [report, is_new] = under_way_.try_emplace(id, UnderWay{.sent = progress, .target = progress});
    if (is_new)
        return requests_.SendProgress(id, progress, [this, id](int code) { OnSendScoreResponseHandled(id, code); });
    IsInfo(logger_.get(), this)
        .LogFormat("{0} sync previous score={1} in progress, next score={2} added to sync list", id,
                   report->second.sent, progress);
    report->second.target = progress;
}

void PartnerActionsProgressController::OnSendScoreResponseHandled(const std::string& id, int response_code) {
    // Taken out first, or `SendChangeProgress` below would find the id still busy and only change
    // the target without sending. The id must be under way, as `mapped` needs an entry.
    const auto [sent, target] = under_way_.extract(id).mapped();
    IsInfo(logger_.get(), this)
        .LogFormat("OnSendScoreResponseHandled progress={0}, isSynced={1}, requiresNewSync={2}, newProgress={3}", sent,
                   response_code == 0, sent != target, target);
    // A failure drops a newer target too. `ScoreDelivered` is held back until the last target has
    // been accepted.
    if (response_code != 0)
        IsWarn(logger_.get(), this)
            .LogFormat("OnSendScoreResponseHandled score={0} synchronization failed, rc={1}", sent, response_code);
    else if (sent == target)
        ScoreDelivered.Raise();
    else
        SendChangeProgress(id, target);
}

// --- one action ---

void IncomingActionProvider::SetProgress(int target) {
    // Progress is negative before the first report, so a target of 0 passes then.
    if (target <= data_.Progress)
        return IsInfo(logger_.get(), this)
            .LogFormat("SetProgress: target progress {0} must be greater than current progress {1}", target,
                       data_.Progress);
    data_.Progress = target;
    // Stored before listeners run and before the report is sent, so a failed request doesn't cost
    // the player the progress.
    progress_.ChangeLocalProgressAndSave(info_.ActionId, target);
    // If the target is 5 and a listener raises it to 7, the nested call has already reported 7.
    // Passing on 5 afterwards would set the pending target back.
    ProgressUpdated.Raise(*this);
    // A listener may have raised it further.
    progress_.SendChangeProgress(info_.ActionId, data_.Progress);
}

// Nothing is stored here, since the value comes from the stored records, which
// `SyncWithLocalActionsProgress` replaces afterwards.
void IncomingActionProvider::SyncProgress(int target) {
    IsInfo(logger_.get(), this)
        .LogFormat("Action {0} sync progress {1} to {2}", info_.ActionId, data_.Progress, target);
    data_.Progress = target;
    progress_.SendChangeProgress(info_.ActionId, target);
    ProgressUpdated.Raise(*this);
}

// --- the list ---

PartnerCrossPromo::PartnerCrossPromo(core::io::IDataStorage& storage, IRlvManager& client, Logger logger)
    : logger_(std::move(logger)),
      requests_(client),
      local_(storage, logger_),
      progress_(local_, client, logger_),
      deliveries_(progress_.ScoreDelivered.Subscribe(this, &PartnerCrossPromo::OnScoreDelivered)) {
    ListLocalActions();
}

engine::Task<PartnerCrossPromo*> PartnerCrossPromo::Update() {
    return update_.JoinOr([this] {
        state_ = State::Loading;
        requests_.LoadPartnerActions(std::bind_front(&PartnerCrossPromo::TakeList, this));
    });
}

void PartnerCrossPromo::TakeList(const std::optional<ActionLists>& answer) {
    state_ = answer ? State::Loaded : State::Error;
    // Each load makes new providers. One that the game still holds stays alive but is no longer in
    // the list.
    actions_.clear();
    if (answer) {
        for (const RawActionModel& raw : answer->partner_actions)
            actions_.push_back(std::make_shared<IncomingActionProvider>(raw, progress_, logger_));
        SyncWithLocalActionsProgress();
        local_.Save();
    } else {
        ListLocalActions();
    }
    // Completed only when state, list and records are in place, so whoever waits for the task
    // finds the new list.
    update_.Complete(this);
    Updated.Raise(*this);
}

void PartnerCrossPromo::ListLocalActions() {
    for (const IncomingActionLocalData& record : local_.Incoming())
        actions_.push_back(std::make_shared<IncomingActionProvider>(record.ToRawAction(), progress_, logger_));
}

void PartnerCrossPromo::SyncWithLocalActionsProgress() {
    reloads_after_delivery_ = false;
    LocalStorageController::Records records;
    for (const Action& action : actions_) {
        // A missing or negative record counts as 0. With backend 3 and stored 5, 5 is reported;
        // with backend 5 and stored 3, nothing is sent and the record becomes 5. Backend -1
        // without a record reports 0 and asks for a reload.
        const int stored = local_.TryFindProgress(action->Info().ActionId).value_or(0), local = std::max(0, stored);
        if (action->Data().Progress < local) {
            // Must come before `SyncProgress`, which overwrites the progress tested here.
            reloads_after_delivery_ |= action->Data().Progress < 0;
            action->SyncProgress(stored);
        }
        // The set is built anew from the loaded list, so records of actions that the backend no
        // longer lists disappear.
        records.push_back(IncomingActionLocalData::Of(action->Info(), std::max(action->Data().Progress, local)));
    }
    local_.Replace(std::move(records));
    if (reloads_after_delivery_) return;
    // Every action has been reported on, so the next round of reloads may start without a pause.
    has_reloaded_ = false;
    pauses_.Reset();
}

void PartnerCrossPromo::OnScoreDelivered() {
    // Clearing the flag lets one delivery start the reload; further deliveries of the same round
    // do nothing.
    if (!std::exchange(reloads_after_delivery_, false)) return;
    IsInfo(logger_.get(), this)
        .LogFormat("OnScoreDelivered init reloading, prevTask is completed={0}", !update_.IsRunning());
    reload_ = Reload();
    reload_.Start();
}

// The first reload runs at once, and later ones wait for the next pause until
// `SyncWithLocalActionsProgress` clears `has_reloaded_`.
engine::Routine PartnerCrossPromo::Reload() {
    // A backend that accepts the report and forgets it would otherwise be asked without a break.
    if (std::exchange(has_reloaded_, true)) co_await engine::RealSeconds(pauses_.Next());
    Update().Detach();
}

} // namespace cross_promo::actions
