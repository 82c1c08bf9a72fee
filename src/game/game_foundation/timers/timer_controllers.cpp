#include "game/game_foundation/timers/timer_controllers.h"

namespace game_foundation::timers {

using engine::TimeSpan;

static constexpr TimeSpan one_second(TimeSpan::ticks_per_second);

TimerController& TimerController::DontAddTimeSpentOutOfFocus() {
    counts_time_away_ = false;
    return *this;
}
TimerController& TimerController::DontAutoStopOnExpire() {
    stops_on_expire_ = false;
    return *this;
}
TimerController& TimerController::PauseWhileOutOfFocus() {
    pauses_while_away_ = true;
    return *this;
}

void TimerController::Start(TimeSpan time_left) {
    if (is_active_) return;
    ListenToTick();
    focus_ = event_raiser_.EngineApplicationFocus.Subscribe(this, &TimerController::OnFocus);
    TimerController::Restart(time_left);
}

void TimerController::Restart(TimeSpan time_left) {
    interrupted_ = false;
    pause_holders_.Clear();
    Begin(time_left);
}

void TimerController::Begin(TimeSpan time_left) {
    total_time_ = time_left;
    is_active_ = true;
    away_since_.reset();
    const std::weak_ptr life = life_;
    time_left_.SetValue(time_left);
    if (!life.expired()) is_active_token_.SetValue(is_active_);
    if (!life.expired()) Started.Raise();
}

void TimerController::Stop() {
    interrupted_ = true;
    End();
}

void TimerController::End() {
    is_active_ = false;
    tick_ = {};
    focus_ = {};
    const std::weak_ptr life = life_;
    time_left_.SetValue(TimeSpan());
    if (!life.expired()) is_active_token_.SetValue(is_active_);
}

void TimerController::ListenToTick() {
    tick_ = event_raiser_.OneSecondPassed.Subscribe([this] { Count(one_second); });
}

void TimerController::Count(TimeSpan passed) {
    if (!is_active_ || IsPaused()) return;
    if (away_since_) counted_while_away_ = counted_while_away_ + passed;
    const std::weak_ptr life = life_;
    time_left_.SetValue(time_left_.Value() - passed);
    // A listener to the time may have stopped the timer.
    if (!life.expired() && is_active_ && time_left_.Value() <= TimeSpan()) Expire();
}

void TimerController::Expire() {
    const std::weak_ptr life = life_;
    if (stops_on_expire_) End();
    if (!life.expired()) Expired.Raise();
}

void TimerController::OnFocus(bool has_focus) {
    if (pauses_while_away_) has_focus ? Resume(this) : Pause(this);
    if (!counts_time_away_) return;
    if (!has_focus) {
        if (away_since_) return;
        away_since_ = clock_.GetUtcNowDateTime();
        counted_while_away_ = TimeSpan();
    } else if (away_since_) {
        const TimeSpan away = clock_.GetUtcNowDateTime() - *away_since_;
        away_since_.reset();
        // A clock that was set back meanwhile does not give the timer more time.
        time_left_.SetValue(time_left_.Value() - std::max(TimeSpan(), away - counted_while_away_));
    }
}

void TimerControllerNotAutoStop::Expire() {
    const std::weak_ptr life = life_;
    Expired.Raise();
    if (!life.expired() && stops_on_expire_) End();
}

void ManualUpdateTimerController::Update(float seconds) {
    Count(TimeSpan::Milliseconds(std::round(double(seconds) * 1000)));
}

void TargetTimerController::Start(engine::DateTime target_time) {
    target_time_ = target_time;
    const std::weak_ptr run = run_ = std::make_shared<bool>();
    Update();
    if (run.expired()) return;
    subscriptions_ = {};
    subscriptions_ += event_raiser_.OneSecondPassed.Subscribe(this, &TargetTimerController::Update);
    subscriptions_ += event_raiser_.EngineApplicationFocus.Subscribe([this](bool has_focus) {
        if (has_focus) Update();
    });
    is_active_ = true;
    is_completed_ = false;
    interrupted_ = false;
    total_time_ = time_left_.Value();
    Started.Raise();
}

void TargetTimerController::Stop() {
    run_ = nullptr;
    is_active_ = false;
    interrupted_ = true;
    subscriptions_ = {};
    time_left_.SetValue(TimeSpan());
}

void TargetTimerController::Update() {
    const TimeSpan left = target_time_ - clock_.GetNowDateTime();
    const std::weak_ptr run = run_;
    time_left_.SetValue(std::max(TimeSpan(), left));
    if (run.expired() || left > TimeSpan()) return;
    is_completed_ = true;
    Expired.Raise();
}

void PassedTimeController::Start() {
    if (tick_) return;
    passed_time_.SetValue(TimeSpan());
    tick_ = event_raiser_.OneSecondPassed.Subscribe([this] {
        if (!is_paused_) passed_time_.SetValue(passed_time_.Value() + one_second);
    });
}

} // namespace game_foundation::timers
