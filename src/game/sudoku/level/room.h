/*
 * Declares the function that registers the level's services in a container.
 */
#pragma once

#include "engine/base/room.h"

namespace sudoku::level {

void RegisterServices(engine::Container& services);

} // namespace sudoku::level
