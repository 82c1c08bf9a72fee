// The main menu, which lies over the level map.
#pragma once

#include "engine/base/room.h"

namespace screens::main_menu {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::main_menu
