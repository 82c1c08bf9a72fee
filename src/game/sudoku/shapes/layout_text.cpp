/*
 * Turns the text of a ready-made puzzle into a number and a given flag for each cell. The text is
 * cut at the colon, both halves are brought into the cell order of the board, and then they are
 * read side by side.
 */
#include "game/sudoku/shapes/layout_text.h"

#include <algorithm>

#include "engine/base/errors.h"

namespace sudoku::shapes {

std::vector<SudokuGamePrefilledNumberDataModel> SudokuPuzzleHelper::GenerateSudokuGamePrefilledNumbersDataModel(
    SudokuLevelGridType grid_type, SudokuLevelGridOverlapType overlap_type, std::string_view layout) {
    const size_t colon = layout.find(':');
    if (colon == layout.npos) throw engine::FormatError("A layout without a colon: " + std::string(layout));
    const std::string_view stored_solution = layout.substr(colon + 1);
    const std::string mask = CocosToNormalLevelStringAdaptation(grid_type, overlap_type, layout.substr(0, colon));
    // A second colon ends the solution, and what follows it is ignored.
    const std::string solution = CocosToNormalLevelStringAdaptation(
        grid_type, overlap_type, stored_solution.substr(0, stored_solution.find(':')));

    // The loop below indexes the mask by the cells of the solution. A longer mask passes, and its
    // surplus is not read.
    if (mask.size() < solution.size()) throw engine::FormatError("A mask that is too short: " + std::string(layout));

    std::vector<SudokuGamePrefilledNumberDataModel> numbers;
    for (size_t cell = 0; cell < solution.size(); ++cell) {
        // For "10:12" the first cell becomes a given 1 and the second a 2 that is not given. An
        // 'a' is found at position 10.
        const size_t number = CharsToNumbers.find(solution[cell]);
        if (number == CharsToNumbers.npos) throw engine::FormatError("Not a number in " + std::string(layout));
        numbers.push_back({static_cast<int>(number), mask[cell] != '0'});
    }
    return numbers;
}

std::string SudokuPuzzleHelper::CocosToNormalLevelStringAdaptation(SudokuLevelGridType grid_type,
                                                                   SudokuLevelGridOverlapType overlap_type,
                                                                   std::string_view text) {
    // Starting from a copy keeps the text as it is when no shape matches.
    std::string adapted(text);
    for (const BoardShape& shape : AllShapes()) {
        if (shape.grid_type != grid_type || shape.overlap_type != overlap_type) continue;
        for (size_t cell = 0; cell < std::min(text.size(), shape.cells.size()); ++cell) {
            // With two overlapping grids of four, the third row of the figure has six cells, so
            // the first cell of the fourth row is cell 12 but character 14.
            const size_t position = shape.cells[cell].reading_position;
            if (position >= text.size()) throw engine::FormatError("Too short for its board: " + adapted);
            adapted[cell] = text[position];
        }
    }
    return adapted;
}

} // namespace sudoku::shapes
