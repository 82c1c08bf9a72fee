// The debug menu's page that ends the level on the screen, forces a puzzle, and finds levels by their type.
#pragma once

#include "engine/base/room.h"

namespace sudoku::debug {

void AddGamePage(engine::Container& services);

} // namespace sudoku::debug
