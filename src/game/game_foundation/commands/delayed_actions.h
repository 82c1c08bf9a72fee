// Delayed actions and routines for objects that are no components.
#pragma once

#include <functional>

#include "engine/waiting/task.h"

namespace game_foundation::commands {

// Actions and routines outlive a change of the scene. Those that are pending when the program ends are dropped.
class IAsyncProcessor {
public:
    virtual ~IAsyncProcessor() = default;

    enum class Time { Game, Real };
    // The action never runs within the call or in the same frame.
    virtual void ProcessWithDelay(float seconds, std::function<void()> action, Time time = Time::Game) = 0;
    void ProcessInNextFrame(std::function<void()> action) { ProcessWithDelay(0, std::move(action)); }

    // Runs the first step at once. The answer is 0 when the routine is over already.
    using RoutineId = std::uint32_t;
    virtual RoutineId StartRoutine(engine::Routine routine) = 0;
    virtual void StopRoutine(RoutineId id) = 0;
};

// For tests: runs delayed actions at once, and no routines.
class StubAsyncProcessor final : public IAsyncProcessor {
public:
    void ProcessWithDelay(float, std::function<void()> action, Time) override {
        if (action) action();
    }
    RoutineId StartRoutine(engine::Routine) override { return 0; }
    void StopRoutine(RoutineId) override {}
};

} // namespace game_foundation::commands
