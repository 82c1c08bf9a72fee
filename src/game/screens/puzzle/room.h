// The screen on which levels are played. Begin reading with game_scenario.h.
#pragma once

#include "engine/base/room.h"

namespace screens::puzzle {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::puzzle
