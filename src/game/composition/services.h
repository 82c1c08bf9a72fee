#pragma once

#include "engine/base/container.h"

namespace composition {

// Those of every room. The application's own and the assets must be there already.
void RegisterServices(engine::Container& services);

} // namespace composition
