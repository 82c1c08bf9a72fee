/*
 * Enters the views of the board and the data classes of the levels in the engine's type list,
 * together with their names as text.
 */
#include "game/sudoku/api/types.h"

#include "game/sudoku/board/board.h"
#include "game/sudoku/board/cell_views.h"

namespace sudoku {

void RegisterTypes(engine::TypeList& types) {
    using namespace board;
    using namespace level_data;
    // The names stand in the same order as the types. A new type has to be added at the same
    // position in both lists.
    types.Add<SudokuGameLevelView, SudokuGameLevelTransformStartAnimationView, SudokuPuzzleCellView,
              MultipleNumbersSudokuPuzzleCellStateView, SudokuPuzzleCellColoredStateView,
              SudokuPuzzleCellMonochromeStateView, SudokuGameLevelDataModel, GameLevelsDataProvider,
              SudokuPrefilledLevelsDataProvider, SudokuGameModuleDataProvider>(
        "sudoku", {"SudokuGameLevelView", "SudokuGameLevelTransformStartAnimationView", "SudokuPuzzleCellView",
                   "MultipleNumbersSudokuPuzzleCellStateView", "SudokuPuzzleCellColoredStateView",
                   "SudokuPuzzleCellMonochromeStateView", "SudokuGameLevelDataModel", "GameLevelsDataProvider",
                   "SudokuPrefilledLevelsDataProvider", "SudokuGameModuleDataProvider"});
}

} // namespace sudoku
