// Runs actions, or returns objects to their pool, after a delay.
#pragma once

#include "engine/scene/scene_object.h"
#include "game/packs/api/loading.h"

namespace window_layer::motion {

// These end without calling `action` when `host` is destroyed. An empty action is allowed.
void ActionAfterFrame(engine::scene::Component& host, std::function<void()> action);
engine::scene::Component::RoutineId DoActionWithDelay(engine::scene::Component& host, float seconds,
                                                      std::function<void()> action);

// Returns a pooled object to its pool after `seconds`, or as soon as the token is cancelled.
void DestroyPoolManager(
    engine::scene::SceneObject& instance, float seconds,
    std::shared_ptr<packs::loading::ICancelToken> cancel_token = packs::loading::UniversalCancelToken::None());

// For an event at the end of an animation: returns the object to its pool.
class UiDestroyByAnimationComponent final : public engine::scene::Component {
public:
    void DestroyPool() { DestroyPoolManager(GetObject(), 0); }
    static void Describe(auto& type) { type.Operation("DestroyPool", &UiDestroyByAnimationComponent::DestroyPool); }
};

} // namespace window_layer::motion
