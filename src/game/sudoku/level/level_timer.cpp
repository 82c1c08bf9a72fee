/*
 * Makes a countdown give way to tutorials. One that is active when a scenario starts is paused in
 * the name of the tutorial, and one that should start during a scenario waits in waiting_time_
 * until the scenario completes or stops.
 */
#include "game/sudoku/api/level_timer.h"

namespace sudoku::level {

SudokuGameLevelTimerController::SudokuGameLevelTimerController(
    game_foundation::engine_events::IEngineEventRaiser& event_raiser, game_foundation::clock::ITimeProvider& clock,
    tutorial::graph::ITutorialGraphScenarioController& tutorial)
    : TimerController(event_raiser, clock), tutorial_(tutorial) {
    scenarios_ += tutorial_.ScenarioStarted.Subscribe([this](const std::string&) {
        if (IsActive()) Pause(&tutorial_);
    });
    const auto go_on = [this](const std::string&) {
        if (IsActive()) return Resume(&tutorial_);
        // The waiting time is emptied before Start, so a second event cannot start the countdown
        // again. If another scenario is active by then, Start puts the time back to wait.
        if (const auto time = std::exchange(waiting_time_, {})) Start(*time);
    };
    scenarios_ += tutorial_.ScenarioCompleted.Subscribe(go_on);
    scenarios_ += tutorial_.ScenarioStopped.Subscribe(go_on);
}

void SudokuGameLevelTimerController::Start(engine::TimeSpan time_left) {
    waiting_time_.reset();
    // Only an inactive countdown waits; an active one is restarted at once, even during a
    // scenario.
    if (!IsActive() && tutorial_.HasActiveScenario())
        waiting_time_ = time_left;
    else
        TimerController::Start(time_left);
}

void SudokuGameLevelTimerController::Stop() {
    // Without this, the end of a scenario would start a countdown that has already been stopped.
    waiting_time_.reset();
    TimerController::Stop();
    Stopped.Raise();
}

void SudokuGameLevelTimerController::Pause(const game_foundation::models::Holder& holder) {
    TimerController::Pause(holder);
    Paused.Raise();
}

void SudokuGameLevelTimerController::Resume(const game_foundation::models::Holder& holder) {
    TimerController::Resume(holder);
    // Other holders may still keep the timer paused, so the event comes only once none does.
    if (!IsPaused()) Resumed.Raise();
}

} // namespace sudoku::level
