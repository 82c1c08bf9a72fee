// Boards without content, for tests and tools.
#pragma once

#include "engine/scene/world.h"
#include "game/sudoku/board/board.h"

namespace sudoku::board {

// Ready for `GenerateCells` or `SetPuzzle`, for a level of ten minutes in which half the cells are given. The cells
// have no looks.
SudokuGameLevelView& BuildBoard(engine::scene::World& world, shapes::SudokuLevelGridType grid_type,
                                shapes::SudokuLevelGridOverlapType overlap_type = {});

} // namespace sudoku::board
