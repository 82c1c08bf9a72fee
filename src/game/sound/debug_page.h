// The debug menu's page about the mixer and the clips.
#pragma once

#include "engine/base/room.h"

namespace sound {

void AddDebugPage(engine::Container& services);

} // namespace sound
