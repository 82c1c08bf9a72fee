// The countdown of a level.
#pragma once

#include "game/game_foundation/timers/timer_controllers.h"
#include "game/tutorial/api/graph_scenarios.h"

namespace sudoku::level {

// Waits while a scene of the tutorial plays.
class SudokuGameLevelTimerController final : public game_foundation::timers::TimerController {
public:
    SudokuGameLevelTimerController(game_foundation::engine_events::IEngineEventRaiser& event_raiser,
                                   game_foundation::clock::ITimeProvider& clock,
                                   tutorial::graph::ITutorialGraphScenarioController& tutorial);

    // At every pause, paused or not.
    engine::Event<> Paused;
    // Nobody pauses it any more.
    engine::Event<> Resumed;
    // Before its end.
    engine::Event<> Stopped;

    using ITimerController::Start;
    void Start(engine::TimeSpan time_left) override;
    void Stop() override;
    void Pause(const game_foundation::models::Holder& holder) override;
    void Resume(const game_foundation::models::Holder& holder) override;

    // What it was last started with, or waits to start with.
    engine::TimeSpan TotalTime() const override { return waiting_time_.value_or(TimerController::TotalTime()); }
    // What the player has left, also while it waits to start.
    engine::TimeSpan TimeToPlay() { return waiting_time_.value_or(TimeLeftToken().Value()); }

private:
    tutorial::graph::ITutorialGraphScenarioController& tutorial_;
    std::optional<engine::TimeSpan> waiting_time_;
    engine::Subscriptions scenarios_;
};

} // namespace sudoku::level
