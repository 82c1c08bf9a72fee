// The settings, in the main menu and during a level, and the choice of a language.
#pragma once

#include "engine/base/room.h"

namespace screens::settings {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::settings
