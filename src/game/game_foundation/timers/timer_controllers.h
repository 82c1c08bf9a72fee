// Countdowns on the one-second tick, put right by the clock when the player comes back to the game.
#pragma once

#include <optional>

#include "game/game_foundation/clock/clock.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/game_foundation/timers/timers.h"

namespace game_foundation::timers {

// A timer that stops when it expires, and counts the time that the player was away.
class TimerController : public ITimerController {
public:
    TimerController(engine_events::IEngineEventRaiser& event_raiser, clock::ITimeProvider& clock)
        : event_raiser_(event_raiser), clock_(clock) {}

    TimerController& DontAddTimeSpentOutOfFocus();
    // The timer goes on below zero and expires again with every tick.
    TimerController& DontAutoStopOnExpire();
    // Only its ticks pause: the time away is still taken off when the player comes back.
    TimerController& PauseWhileOutOfFocus();

    using ITimerController::Start;
    void Start(engine::TimeSpan time_left) override;
    void Restart(engine::TimeSpan time_left) override;
    void Stop() override;
    void Pause(const models::Holder& holder) override { pause_holders_.Add(holder); }
    void Resume(const models::Holder& holder) override { pause_holders_.Remove(holder); }
    bool IsPaused() const override { return pause_holders_.IsHeld(); }

    bool IsActive() const override { return is_active_; }
    bool IsCompleted() const override { return time_left_.Value() == engine::TimeSpan(); }
    bool Interrupted() const override { return interrupted_; }
    engine::TimeSpan TotalTime() const override { return total_time_; }
    TimeToken& TimeLeftToken() override { return time_left_; }

protected:
    void Begin(engine::TimeSpan time_left);
    void Count(engine::TimeSpan passed);
    void End();
    virtual void ListenToTick();
    virtual void Expire();

    bool stops_on_expire_ = true;
    ui_framework::values::DynamicValueModel<bool> is_active_token_;
    // Expires with the timer, so that code can tell after a call-back whether the timer still exists.
    const std::shared_ptr<void> life_ = std::make_shared<bool>();

private:
    void OnFocus(bool has_focus);

    engine_events::IEngineEventRaiser& event_raiser_;
    clock::ITimeProvider& clock_;
    engine::Subscription tick_, focus_;
    ui_framework::values::DynamicValueModel<engine::TimeSpan> time_left_;
    engine::TimeSpan total_time_;
    models::Holders pause_holders_;
    bool is_active_ = false;
    bool interrupted_ = false;
    bool counts_time_away_ = true;
    bool pauses_while_away_ = false;
    std::optional<engine::DateTime> away_since_;
    // The time that ticks have counted while the game had no focus.
    engine::TimeSpan counted_while_away_;
};

// A timer that is still active, with its time at or below zero, while it raises `Expired`.
class TimerControllerNotAutoStop final : public TimerController {
public:
    enum class OnExpire { GoOn, Stop };
    TimerControllerNotAutoStop(engine_events::IEngineEventRaiser& event_raiser, clock::ITimeProvider& clock,
                               OnExpire on_expire)
        : TimerController(event_raiser, clock) {
        stops_on_expire_ = on_expire == OnExpire::Stop;
    }
    // Unlike `Start`, this leaves a paused timer paused.
    void Restart(engine::TimeSpan time_left) override { Begin(time_left); }
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsActiveToken() { return is_active_token_; }

private:
    void Expire() override;
};

// A timer that counts only the seconds which its owner gives to `Update`.
class ManualUpdateTimerController final : public TimerController {
public:
    using TimerController::TimerController;
    void Update(float seconds);

private:
    void ListenToTick() override {}
};

// Counts down to a time of the player's wall clock. From then on the timer expires with every tick until it is stopped.
class TargetTimerController final : public ITargetTimerController {
public:
    TargetTimerController(clock::ITimeProvider& clock, engine_events::IEngineEventRaiser& event_raiser)
        : clock_(clock), event_raiser_(event_raiser) {}

    void Start(engine::DateTime target_time) override;
    void Stop() override;

    bool IsActive() const override { return is_active_; }
    bool IsCompleted() const override { return is_completed_; }
    bool Interrupted() const override { return interrupted_; }
    engine::TimeSpan TotalTime() const override { return total_time_; }
    TimeToken& TimeLeftToken() override { return time_left_; }

private:
    void Update();

    clock::ITimeProvider& clock_;
    engine_events::IEngineEventRaiser& event_raiser_;
    engine::Subscriptions subscriptions_;
    ui_framework::values::DynamicValueModel<engine::TimeSpan> time_left_;
    engine::TimeSpan total_time_{std::numeric_limits<std::int64_t>::min()};
    engine::DateTime target_time_;
    // Replaced or released by a stop, by the next start and with the timer; a call-back may cause any of them.
    std::shared_ptr<void> run_;
    bool is_active_ = false;
    bool is_completed_ = false;
    bool interrupted_ = false;
};

// Counts the seconds since its start.
class PassedTimeController {
public:
    explicit PassedTimeController(engine_events::IEngineEventRaiser& event_raiser) : event_raiser_(event_raiser) {}

    // Does nothing while the counter is running.
    void Start();
    // `PassedTime` keeps its value.
    void Stop() { tick_ = {}; }
    void Pause() { is_paused_ = true; }
    void Resume() { is_paused_ = false; }
    TimeToken& PassedTime() { return passed_time_; }

private:
    engine_events::IEngineEventRaiser& event_raiser_;
    engine::Subscription tick_;
    ui_framework::values::DynamicValueModel<engine::TimeSpan> passed_time_;
    bool is_paused_ = false;
};

} // namespace game_foundation::timers
