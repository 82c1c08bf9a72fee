// The countdown of a level.
#pragma once

#include "game/game_foundation/timers/timer_controllers.h"
#include "game/tutorial/api/graph_scenarios.h"

namespace sudoku::level {

// The countdown pauses while the tutorial plays a scene.
class SudokuGameLevelTimerController final : public game_foundation::timers::TimerController {
public:
    SudokuGameLevelTimerController(game_foundation::engine_events::IEngineEventRaiser& event_raiser,
                                   game_foundation::clock::ITimeProvider& clock,
                                   tutorial::graph::ITutorialGraphScenarioController& tutorial);

    // Raised at every call of `Pause`, even if the countdown was paused already.
    engine::Event<> Paused;
    // Raised when the last holder has called `Resume`.
    engine::Event<> Resumed;
    // Raised when the countdown is stopped, but not when it expires.
    engine::Event<> Stopped;

    using ITimerController::Start;
    void Start(engine::TimeSpan time_left) override;
    void Stop() override;
    void Pause(const game_foundation::models::Holder& holder) override;
    void Resume(const game_foundation::models::Holder& holder) override;

    // The time with which the countdown was last started, or will start after the tutorial's scene.
    engine::TimeSpan TotalTime() const override { return waiting_time_.value_or(TimerController::TotalTime()); }
    // The time that the player has left, also while the countdown waits to start.
    engine::TimeSpan TimeToPlay() { return waiting_time_.value_or(TimeLeftToken().Value()); }

private:
    tutorial::graph::ITutorialGraphScenarioController& tutorial_;
    std::optional<engine::TimeSpan> waiting_time_;
    engine::Subscriptions scenarios_;
};

} // namespace sudoku::level
