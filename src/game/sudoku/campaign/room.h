/*
 * Declares the function that registers the campaign's services in a container.
 */
#pragma once

#include "engine/base/room.h"

namespace sudoku::campaign {

void RegisterServices(engine::Container& services);

} // namespace sudoku::campaign
