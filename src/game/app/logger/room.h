#pragma once

#include "engine/base/room.h"

namespace app::logger {

// The game's wishes for the diagnostic center, and the entries that put it to work.
void RegisterServices(engine::Container& services);

} // namespace app::logger
