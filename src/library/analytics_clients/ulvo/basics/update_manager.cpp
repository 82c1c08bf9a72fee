/*
 * Passes the world's pause, focus and quit events on to the client, and owns the routines that run
 * for it. Focus and quit are passed on from the start, pause only once the first routine has seen
 * a new frame.
 */
#include "library/analytics_clients/ulvo/basics/update_manager.h"

#include "engine/scene/world.h"

namespace ulvo {

UMDUpdateManager::UMDUpdateManager() {
    engine::scene::World* const world = engine::scene::World::Current();
    if (!world) throw engine::StateError("UlVOClient needs a running application");
    subscriptions_ += world->PauseChanged.Subscribe(this, &UMDUpdateManager::HearPause);
    subscriptions_ +=
        world->FocusChanged.Subscribe([this](bool has_focus) { ApplicationFocus.RaiseToEach(has_focus); });
    subscriptions_ += world->Quitting.Subscribe([this] { ApplicationQuit.RaiseToEach(); });
    StartRoutine(BecomeReady());
}

void UMDUpdateManager::StartRoutine(engine::Routine routine) {
    routine.Start();
    routines_.push_back(std::move(routine));
    // Also removes the routine just added if it ended in its first step.
    std::erase_if(routines_, std::mem_fn(&engine::Routine::IsDone));
}

bool UMDUpdateManager::IsPlayerAway() {
    const engine::scene::World* const world = engine::scene::World::Current();
    if (!world) return false;
    return world->IsQuitting() || ((!world->HasFocus() || world->IsPaused()) && !world->runs_without_focus);
}

engine::Routine UMDUpdateManager::BecomeReady() {
    co_await engine::NextFrame();
    is_ready_ = true;
}

void UMDUpdateManager::HearPause(bool is_paused) {
    // While not ready, `last_pause_` stays empty. Empty differs from both true and false, so the
    // first report after that is raised whatever it says.
    if (is_ready_ && std::exchange(last_pause_, is_paused) != is_paused) ApplicationPause.RaiseToEach(is_paused);
}

} // namespace ulvo
