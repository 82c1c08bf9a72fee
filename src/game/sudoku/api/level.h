// A running level, as screens, boosters and the autosave know it.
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

// All cells are new after `GridInitialized` and `PreviousActionUndo`, which follows it.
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
    // False, with a log line and nothing changed, when the record does not fit the level.
    [[nodiscard]] virtual bool StartGameFromSave(std::string_view record) = 0;
    // With another puzzle.
    virtual void RestartGame() = 0;
    virtual void StopGame() = 0;
    // The countdown and all input.
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    // A level that was lost goes on.
    virtual void AddTime(int seconds) = 0;
    // Gives the board back; nothing else may be asked of the level from then on.
    virtual void Destroy() = 0;

    Event<> WinLevel, LoseLevel;
    virtual SudokuGameLevelStateType State() const = 0;
    // There is something to go on with.
    bool HasProgress() const { return State() == SudokuGameLevelStateType::InProgress; }
    // None before the level was won or lost.
    virtual const std::optional<SudokuGameLevelResultDataModel>& Result() const = 0;
    virtual SudokuGameLevelTimerController& TimerController() = 0;
    virtual int TimeAdditionsCount() const = 0;

    // --- the board ---
    Event<const GridChangedEventArgs&> GridChanged;
    // After each of them.
    Event<> ProgressChanged;
    // Not what the solution says. It stays there.
    Event<SudokuPuzzleCellView&> WrongCellNumberSet;
    // The number stands in one of the cell's groups already, or a booster has nothing to do.
    Event<> EntryRefused;
    // One or more, and rightly: their cells begin to take their turns.
    Event<> GroupCompleted;
    // For this room; others take the next one, which is in board.h.
    virtual board::SudokuGameLevelView& SudokuGameLevelView() const = 0;
    virtual board::IBoardOnScreen& Board() = 0;
    virtual shapes::SudokuLevelGridType GridType() const = 0;
    virtual shapes::SudokuLevelGridOverlapType GridOverlapType() const = 0;
    // How many cells still need the number.
    virtual int GetNumbersLeftCount(int number) const = 0;
    // The part of the player's cells that hold a number or notes.
    virtual float LevelProgress() const = 0;
    // The cells of a complete group take their turns.
    virtual bool IsSuccessAnimationInProgress() const = 0;

    // --- what the player does ---
    virtual void HandleNumberClicked(int number) = 0;
    virtual Task<bool> UndoPreviousAction() = 0;
    virtual void SelectCell(SudokuPuzzleCellView* cell) = 0;
    virtual Observable<engine::Ref<SudokuPuzzleCellView>>& SelectedCell() = 0;
    // For who chooses numbers first; 0 is none.
    virtual Observable<int>& SelectedNumber() = 0;
    // Numbers are entered as notes.
    virtual Observable<bool>& IsDraft() = 0;
    virtual void ChangeDraftMode() = 0;
    virtual commands::SudokuGameLevelCommandsExecutor& CommandsExecutor() = 0;

    // No input while anybody blocks it.
    virtual void BlockGameLevel(const Holder& holder) = 0;
    virtual void UnblockGameLevel(const Holder& holder) = 0;
    virtual Observable<bool>& IsPauseToken() = 0;

    // --- the player's options ---
    virtual Observable<bool>& EnterNumbersFirst() = 0;
    virtual Observable<bool>& AutoRemoveNotes() = 0;
    virtual Observable<bool>& ColoredCells() = 0;
    virtual void ChangeEnterNumberFirstState(bool is_on) = 0;
    virtual void ChangeAutoRemoveNotesState(bool is_on) = 0;
    // To the other one.
    virtual void ChangeColoredCellsState() = 0;

    // --- its record ---
    // Time left, last cell that was set, board and notes.
    virtual std::string Serialize() = 0;
    // All but the time, which is the answer; none, with a log line and nothing changed, when the record does not fit.
    virtual std::optional<engine::TimeSpan> Deserialize(std::string_view record) = 0;
};

} // namespace sudoku::level
