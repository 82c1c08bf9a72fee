/*
 * Finds the next daily reset and runs one countdown towards it, shared with watchers through a
 * token.
 */
#include "game/events/reset_countdown.h"

namespace events {

// For 21600 seconds, 05:59 gives 06:00 today, but exactly 06:00 gives tomorrow: the result is
// always later than `moment`.
engine::DateTime NextResetAfter(engine::DateTime moment, int time_of_day_in_seconds) {
    const engine::DateTime that_day = moment.Date() + engine::TimeSpan::Seconds(time_of_day_in_seconds);
    return moment < that_day ? that_day : that_day + engine::TimeSpan::Days(1);
}

void ResetCountdown::Start(engine::DateTime reset, std::function<void()> on_expired) {
    Stop();
    end_ = reset;
    timer_ = std::make_shared<game_foundation::timers::TargetTimerController>(clock_, ticks_);
    timer_->Start(reset);
    watching_ += timer_->Expired.Subscribe(std::move(on_expired));
    watching_ += timer_->TimeLeftToken().Changed.Subscribe([this](engine::TimeSpan left) {
        if (left > engine::TimeSpan::Days(2)) FoundWrongClock.Raise();
    });
    // Published last, when `End()` and `IsRunning()` already fit the new timer.
    token_.SetValue(timer_);
}

void ResetCountdown::Stop() {
    // Subscriptions go first, so stopping the timer calls nobody back.
    watching_ = {};
    if (const auto timer = std::exchange(timer_, nullptr)) timer->Stop();
    token_.SetValue(nullptr);
}

} // namespace events
