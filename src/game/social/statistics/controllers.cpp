/*
 * Turns game events into statistics. `Run` subscribes to the wallet, the boosters, the campaign or
 * the one-second tick, and the handlers pass changes through the base class to the facade. The two
 * controllers that deal in days also save a date under a key of their own, so that a restart does
 * not count the same day again.
 */
#include "game/social/statistics/controllers.h"

namespace social::statistics {

void GoldObtainedStatisticController::Run() {
    subscriptions +=
        wallet_.Coins().Updated.Subscribe([this](const auto& coins) { IncByRise(coins.old_value, coins.new_value); });
}

void GoldSpentStatisticController::Run() {
    // Old and new are swapped so that a fall counts: 100 to 70 coins adds 30, and a rise adds
    // nothing.
    subscriptions +=
        wallet_.Coins().Updated.Subscribe([this](const auto& coins) { IncByRise(coins.new_value, coins.old_value); });
}

void MagicEyeBoosterUsedStatisticController::Run() {
    subscriptions += boosters_.BoosterCountChanged.Subscribe([this](const auto& count) {
        if (count.booster_type == economy::boosters::BoosterType::MagicEye) IncByRise(count.new_value, count.old_value);
    });
}

void ScoreImprovedCountStatisticController::Run() {
    subscriptions += campaign_.LevelCompleted.Subscribe([this](const auto& win) {
        // A previous score of 0 does not count as one to improve on. Going from 500 to 700 adds 1,
        // not 200.
        if (win.previous_score > 0 && win.score > win.previous_score) IncValue(1);
    });
}

// --- days played ---

void DaysPlayedStatisticController::Run() {
    const engine::DateTime now = engine::Clock::LocalNow();
    if (last_played_date_.DayOfYear() == now.DayOfYear()) return;
    // Set before the count, because `IncValue` raises `MementoChanged` and a save made in answer
    // must already hold the new date.
    last_played_date_ = now;
    IncValue(1);
}

void DaysPlayedStatisticController::Serialize(IDataRepository& repository) const {
    repository.Put("last_player_date", last_played_date_);
}

bool DaysPlayedStatisticController::DeSerialize(const IDataRepository& repository) {
    last_played_date_ = repository.Get("last_player_date", engine::DateTime());
    return true;
}

// --- days in a row ---

void SolvedPuzzlesDaysRowStatisticController::Run() {
    subscriptions += campaign_.LevelCompleted.Subscribe([this](const auto&) { CountToday(); });
    subscriptions += ticks_.OneSecondPassed.Subscribe([this] { CheckRow(); });
    CheckRow();
}

void SolvedPuzzlesDaysRowStatisticController::CheckRow() {
    const engine::DateTime today = clock_.GetNowDateTime().Date();
    // Remembers today and leaves if it was checked already, so the tick does the work below once
    // per date.
    if (std::exchange(last_row_check_date_, today) == today) return;
    // After a win on the 10th, the row survives the 11th (difference 1) and ends on the 12th
    // (difference 2).
    if ((today - last_completed_puzzle_date_.Date()).TotalDays() <= 1) return;
    last_completed_puzzle_date_ = {};
    SetValue(0);
}

void SolvedPuzzlesDaysRowStatisticController::CountToday() {
    const engine::DateTime now = clock_.GetNowDateTime();
    if (last_completed_puzzle_date_.DayOfYear() == now.DayOfYear()) return;
    last_completed_puzzle_date_ = now;
    IncValue(1);
}

void SolvedPuzzlesDaysRowStatisticController::Serialize(IDataRepository& repository) const {
    repository.Put("last_completed_puzzle_date", last_completed_puzzle_date_);
}

bool SolvedPuzzlesDaysRowStatisticController::DeSerialize(const IDataRepository& repository) {
    last_completed_puzzle_date_ = repository.Get("last_completed_puzzle_date", engine::DateTime());
    return true;
}

} // namespace social::statistics
