// Where the player has been: how many sessions here, and how far on another device.
#pragma once

#include "engine/base/room.h"

namespace app::player {

void RegisterServices(engine::Container& services);

} // namespace app::player
