/*
 * Measures real time and runs timers as routines that look at their clock once a frame. `Start`
 * and `Restart` set the running flag and begin a routine; `Stop` clears both. A timer that reaches
 * its end stops itself, raises `OnEnd` and then calls its callback.
 */
#include "library/core/runtime/timers.h"

#include "engine/base/numbers.h"
#include "engine/scene/world.h"
#include "library/core/tasks/invoke_safe.h"

namespace core::runtime {

using engine::TimeSpan;

static std::int64_t InMs(TimeSpan span) { return span.Ticks() / (TimeSpan::ticks_per_second / 1000); }

float TimeInfo::RealtimeStartupInSeconds() {
    const auto* const world = engine::scene::World::Current();
    // Reads zero while there is no current world.
    return world ? world->RealTime() : 0;
}
std::int64_t TimeInfo::RealtimeStartupInMs() { return InMs(RealtimeStartup()); }
TimeSpan TimeInfo::RealtimeStartup() { return TimeSpan::Seconds(RealtimeStartupInSeconds()); }

ITimer::ITimer(TimeSpan interval, std::function<void()> callback, Clock clock)
    : callback_(std::move(callback)), clock_(std::move(clock)) {
    SetInterval(interval);
}

void ITimer::SetInterval(TimeSpan interval) {
    if (interval < TimeSpan())
        throw engine::ArgumentError("[TimerOnTask] Interval is below zero(" + engine::ToText(InMs(interval)) + ")");
    interval_ = interval;
}

void ITimer::Start() {
    if (!is_process_) Restart();
}

void ITimer::Stop() {
    is_process_ = false;
    routine_ = {};
}

void ITimer::Restart() {
    is_process_ = true;
    routine_ = Run();
    routine_.Start();
}

engine::Routine ITimer::Run() {
    const TimeSpan start = clock_(), first_interval = interval_;
    // Waits a frame before the first look, so even a zero interval never ends at once. The time
    // must exceed the interval: at exactly 100 of 100 ms it waits on.
    do co_await engine::NextFrame();
    while (clock_() - start <= (FollowsNewInterval() ? interval_ : first_interval));
    // A listener may start the timer again or destroy it.
    const auto callback = callback_;
    // Clears the running flag before anybody is told, because `Start` would do nothing for a
    // callback that wants another round.
    Stop();
    tasks::InvokeSafe(OnEnd);
    tasks::InvokeSafe(callback);
}

} // namespace core::runtime
