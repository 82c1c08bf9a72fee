/*
 * Runs delayed actions and routines on a host component that is fetched on first need. A delayed
 * action becomes a routine that waits in game or real time and then calls it.
 */
#include "game/game_foundation/commands/async_processor.h"

#include "engine/scene/world.h"
#include "library/core/runtime/application.h"

namespace game_foundation::commands {

static engine::Routine Delay(float seconds, std::function<void()> action, IAsyncProcessor::Time time) {
    if (time == IAsyncProcessor::Time::Game)
        co_await engine::Seconds(seconds);
    else
        co_await engine::RealSeconds(seconds);
    action();
}

engine::scene::Component* AsyncProcessor::Host() {
    // The flag is set only once a world exists, so earlier calls try again later, while a host
    // that is gone is not replaced.
    if (engine::scene::World::Current() && !std::exchange(has_host_, true))
        host_ = core::runtime::FrameHostHelper::GetOrCreate();
    return host_.Get();
}

void AsyncProcessor::ProcessWithDelay(float seconds, std::function<void()> action, Time time) {
    StartRoutine(Delay(seconds, std::move(action), time));
}

IAsyncProcessor::RoutineId AsyncProcessor::StartRoutine(engine::Routine routine) {
    engine::scene::Component* const host = Host();
    return host ? host->StartRoutine(std::move(routine)) : 0;
}

void AsyncProcessor::StopRoutine(RoutineId id) {
    // Uses the stored reference, because stopping a routine needs no new host.
    if (host_) host_->StopRoutine(id);
}

} // namespace game_foundation::commands
