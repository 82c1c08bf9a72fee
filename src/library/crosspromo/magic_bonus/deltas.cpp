/*
 * Keeps the increments of the score in one JSON record and sends them to the backend as a single
 * shift. AddDelta stores an increment at once; ScheduleSendDeltas runs a loop that asks for the
 * action's id, stamps and sums what is waiting, sends the sum, and removes what was confirmed. The
 * loop ends when the sum is 0 or no id is given.
 */
#include "library/crosspromo/magic_bonus/deltas.h"

#include "engine/data/json.h"
#include "library/crosspromo/magic_bonus/game_actions.h"

namespace cross_promo::magic_bonus {

using namespace core::logging;

// --- on the device ---

void MagicBonusDataStorage::Load() {
    const std::string text = storage_.Load(key);
    IsInfo(logger_.get(), this).LogFormat("Loaded local: ({0})", text);
    LocalSavingModel saved;
    try {
        if (!text.empty()) saved = engine::FromValue<LocalSavingModel>(engine::ReadJson(text));
    } catch (const engine::Error& error) {
        IsWarn(logger_.get(), this).LogFormat("Local data is damaged and skipped: {0}", error);
    }
    if (!saved.ServerUrl.empty() && saved.ServerUrl != server_url_)
        IsWarn(logger_.get(), this)
            .LogFormat("Loaded data for {0}, but current url={1}. Local data skipped!", saved.ServerUrl, server_url_);
    // Only the copy in memory is replaced here; the stored record stays until the next Save.
    model_ = saved.ServerUrl == server_url_ ? std::move(saved) : LocalSavingModel{.ServerUrl = server_url_};
}

void MagicBonusDataStorage::Save() {
    const std::string text = engine::WriteJson(engine::ToValue(GetOrLoadSavingModel()));
    storage_.Save(key, text);
    IsDebug(logger_.get(), this).Log("Saved local: " + text);
}

LocalSavingModel& MagicBonusDataStorage::GetOrLoadSavingModel() {
    if (!model_) Load();
    return *model_;
}

void MagicBonusDataStorage::AddDelta(const MagicBonusDeltaModel& delta) {
    GetSavedDeltas().push_back(delta);
    Save();
}

void MagicBonusDataStorage::ClearDeltas() {
    GetSavedDeltas().clear();
    Save();
}

void MagicBonusDataStorage::ClearSendedDeltas(std::uint32_t timestamp) {
    // An increment added while the answer was awaited still has the stamp 0 and stays: of the
    // stamps 0, 100 and 100, the time 100 removes the last two.
    const auto removed = std::erase_if(GetSavedDeltas(), [&](const MagicBonusDeltaModel& delta) {
        return delta.SendTimestamp >= 1 && delta.SendTimestamp <= timestamp;
    });
    if (removed == 0) return;
    IsInfo(logger_.get(), this)
        .LogFormat("Removed {0} deltas with sending timestamp {1}, left {2}", removed, timestamp,
                   GetSavedDeltas().size());
    Save();
}

// --- to the backend ---

void SyncDeltasController::ScheduleSendDeltas() {
    // A running loop needs no second one: it reads the list anew in each round and so finds later
    // increments.
    if (IsWaiting()) return;
    sync_ = SyncDeltas();
    sync_.Start();
}

engine::Routine SyncDeltasController::SyncDeltas() {
    for (Pauses pauses;;) {
        const std::string id = co_await action_id_();
        if (id.empty()) co_return IsWarn(logger_.get(), this).Log("actionId can't be null! SyncDeltas skipped");

        // A time of 0 would mean that the increments were never sent.
        const std::uint32_t timestamp = std::max(1u, SecondsFromUnixEra());
        // Increments of a failed round are stamped and counted again: if 3 and 4 were not accepted
        // and 5 was added since, the next shift is 12.
        const int shift = StampDeltas(timestamp);
        if (shift == 0) co_return storage_.ClearDeltas();
        storage_.Save();

        engine::Completion<std::optional<int>> answer;
        SendShiftProgress(client_, logger_, id, shift,
                          [answer](std::optional<int> progress) mutable { answer.TrySet(progress); });
        const std::optional<int> progress = co_await answer.Task();
        if (progress) {
            pauses.Reset();
            // The increments must be gone before the event: its listener leads to a check of
            // HasDeltas, which decides whether the action may be finished.
            storage_.ClearSendedDeltas(timestamp);
            DeltaSuccessDelivered.Raise(*progress);
        } else {
            DeltaNotDelivered.Raise();
            co_await engine::RealSeconds(pauses.Next());
        }
    }
}

int SyncDeltasController::StampDeltas(std::uint32_t timestamp) {
    int sum = 0;
    for (MagicBonusDeltaModel& delta : storage_.GetSavedDeltas()) {
        delta.SendTimestamp = timestamp;
        // The sum stops at the limit of int instead of overflowing.
        sum = engine::SaturatedSum(sum, delta.Delta);
    }
    return sum;
}

} // namespace cross_promo::magic_bonus
