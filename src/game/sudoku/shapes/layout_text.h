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

    // One entry a cell, in board order. Throws `FormatError` when the text is malformed.
    static std::vector<SudokuGamePrefilledNumberDataModel> GenerateSudokuGamePrefilledNumbersDataModel(
        SudokuLevelGridType, SudokuLevelGridOverlapType, std::string_view layout);

    // Stored texts of overlapping grids run row by row over the whole figure; this brings them into board order.
    static std::string CocosToNormalLevelStringAdaptation(SudokuLevelGridType, SudokuLevelGridOverlapType,
                                                          std::string_view text);
};

} // namespace sudoku::shapes
