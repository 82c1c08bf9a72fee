/*
 * Declares the function that adds this room's services to the container.
 */
#pragma once

#include "engine/base/room.h"

namespace game_analytics::offline {

void RegisterServices(engine::Container& services);

} // namespace game_analytics::offline
