// Counts the player's sessions, and lets players of the previous edition choose between two progresses.
#pragma once

#include "engine/base/room.h"

namespace app::player {

void RegisterServices(engine::Container& services);

} // namespace app::player
