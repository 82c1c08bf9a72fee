// A running level, as screens, boosters and the autosave use it.
#pragma once

#include "engine/waiting/task.h"
#include "game/sudoku/api/level_timer.h"
#include "game/sudoku/api/levels.h"

namespace sudoku::board {
class IBoardOnScreen;
class SudokuGameLevelView;
class SudokuPuzzleCellView;
} // namespace sudoku::board
namespace sudoku::commands {
class SudokuGameLevelCommandsExecutor;
}

namespace sudoku::level {

using board::SudokuPuzzleCellView;
using core::runtime::Holder;
using engine::Event;
using engine::Task;
template <class T>
using Observable = ui_framework::values::IDynamicValueModelReadonly<T>;

NAMED_ENUM(SudokuGameLevelStateType, int, Stopped, InProgress, Win, Lose)

// `GridInitialized` and `PreviousActionUndo` mean that any cell may have changed. An undo raises both, in this order.
NAMED_ENUM(GridChangedEventType, int, GridInitialized, PreviousActionUndo, CellSet, CellReset, CellStateChanged)
struct GridChangedEventArgs {
    GridChangedEventType event_type;
    SudokuPuzzleCellView* cell_view = nullptr;
};

struct SudokuGameLevelResultDataModel {
    int stars_count = 0; // 1 to 3
    int score = 0;
    int time_bonus = 0;
    int time_spent = 0; // seconds

    int TotalScore() const { return score + time_bonus; }
};

class ISudokuGameLevelController {
public:
    virtual ~ISudokuGameLevelController() = default;

    // --- its life ---
    virtual void StartGame(int additional_seconds) = 0;
    // Continues a saved game. Returns false, logs an error and changes nothing when the record does not fit the level.
    [[nodiscard]] virtual bool StartGameFromSave(std::string_view record) = 0;
    // Starts the level again with another puzzle.
    virtual void RestartGame() = 0;
    virtual void StopGame() = 0;
    // Stops the countdown and blocks all input.
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    // Adds time to the countdown. A level that was lost goes on.
    virtual void AddTime(int seconds) = 0;
    // Returns the board to the pool. The level must not be used any more after this call.
    virtual void Destroy() = 0;

    Event<> WinLevel, LoseLevel;
    virtual SudokuGameLevelStateType State() const = 0;
    // Whether the level is being played, so that saving it makes sense.
    bool HasProgress() const { return State() == SudokuGameLevelStateType::InProgress; }
    // Empty until the level is won or lost.
    virtual const std::optional<SudokuGameLevelResultDataModel>& Result() const = 0;
    virtual SudokuGameLevelTimerController& TimerController() = 0;
    virtual int TimeAdditionsCount() const = 0;

    // --- the board ---
    Event<const GridChangedEventArgs&> GridChanged;
    // Raised after every `GridChanged`.
    Event<> ProgressChanged;
    // Raised when the player sets a number that differs from the solution. The number stays on the board.
    Event<SudokuPuzzleCellView&> WrongCellNumberSet;
    // Raised when a number is refused because one of the cell's groups holds it already, or when a booster has nothing
    // to do.
    Event<> EntryRefused;
    // Raised when rows, columns or boxes were filled correctly. Their cells begin to play an animation one after
    // another.
    Event<> GroupCompleted;
    // The board's component, for use inside `game/sudoku`. Other rooms call `Board`.
    virtual board::SudokuGameLevelView& SudokuGameLevelView() const = 0;
    virtual board::IBoardOnScreen& Board() = 0;
    virtual shapes::SudokuLevelGridType GridType() const = 0;
    virtual shapes::SudokuLevelGridOverlapType GridOverlapType() const = 0;
    // How many cells still lack this number.
    virtual int GetNumbersLeftCount(int number) const = 0;
    // The share of the player's own cells that hold a number or notes, from 0 to 1.
    virtual float LevelProgress() const = 0;
    // Whether the cells of a completed group still play their animation.
    virtual bool IsSuccessAnimationInProgress() const = 0;

    // --- what the player does ---
    virtual void HandleNumberClicked(int number) = 0;
    virtual Task<bool> UndoPreviousAction() = 0;
    virtual void SelectCell(SudokuPuzzleCellView* cell) = 0;
    virtual Observable<engine::Ref<SudokuPuzzleCellView>>& SelectedCell() = 0;
    // The number that taps on cells will enter, for players who choose the number first. 0 means none.
    virtual Observable<int>& SelectedNumber() = 0;
    // Whether numbers are entered as notes.
    virtual Observable<bool>& IsDraft() = 0;
    virtual void ChangeDraftMode() = 0;
    virtual commands::SudokuGameLevelCommandsExecutor& CommandsExecutor() = 0;

    // The level takes no input while any holder blocks it.
    virtual void BlockGameLevel(const Holder& holder) = 0;
    virtual void UnblockGameLevel(const Holder& holder) = 0;
    virtual Observable<bool>& IsPauseToken() = 0;

    // --- the player's options ---
    virtual Observable<bool>& EnterNumbersFirst() = 0;
    virtual Observable<bool>& AutoRemoveNotes() = 0;
    virtual Observable<bool>& ColoredCells() = 0;
    virtual void ChangeEnterNumberFirstState(bool is_on) = 0;
    virtual void ChangeAutoRemoveNotesState(bool is_on) = 0;
    // Switches between coloured and plain cells.
    virtual void ChangeColoredCellsState() = 0;

    // --- its record ---
    // Writes the time left, the selected cell, the board and the notes.
    virtual std::string Serialize() = 0;
    // Restores everything but the countdown, and returns the time left. Returns nothing, logs an error and changes
    // nothing when the record does not fit.
    virtual std::optional<engine::TimeSpan> Deserialize(std::string_view record) = 0;
};

} // namespace sudoku::level
