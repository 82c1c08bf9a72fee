#pragma once

#include "engine/base/room.h"

namespace game_foundation {

void RegisterTypes(engine::TypeList& types);
// The tick, delayed actions, the queue that starts the game, conditions, currencies and features.
void RegisterServices(engine::Container& services);

} // namespace game_foundation
