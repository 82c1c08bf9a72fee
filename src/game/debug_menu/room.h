#pragma once

#include "engine/base/room.h"

namespace debug_menu {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace debug_menu
