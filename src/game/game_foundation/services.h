#pragma once

#include "engine/base/container.h"
#include "engine/scene/world.h"

namespace game_foundation {

// The tick, delayed actions and the queue that starts the game.
void RegisterServices(engine::Container& services, engine::scene::World& world);

} // namespace game_foundation
