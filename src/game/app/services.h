#pragma once

#include "engine/base/container.h"

namespace app {

// The game's clock and its event bus.
void RegisterServices(engine::Container& services);

} // namespace app
