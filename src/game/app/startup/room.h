// The queue that starts the game, and those of its entries that belong to no feature.
#pragma once

#include "engine/base/room.h"

namespace app::startup {

void RegisterServices(engine::Container& services);

} // namespace app::startup
