// Three small modules that tell the others about this device: its push token, the ids under which the maker's other
// applications know it, and what its operating system says.
#pragma once

#include "engine/base/room.h"

namespace device_services {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace device_services
