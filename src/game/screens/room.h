// The screens around the levels of the game, from the start window to the puzzle screen. Each has a folder of its own.
#pragma once

#include "engine/base/room.h"

namespace screens {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens
