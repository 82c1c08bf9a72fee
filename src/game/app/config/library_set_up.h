#pragma once

#include "engine/base/room.h"

namespace app::library_modules {

// The registry, the entry that begins all its modules, and the game's wishes for those that every feature needs.
void RegisterServices(engine::Container& services);

} // namespace app::library_modules
