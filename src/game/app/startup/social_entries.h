#pragma once

#include "engine/base/room.h"

namespace app::startup {

// Those that start the social network's library, and tell it whether it may track the player.
void AddSocialEntries(engine::Container& services);

} // namespace app::startup
