// Ready-made puzzles as text: "mask:solution", one character a cell, '0' in the mask for a cell that is not given.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/sudoku/shapes/shapes.h"

namespace sudoku::shapes {

struct SudokuGamePrefilledNumberDataModel {
    int number = 0;
    bool is_prefilled = false;
};

struct SudokuPuzzleHelper {
    // The position of a character is its number.
    static constexpr std::string_view CharsToNumbers = "0123456789a";

    // Returns one entry for each cell, in the order of the board. Throws `FormatError` when the text is malformed.
    static std::vector<SudokuGamePrefilledNumberDataModel> GenerateSudokuGamePrefilledNumbersDataModel(
        SudokuLevelGridType, SudokuLevelGridOverlapType, std::string_view layout);

    // Layouts of overlapping grids are stored row by row over the whole figure. This converts them to the order of the
    // board's cells.
    static std::string CocosToNormalLevelStringAdaptation(SudokuLevelGridType, SudokuLevelGridOverlapType,
                                                          std::string_view text);
};

} // namespace sudoku::shapes
