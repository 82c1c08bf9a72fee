// Countdowns, as their owners and the views see them. Whoever needs one makes it from timer_controllers.h.
#pragma once

#include "engine/base/time.h"
#include "game/game_foundation/models/holders.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace game_foundation::timers {

using TimeToken = ui_framework::values::IDynamicValueModelReadonly<engine::TimeSpan>;

// What a view needs of a countdown.
class ITimerControllerReadOnly {
public:
    ITimerControllerReadOnly() = default;
    ITimerControllerReadOnly(const ITimerControllerReadOnly&) = delete;
    virtual ~ITimerControllerReadOnly() = default;

    engine::Event<> Started;
    engine::Event<> Expired;
    virtual bool IsActive() const = 0;
    // Whether no time is left, which is also so before the first start.
    virtual bool IsCompleted() const = 0;
    // Whether the timer was stopped before it expired.
    virtual bool Interrupted() const = 0;
    // The time that the timer was last started with.
    virtual engine::TimeSpan TotalTime() const = 0;
    // The time left. It is below zero when the timer ran out while the player was away, until the next tick.
    virtual TimeToken& TimeLeftToken() = 0;
};

class ITimerController : public ITimerControllerReadOnly {
public:
    // Does nothing while the timer is active.
    virtual void Start(engine::TimeSpan time_left) = 0;
    void Start(int seconds_left) { Start(engine::TimeSpan::Seconds(seconds_left)); }
    virtual void Restart(engine::TimeSpan time_left) = 0;
    virtual void Stop() = 0;

    // The timer is paused until everybody who paused it has resumed it, or until its next start.
    virtual void Pause(const models::Holder& holder) = 0;
    virtual void Resume(const models::Holder& holder) = 0;
    virtual bool IsPaused() const = 0;
};

class ITargetTimerController : public ITimerControllerReadOnly {
public:
    // `target_time` is a time of the player's wall clock.
    virtual void Start(engine::DateTime target_time) = 0;
    virtual void Stop() = 0;
};

} // namespace game_foundation::timers
