// The game's side of the analytics hub: what it hears, and where its events go.
#pragma once

#include "engine/base/room.h"

namespace game_analytics::hub {

void RegisterServices(engine::Container& services);

} // namespace game_analytics::hub
