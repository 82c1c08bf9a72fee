#include "game/events/reset_countdown.h"

namespace events {

engine::DateTime NextResetAfter(engine::DateTime moment, int time_of_day_in_seconds) {
    const engine::DateTime that_day = moment.Date() + engine::TimeSpan::Seconds(time_of_day_in_seconds);
    return moment < that_day ? that_day : that_day + engine::TimeSpan::Days(1);
}

bool RepairMomentAhead(engine::DateTime& moment, engine::DateTime now) {
    if (moment - now <= engine::TimeSpan::Days(1)) return false;
    moment = now;
    return true;
}

void ResetCountdown::Start(engine::DateTime reset, std::function<void()> on_expired) {
    Stop();
    end_ = reset;
    timer_ = std::make_shared<game_foundation::timers::TargetTimerController>(clock_, ticks_);
    timer_->Start(reset);
    expiry_ = timer_->Expired.Subscribe(std::move(on_expired));
    token_.SetValue(timer_);
}

void ResetCountdown::Stop() {
    expiry_ = {};
    if (const auto timer = std::exchange(timer_, nullptr)) timer->Stop();
    token_.SetValue(nullptr);
}

} // namespace events
