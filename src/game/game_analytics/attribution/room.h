// The game's side of the attribution module.
#pragma once

#include "engine/base/room.h"

namespace game_analytics::attribution {

void RegisterServices(engine::Container& services);

} // namespace game_analytics::attribution
