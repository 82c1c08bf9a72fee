// Boards without content, for tests and tools.
#pragma once

#include "engine/scene/world.h"
#include "game/sudoku/board/board.h"

namespace sudoku::board {

// Builds a board that is ready for `GenerateCells` or `SetPuzzle`. Its level lasts ten minutes, and half the cells are
// given. The cells are invisible.
SudokuGameLevelView& BuildBoard(engine::scene::World& world, shapes::SudokuLevelGridType grid_type,
                                shapes::SudokuLevelGridOverlapType overlap_type = {});

} // namespace sudoku::board
