#include "game/sudoku/level/input_strategies.h"

#include "game/sudoku/board/board.h"
#include "game/sudoku/level/level_controller.h"

namespace sudoku::level {

void SelectCellUserInputStrategy::EnterStrategy(SudokuGameLevelController& level) const {
    level.SelectNumber(0);
    level.SelectFirstEmptyCell();
}

void SelectCellUserInputStrategy::HandleCellClicked(SudokuGameLevelController& level,
                                                    SudokuPuzzleCellView& cell) const {
    level.SelectCell(&cell);
}

void SelectCellUserInputStrategy::HandleNumberClicked(SudokuGameLevelController& level, int number) const {
    const auto& cell = level.SelectedCell().Value();
    if (number > 0 && cell) level.EnterNumber(*cell, number);
}

void SelectNumberUserInputStrategy::EnterStrategy(SudokuGameLevelController& level) const {
    level.SelectCell(nullptr);
    for (int number = 1; number <= level.SudokuGameLevelView().GroupSize(); ++number)
        if (level.GetNumbersLeftCount(number) > 0) return level.SelectNumber(number);
}

void SelectNumberUserInputStrategy::HandleCellClicked(SudokuGameLevelController& level,
                                                      SudokuPuzzleCellView& cell) const {
    level.SelectCell(&cell);
    const int number = level.SelectedNumber().Value();
    const bool replaces_notes = cell.IsDraft() && !level.IsDraft().Value();
    if (number > 0 && (replaces_notes || !cell.ContainsNumber(number))) level.EnterNumber(cell, number);
}

void SelectNumberUserInputStrategy::HandleNumberClicked(SudokuGameLevelController& level, int number) const {
    level.SelectNumber(number);
    const auto& cell = level.SelectedCell().Value();
    if (cell && cell->ContainsNumber(number)) level.EnterNumber(*cell, number);
}

} // namespace sudoku::level
