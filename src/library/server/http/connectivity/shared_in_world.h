// What all web clients of the application have in common.
#pragma once

#include "engine/scene/world.h"

namespace server::http {

// Made when it is first asked for. It lasts as long as the world, or anybody who holds it.
template <class T>
std::shared_ptr<T> SharedInWorld() {
    struct Keeper {
        explicit Keeper(engine::scene::World&) {}
        std::shared_ptr<T> shared = std::make_shared<T>();
    };
    engine::scene::World* const world = engine::scene::World::Current();
    if (!world) throw engine::StateError("a web client needs a running application");
    return world->Part<Keeper>().shared;
}

} // namespace server::http
