// The attribution service: which advertisement has led to the install, and what the game earns on this device. To use
// it, begin at `apps_flyer.h`.
#pragma once

#include "engine/base/room.h"

namespace apps_flyer {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace apps_flyer
