#pragma once

#include "engine/base/room.h"

namespace app::library_modules {

// Hands the modules that need nothing else of the game their ways to the device and to other companies.
void ConnectDeviceModules(engine::Container& services);

} // namespace app::library_modules
