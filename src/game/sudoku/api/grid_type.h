// The kinds of board.
#pragma once

#include "engine/base/enumeration.h"

namespace sudoku::shapes {

// The value is the number of cells in a group and the highest number.
NAMED_ENUM(SudokuLevelGridType, int, Grid4 = 4, Grid6 = 6, Grid8 = 8, Grid9 = 9, Grid10 = 10)

// Several grids lie on a diagonal, each sharing a corner with the next.
NAMED_ENUM(SudokuLevelGridOverlapType, int, None = 0, Overlap2Grids = 2, Overlap3Grids = 3)

} // namespace sudoku::shapes
