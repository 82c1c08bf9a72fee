/*
 * Builds the table of boards on first use and finds boards in it. A board is a chain of square
 * grids along the diagonal, each overlapping the lower right corner of the one before. Cells are
 * numbered grid by grid, and a shared cell keeps its first number, so the groups of both grids
 * refer to the same cell and thereby tie the grids together.
 */
#include "game/sudoku/shapes/shapes.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace sudoku::shapes {

namespace {

BoardShape MakeShape(SudokuLevelGridType grid_type, SudokuLevelGridOverlapType overlap_type) {
    // The values of both enums are used as numbers, so an enumerator has to equal the size or the
    // count of grids that it stands for.
    const int size = static_cast<int>(grid_type);
    const int grids = std::max(1, static_cast<int>(overlap_type));
    // Apart from nine, boxes are two rows high: a size of 6 gives boxes of 3 columns by 2 rows,
    // and 10 gives 5 by 2.
    const int box_columns = size == 9 ? 3 : size / 2;
    const int box_rows = size / box_columns;
    // Two grids of nine share 9 - 6 = 3 rows and columns, grids of other sizes share 2.
    const int step = size == 9 ? 6 : size - 2; // from one grid to the next, in cells

    BoardShape shape{grid_type, overlap_type, size, size + (grids - 1) * step, {}, {}, {}};
    // -1 marks a place that no grid has covered so far. The corners outside the figure keep it.
    std::vector<int> cell_at(shape.side * shape.side, -1);

    for (int grid = 0; grid < grids; ++grid) {
        std::vector<std::vector<int>> rows(size), columns(size), boxes(size);
        // Continues the chessboard pattern of the boxes, so that two grids have the same colour in their common corner.
        const int boxes_before = grid * (size / box_columns + size / box_rows - 2);
        for (int row = 0; row < size; ++row) {
            for (int column = 0; column < size; ++column) {
                const int box_row = row / box_rows, box_column = column / box_columns;
                // A reference, so that a new number is stored in the map, where the next grid
                // finds it.
                int& cell = cell_at[(grid * step + row) * shape.side + grid * step + column];
                if (cell < 0) {
                    cell = static_cast<int>(shape.cells.size());
                    // With grids of six, the last box of the first grid has 2 + 1 = 3, and the
                    // first box of the second grid starts from 3 as well, so both are light.
                    const bool is_dark = (boxes_before + box_row + box_column) % 2 == 0;
                    shape.cells.push_back({grid * step + column, grid * step + row, is_dark, 0, {}});
                }
                rows[row].push_back(cell);
                columns[column].push_back(cell);
                boxes[box_row * (size / box_columns) + box_column].push_back(cell);
            }
        }
        // The common corner of two nines is a whole box, which the first grid has already listed.
        // Without this the board would have 54 groups instead of 53.
        std::erase_if(boxes, [&](const auto& box) { return std::ranges::find(shape.boxes, box) != shape.boxes.end(); });
        shape.boxes.insert(shape.boxes.end(), boxes.begin(), boxes.end());
        for (const auto* groups : {&rows, &columns, &boxes})
            shape.groups.insert(shape.groups.end(), groups->begin(), groups->end());
    }

    int reading_position = 0;
    for (int cell : cell_at)
        if (cell >= 0) shape.cells[cell].reading_position = reading_position++;
    for (int group = 0; group < static_cast<int>(shape.groups.size()); ++group)
        for (int cell : shape.groups[group]) shape.cells[cell].groups.push_back(group);
    return shape;
}

} // namespace

const std::vector<BoardShape>& AllShapes() {
    using enum SudokuLevelGridType;
    using enum SudokuLevelGridOverlapType;
    // Built once and kept until the program ends, so references to its shapes can be held.
    static const std::vector<BoardShape> shapes = {
        MakeShape(Grid4, None),          MakeShape(Grid6, None),          MakeShape(Grid8, None),
        MakeShape(Grid9, None),          MakeShape(Grid10, None),         MakeShape(Grid4, Overlap2Grids),
        MakeShape(Grid6, Overlap2Grids), MakeShape(Grid8, Overlap2Grids), MakeShape(Grid9, Overlap2Grids),
        MakeShape(Grid4, Overlap3Grids), MakeShape(Grid6, Overlap3Grids),
    };
    return shapes;
}

const BoardShape& ShapeOf(SudokuLevelGridType grid_type, SudokuLevelGridOverlapType overlap_type) {
    for (const BoardShape& shape : AllShapes())
        if (shape.grid_type == grid_type && shape.overlap_type == overlap_type) return shape;
    throw std::invalid_argument("There is no board of " + std::to_string(static_cast<int>(overlap_type)) +
                                " overlapping grids of " + std::to_string(static_cast<int>(grid_type)));
}

} // namespace sudoku::shapes
