#pragma once

#include "engine/base/container.h"

namespace app {

// The game's clock, its event bus and its packaged configs.
void RegisterServices(engine::Container& services);

} // namespace app
