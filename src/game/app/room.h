#pragma once

#include "engine/base/room.h"

namespace app {

void RegisterServices(engine::Container& services);

} // namespace app
