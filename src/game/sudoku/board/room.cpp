#include "game/sudoku/board/room.h"

#include "game/sudoku/board/board.h"
#include "game/sudoku/board/cell_views.h"

namespace sudoku::board {

void RegisterTypes(engine::TypeList& types) {
    types.Add<SudokuGameLevelView, SudokuGameLevelTransformStartAnimationView, SudokuPuzzleCellView,
              MultipleNumbersSudokuPuzzleCellStateView, SudokuPuzzleCellColoredStateView,
              SudokuPuzzleCellMonochromeStateView>();
}

} // namespace sudoku::board
