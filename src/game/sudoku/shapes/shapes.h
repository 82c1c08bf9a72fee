// The eleven boards of the game as plain data: where their cells lie and which of them belong together.
#pragma once

#include <vector>

#include "game/sudoku/api/grid_type.h"

namespace sudoku::shapes {

struct Cell {
    int column, row;         // from the top left corner of the figure
    bool is_dark;            // boxes take turns like the squares of a chessboard
    int reading_position;    // its place when the whole figure is read row by row
    std::vector<int> groups; // ascending positions in BoardShape::groups
};

// The position of a cell in `cells` is its index everywhere: the first grid row by row, then what the next one adds.
struct BoardShape {
    SudokuLevelGridType grid_type;
    SudokuLevelGridOverlapType overlap_type;
    int group_size;
    int side; // columns and rows of the whole figure
    std::vector<Cell> cells;
    // Rows, columns and boxes, their cells ascending. A box that two grids share is listed once.
    std::vector<std::vector<int>> groups;
    std::vector<std::vector<int>> boxes;
};

const std::vector<BoardShape>& AllShapes();

// Throws when there is no such board.
const BoardShape& ShapeOf(SudokuLevelGridType, SudokuLevelGridOverlapType);

} // namespace sudoku::shapes
