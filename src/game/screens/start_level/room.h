// The window before a level of the campaign.
#pragma once

#include "engine/base/room.h"

namespace screens::start_level {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::start_level
