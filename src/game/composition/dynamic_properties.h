#pragma once

#include "engine/base/container.h"

namespace composition {

// All that conditions and statistics may ask the rooms of the game.
void RegisterDynamicProperties(engine::Container& services);

} // namespace composition
