// What the daily puzzle and the wheel have in common: a day that begins at a time of the player's wall clock.
#pragma once

#include "game/events/api/reset_timer.h"
#include "game/game_foundation/timers/timer_controllers.h"

namespace events {

// The first moment after `moment` at which the clock shows that time of day.
engine::DateTime NextResetAfter(engine::DateTime moment, int time_of_day_in_seconds);

class ResetCountdown {
public:
    ResetCountdown(game_foundation::clock::ITimeProvider& clock,
                   game_foundation::engine_events::IEngineEventRaiser& ticks)
        : clock_(clock), ticks_(ticks) {}

    // The call-back comes with every tick from that moment on, until it stops the countdown or starts another.
    void Start(engine::DateTime reset, std::function<void()> on_expired);
    void Stop();
    bool IsRunning() const { return timer_ != nullptr; }
    // Raised when more than two days are left: the countdown began while the device's clock was ahead, and would keep
    // the feature closed until a date that was wrong. Its owner starts another.
    engine::Event<> FoundWrongClock;
    std::optional<engine::DateTime> End() const { return IsRunning() ? std::optional(end_) : std::nullopt; }
    ResetTimerValue& Token() { return token_; }

private:
    game_foundation::clock::ITimeProvider& clock_;
    game_foundation::engine_events::IEngineEventRaiser& ticks_;
    std::shared_ptr<game_foundation::timers::TargetTimerController> timer_;
    ui_framework::values::DynamicValueModel<ResetTimer> token_;
    engine::DateTime end_;
    engine::Subscriptions watching_;
};

} // namespace events
