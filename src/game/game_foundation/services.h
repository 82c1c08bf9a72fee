#pragma once

#include "engine/base/container.h"
#include "engine/scene/world.h"

namespace game_foundation {

// The tick, delayed actions, the queue that starts the game, conditions, currencies and features.
void RegisterServices(engine::Container& services, engine::scene::World& world);

} // namespace game_foundation
