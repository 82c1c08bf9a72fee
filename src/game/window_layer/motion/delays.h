// What happens a little later.
#pragma once

#include "engine/scene/scene_object.h"
#include "game/packs/api/loading.h"

namespace window_layer::motion {

// These end with their host. An action that is missing is left out.
void ActionAfterFrame(engine::scene::Component& host, std::function<void()> action);
engine::scene::Component::RoutineId DoActionWithDelay(engine::scene::Component& host, float seconds,
                                                      std::function<void()> action);

// Gives a copy back to its pool after so many seconds, or as soon as the token is cancelled.
void DestroyPoolManager(
    engine::scene::SceneObject& instance, float seconds,
    std::shared_ptr<packs::loading::ICancelToken> cancel_token = packs::loading::UniversalCancelToken::None());

// Lets an event of its animation give the object back to its pool.
class UiDestroyByAnimationComponent final : public engine::scene::Component {
public:
    void DestroyPool() { DestroyPoolManager(GetObject(), 0); }
    static void Describe(auto& type) { type.Operation("DestroyPool", &UiDestroyByAnimationComponent::DestroyPool); }
};

} // namespace window_layer::motion
