// The eleven shapes of boards as plain data: the positions of the cells, and their rows, columns and boxes.
#pragma once

#include <vector>

#include "game/sudoku/api/grid_type.h"

namespace sudoku::shapes {

struct Cell {
    int column, row;         // from the top left corner of the figure
    bool is_dark;            // neighbouring boxes differ, like the squares of a chessboard
    int reading_position;    // the cell's position when the whole figure is read row by row
    std::vector<int> groups; // ascending positions in BoardShape::groups
};

// A cell is addressed by its position in `cells` everywhere: first the cells of the first grid row by row, then those
// that the next grid adds.
struct BoardShape {
    SudokuLevelGridType grid_type;
    SudokuLevelGridOverlapType overlap_type;
    int group_size;
    int side; // columns and rows of the whole figure
    std::vector<Cell> cells;
    // Rows, columns and boxes, each with ascending cells. A box that two grids share is listed once.
    std::vector<std::vector<int>> groups;
    std::vector<std::vector<int>> boxes;
};

const std::vector<BoardShape>& AllShapes();

// Throws when there is no such board.
const BoardShape& ShapeOf(SudokuLevelGridType, SudokuLevelGridOverlapType);

} // namespace sudoku::shapes
