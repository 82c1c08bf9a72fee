#pragma once

#include "engine/base/container.h"

namespace composition {

// Registers the values that conditions in configs and the analytics may ask the game for.
void RegisterDynamicProperties(engine::Container& services);

} // namespace composition
