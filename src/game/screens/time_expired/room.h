// The window that offers more time, and the one that explains overlapping grids.
#pragma once

#include "engine/base/room.h"

namespace screens::time_expired {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::time_expired
