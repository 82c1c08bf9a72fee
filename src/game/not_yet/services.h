#pragma once

#include "engine/base/container.h"

namespace not_yet {

// Everything that stands in for a feature. Register the real ones after it: of two services of a type the last counts.
void RegisterServices(engine::Container& services);

} // namespace not_yet
