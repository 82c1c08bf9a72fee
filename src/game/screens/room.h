// The screens that the player sees all the time, a folder for each.
#pragma once

#include "engine/base/room.h"

namespace screens {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens
