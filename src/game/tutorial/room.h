#pragma once

#include "engine/base/room.h"

namespace tutorial {

void RegisterServices(engine::Container& services);

} // namespace tutorial
