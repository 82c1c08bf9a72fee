// Attribution: how the game came to this device, and what it earns here. Its users begin at `apps_flyer.h`.
#pragma once

#include "engine/base/room.h"

namespace apps_flyer {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace apps_flyer
