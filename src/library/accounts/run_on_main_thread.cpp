/*
 * Collects actions in a queue from any thread and runs them one by one in the update of a scene
 * object. The mutex is held only while an action is put in or taken out, never while it runs, so
 * an action can call `Execute` itself without a deadlock.
 */
#include "library/accounts/run_on_main_thread.h"

#include "engine/scene/world.h"
#include "library/core/tasks/invoke_safe.h"

namespace accounts {

RunOnMainThread& RunOnMainThread::Instance() {
    static std::mutex creation;
    static engine::Ref<RunOnMainThread> instance;
    const std::lock_guard lock(creation);
    if (!instance) {
        auto* const world = engine::scene::World::Current();
        if (!world) throw engine::StateError("there is no world for RunOnMainThread");
        auto& object = world->New("RunOnMainThread");
        object.KeepAcrossScenes();
        instance = object.Add<RunOnMainThread>();
    }
    return *instance;
}

void RunOnMainThread::Execute(std::function<void()> action) {
    const std::lock_guard lock(mutex_);
    // An empty function is dropped, because `Update` takes an empty result of `TakeNext` as the
    // end of the queue.
    if (action) actions_.push_back(std::move(action));
}

void RunOnMainThread::Update(float) {
    while (const auto action = TakeNext()) core::tasks::InvokeSafe(action);
}

std::function<void()> RunOnMainThread::TakeNext() {
    const std::lock_guard lock(mutex_);
    if (actions_.empty()) return {};
    auto action = std::move(actions_.front());
    actions_.pop_front();
    return action;
}

} // namespace accounts
