// The level map: the campaign as a walk through the grove.
#pragma once

#include "engine/base/room.h"

namespace sudoku::level_map {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace sudoku::level_map
