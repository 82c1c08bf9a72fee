#include "library/core/runtime/timers.h"

#include "engine/base/numbers.h"
#include "engine/scene/world.h"
#include "library/core/tasks/invoke_safe.h"

namespace core::runtime {

float TimeInfo::RealtimeStartupInSeconds() {
    const auto* const world = engine::scene::World::Current();
    return world ? world->RealTime() : 0;
}
int TimeInfo::RealtimeStartupInMs() { return engine::Saturated<int>(RealtimeStartupInSeconds() * 1000); }

TimerOnFrameLogic::TimerOnFrameLogic(float interval_in_seconds, std::function<void()> callback,
                                     std::function<int()> clock_in_ms)
    : callback_(std::move(callback)), clock_(std::move(clock_in_ms)) {
    // What is no length of time is refused like one below zero.
    SetIntervalInMs(std::isfinite(interval_in_seconds) ? engine::Saturated<int>(interval_in_seconds * 1000) : -1);
}

void TimerOnFrameLogic::SetIntervalInMs(int interval) {
    if (interval < 0)
        throw engine::ArgumentError("[TimerOnTask] Interval is below zero(" + engine::ToText(interval) + ")");
    interval_ = interval;
}

void TimerOnFrameLogic::Start() {
    if (!is_process_) Restart();
}

void TimerOnFrameLogic::Stop() {
    is_process_ = false;
    routine_ = {};
}

void TimerOnFrameLogic::Restart() {
    is_process_ = true;
    start_time_ = clock_();
    routine_ = Run();
    routine_.Start();
}

engine::Routine TimerOnFrameLogic::Run() {
    do co_await engine::NextFrame();
    while (std::int64_t(start_time_) + interval_ >= clock_());
    // A listener may start the timer again or end its life.
    const auto callback = callback_;
    Stop();
    tasks::InvokeSafe(OnEnd);
    tasks::InvokeSafe(callback);
}

} // namespace core::runtime
