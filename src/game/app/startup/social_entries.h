#pragma once

#include "engine/base/room.h"

namespace app::startup {

// The one that tells the social network's library whether it may track the player.
void AddSocialEntries(engine::Container& services);

} // namespace app::startup
