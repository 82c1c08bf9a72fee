// The shapes of boards.
#pragma once

#include "engine/base/enumeration.h"

namespace sudoku::shapes {

// The value is both the number of cells in a row, column or box and the highest number.
NAMED_ENUM(SudokuLevelGridType, int, Grid4 = 4, Grid6 = 6, Grid8 = 8, Grid9 = 9, Grid10 = 10)

// Overlapping grids lie on a diagonal. Each shares a corner with the next.
NAMED_ENUM(SudokuLevelGridOverlapType, int, None = 0, Overlap2Grids = 2, Overlap3Grids = 3)

} // namespace sudoku::shapes
