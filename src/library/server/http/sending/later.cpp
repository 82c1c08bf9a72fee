/*
 * Waits in a coroutine that owns the callback, and reads the clock from the core's timers.
 */
#include "library/server/http/sending/later.h"

#include "library/core/runtime/timers.h"

namespace server::http {

// Takes its arguments by value, as they must last beyond the call that starts the wait.
static engine::Routine WaitAndCall(float seconds, std::function<void()> callback) {
    co_await engine::RealSeconds(seconds);
    callback();
}

engine::Routine CallAfter(float seconds, std::function<void()> callback) {
    engine::Routine routine = WaitAndCall(seconds, std::move(callback));
    routine.Start();
    return routine;
}

float Now() { return core::runtime::TimeInfo::RealtimeStartupInSeconds(); }

} // namespace server::http
