// The two ways to enter numbers: cell first or number first.
#pragma once

#include "game/sudoku/api/level.h"

namespace sudoku::level {

class SudokuGameLevelController;

class IUserInputStrategy {
public:
    virtual ~IUserInputStrategy() = default;

    // Selects a cell or a number for the player to begin with.
    virtual void EnterStrategy(SudokuGameLevelController& level) = 0;
    // Called for all cells except given ones.
    virtual void HandleCellClicked(SudokuGameLevelController& level, SudokuPuzzleCellView& cell) = 0;
    virtual void HandleNumberClicked(SudokuGameLevelController& level, int number) = 0;
};

// The player taps a cell, then its number.
class SelectCellUserInputStrategy final : public IUserInputStrategy {
public:
    void EnterStrategy(SudokuGameLevelController& level) override;
    void HandleCellClicked(SudokuGameLevelController& level, SudokuPuzzleCellView& cell) override;
    void HandleNumberClicked(SudokuGameLevelController& level, int number) override;
};

// The player chooses a number, then taps all cells that should hold it.
class SelectNumberUserInputStrategy final : public IUserInputStrategy {
public:
    void EnterStrategy(SudokuGameLevelController& level) override;
    void HandleCellClicked(SudokuGameLevelController& level, SudokuPuzzleCellView& cell) override;
    void HandleNumberClicked(SudokuGameLevelController& level, int number) override;

private:
    // What the last tap on a cell was to enter, or an undo has left chosen: its key takes no number out.
    // 0 when the cell held it already.
    int just_entered_ = 0;
};

} // namespace sudoku::level
