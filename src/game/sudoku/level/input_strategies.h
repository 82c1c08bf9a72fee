// The two ways to enter numbers.
#pragma once

#include "game/sudoku/api/level.h"

namespace sudoku::level {

class SudokuGameLevelController;

class IUserInputStrategy {
public:
    virtual ~IUserInputStrategy() = default;

    // Selects what a player would begin with.
    virtual void EnterStrategy(SudokuGameLevelController& level) const = 0;
    // Never a given cell.
    virtual void HandleCellClicked(SudokuGameLevelController& level, SudokuPuzzleCellView& cell) const = 0;
    virtual void HandleNumberClicked(SudokuGameLevelController& level, int number) const = 0;
};

// First a cell, then its number.
class SelectCellUserInputStrategy final : public IUserInputStrategy {
public:
    void EnterStrategy(SudokuGameLevelController& level) const override;
    void HandleCellClicked(SudokuGameLevelController& level, SudokuPuzzleCellView& cell) const override;
    void HandleNumberClicked(SudokuGameLevelController& level, int number) const override;
};

// First a number, then all its cells.
class SelectNumberUserInputStrategy final : public IUserInputStrategy {
public:
    void EnterStrategy(SudokuGameLevelController& level) const override;
    void HandleCellClicked(SudokuGameLevelController& level, SudokuPuzzleCellView& cell) const override;
    void HandleNumberClicked(SudokuGameLevelController& level, int number) const override;
};

} // namespace sudoku::level
