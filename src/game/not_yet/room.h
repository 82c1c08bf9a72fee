#pragma once

#include "engine/base/room.h"

namespace not_yet {

// Comes before the real ones: of two services of a type the last counts.
void RegisterServices(engine::Container& services);

} // namespace not_yet
