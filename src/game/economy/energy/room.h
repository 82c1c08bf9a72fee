#pragma once

#include "engine/base/room.h"

namespace economy::energy {

void RegisterServices(engine::Container& services);

} // namespace economy::energy
