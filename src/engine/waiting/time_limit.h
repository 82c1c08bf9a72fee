// For work that may never end, such as that of another company's service.
#pragma once

#include "engine/waiting/task.h"
#include "engine/waiting/waits.h"

namespace engine {

// Whether the work has ended within so many seconds of real time. If not, it goes on, and nobody waits for it any more.
// What it throws in time is thrown here.
inline Task<bool> EndsWithin(float seconds, Task<> work) {
    const auto wait = [](float seconds) -> Task<> { co_await RealSeconds(seconds); };
    const Task<> limit = wait(seconds);
    co_await Until([&] { return work.IsDone() || limit.IsDone(); });
    if (!work.IsDone()) co_return false;
    co_await work;
    co_return true;
}

} // namespace engine
