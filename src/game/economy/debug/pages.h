// The debug menu's pages about what the player has and is offered.
#pragma once

#include "engine/base/room.h"

namespace economy {

void AddDebugPages(engine::Container& services);

} // namespace economy
