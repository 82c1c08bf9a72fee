// What answers here in place of the outside world: servers and other companies. It sees the engine's ports only.
#pragma once

#include "engine/base/room.h"

namespace stand_ins {

void RegisterServices(engine::Container& services);

} // namespace stand_ins
