// What the program knows of itself before any player: switches, versions, and the set-up of the library modules.
#pragma once

#include "engine/base/room.h"

namespace app::config {

void RegisterServices(engine::Container& services);

} // namespace app::config
