/*
 * Waits in coroutines and then acts. Actions run as routines of their host component, whereas the
 * return to a pool is a detached task that has no host and watches the object itself.
 */
#include "game/window_layer/motion/delays.h"

#include "engine/scene/world.h"
#include "engine/waiting/waits.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace window_layer::motion {

using engine::scene::Component;
using engine::scene::SceneObject;
using packs::loading::ICancelToken;

namespace {

// `Wait` is built from `how_long`: `After<engine::Seconds>(action, 2)` waits for `Seconds(2)`.
template <class Wait>
engine::Routine After(std::function<void()> action, auto... how_long) {
    co_await Wait(how_long...);
    if (action) action();
}

engine::Task<> GiveBack(engine::Ref<SceneObject> instance, float seconds, std::shared_ptr<ICancelToken> cancel_token) {
    // The object may be destroyed during the wait, so it is tested again after each frame. With 0
    // seconds the loop is skipped and no frame is waited for.
    for (float passed = 0; instance && passed < seconds && !cancel_token->Cancel();) {
        // Counts scaled time, so the delay stands still while the time scale is zero.
        passed += instance->GetWorld().LastStep().scaled;
        co_await engine::EndOfFrame();
    }
    if (instance) ui_framework::pool::PoolManager::Current().Destroy(*instance);
}

} // namespace

void ActionAfterFrame(Component& host, std::function<void()> action) {
    host.StartRoutine(After<engine::EndOfFrame>(std::move(action)));
}

Component::RoutineId DoActionWithDelay(Component& host, float seconds, std::function<void()> action) {
    return host.StartRoutine(After<engine::Seconds>(std::move(action), seconds));
}

void DestroyPoolManager(SceneObject& instance, float seconds, std::shared_ptr<ICancelToken> cancel_token) {
    GiveBack(instance, seconds, std::move(cancel_token)).Detach();
}

} // namespace window_layer::motion
