#pragma once

#include "engine/base/container.h"

namespace game_foundation {

// The tick, delayed actions, the queue that starts the game, conditions, currencies and features.
void RegisterServices(engine::Container& services);

} // namespace game_foundation
