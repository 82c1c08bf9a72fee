// Small windows for when something outside the game needs the player.
#pragma once

#include "engine/base/room.h"

namespace screens::system {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::system
