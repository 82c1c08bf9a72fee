// The first window of the game.
#pragma once

#include "engine/base/room.h"

namespace screens::start {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::start
