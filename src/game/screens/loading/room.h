// The loading screens: one that is shown while the game starts, and the cover between two screens.
#pragma once

#include "engine/base/room.h"

namespace screens::loading {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::loading
