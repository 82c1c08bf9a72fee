// Runs a level from its first puzzle to its end.
#pragma once

#include "game/sudoku/api/module.h"
#include "game/sudoku/board/on_screen.h"
#include "game/sudoku/commands/auto_remove_notes.h"
#include "game/sudoku/commands/commands_executor.h"
#include "game/sudoku/level/input_strategies.h"
#include "game/sudoku/level/results.h"

namespace sudoku::level {

// Holds one level while it is played: the board, the countdown, the selection, and the draft and
// block flags. A clicked number goes to an input strategy, which is handed this controller and can
// act on it through the three methods for strategies. The options for entry order, note removal
// and coloured cells are not kept here but read from and changed in the module, so they carry over
// from one level to the next. The timer and the results rules come from the factory, which is how
// campaign and other levels differ without a subclass. An owning shared_ptr is required for
// shared_from_this, and the factory provides it through make_shared.
class SudokuGameLevelController final : public ISudokuGameLevelController,
                                        public std::enable_shared_from_this<SudokuGameLevelController> {
public:
    // What running out of time means for the mode. The factory passes Lose for the campaign and
    // GoOn for every other mode.
    enum class OnTimeOut { Lose, GoOn };
    // Takes ownership of the timer and the results rules. The module is kept as a plain reference,
    // so it must outlive the controller.
    SudokuGameLevelController(board::SudokuGameLevelView& board, ISudokuModuleFacade& module,
                              std::unique_ptr<SudokuGameLevelTimerController> timer,
                              std::unique_ptr<IGameResultsController> results, OnTimeOut on_time_out);
    // The executor is held by a shared_ptr and may outlive this object, so its commands are
    // cleared explicitly. The body runs before any member is destroyed, so the board and the
    // fields are still there at this point.
    ~SudokuGameLevelController() override { commands_->Clear(); }

    // --- for the input strategies ---
    void SelectNumber(int number) { selected_number_.SetValue(number); }
    void SelectFirstEmptyCell();
    void EnterNumber(const SudokuPuzzleCellView& cell, int number);

    void StartGame(int additional_seconds) override;
    bool StartGameFromSave(std::string_view record) override;
    void RestartGame() override;
    void StopGame() override;
    void Pause() override;
    void Resume() override;
    void AddTime(int seconds) override;
    void Destroy() override;
    SudokuGameLevelStateType State() const override { return state_; }
    const std::optional<SudokuGameLevelResultDataModel>& Result() const override { return result_; }
    SudokuGameLevelTimerController& TimerController() override { return *timer_; }
    int TimeAdditionsCount() const override { return time_additions_count_; }

    // Const only for the controller itself: the board that it returns can be changed by the
    // caller.
    board::SudokuGameLevelView& SudokuGameLevelView() const override { return *board_; }
    board::IBoardOnScreen& Board() override { return board_on_screen_; }
    shapes::SudokuLevelGridType GridType() const override { return SudokuGameLevelView().GridType(); }
    shapes::SudokuLevelGridOverlapType GridOverlapType() const override {
        return SudokuGameLevelView().GridOverlapType();
    }
    int GetNumbersLeftCount(int number) const override;
    float LevelProgress() const override;
    bool IsSuccessAnimationInProgress() const override;

    // The strategy is asked for at each click and not remembered by the caller, and it works on
    // this controller through the reference.
    void HandleNumberClicked(int number) override { InputStrategy().HandleNumberClicked(*this, number); }
    Task<bool> UndoPreviousAction() override;
    void SelectCell(SudokuPuzzleCellView* cell) override;
    Observable<engine::Ref<SudokuPuzzleCellView>>& SelectedCell() override { return selected_cell_; }
    Observable<int>& SelectedNumber() override { return selected_number_; }
    Observable<bool>& IsDraft() override { return is_draft_; }
    void ChangeDraftMode() override { is_draft_.SetValue(!is_draft_.Value()); }
    commands::SudokuGameLevelCommandsExecutor& CommandsExecutor() override { return *commands_; }

    void BlockGameLevel(const Holder& holder) override;
    void UnblockGameLevel(const Holder& holder) override;
    // Exposes the block flag of the level, which is separate from the pause state of the timer.
    Observable<bool>& IsPauseToken() override { return is_blocked_; }

    // These three return the module's own values, so a subscription made through a level is not
    // tied to the life of that level.
    Observable<bool>& EnterNumbersFirst() override { return module_.EnterNumbersFirst(); }
    Observable<bool>& AutoRemoveNotes() override { return module_.AutoRemoveNotes(); }
    Observable<bool>& ColoredCells() override { return module_.ColoredCells(); }
    void ChangeEnterNumberFirstState(bool is_on) override;
    void ChangeAutoRemoveNotesState(bool is_on) override;
    // Flips the current value, unlike the two methods above, which are told the value to set. The
    // new value therefore differs from the old one, and the module's check for an unchanged option
    // does not stop it.
    void ChangeColoredCellsState() override { module_.ChangeColoredCellsState(!ColoredCells().Value()); }

    std::string Serialize() override;
    std::optional<engine::TimeSpan> Deserialize(std::string_view record) override;

private:
    IUserInputStrategy& InputStrategy();
    void Begin(engine::TimeSpan time);
    void End(SudokuGameLevelStateType state);
    void Lose();

    // For a touch that has selected no cell: the number for the cell that it meant must not replace the last one.
    void LeaveNumber();

    void ListenToNumbers();
    void HandleNumberSet(SudokuPuzzleCellView& cell, int number);
    void InitializeGrid();
    void ColorCells();
    void Report(const GridChangedEventArgs& change);
    // Returns the groups that this cell has just completed, as positions in `CellsGroups`.
    std::vector<int> UpdateGroupsOf(const SudokuPuzzleCellView& cell);
    // Takes the groups by value, so that the routine keeps its own list after the caller's vector
    // is gone.
    engine::Routine PlaySuccessAnimation(std::vector<int> groups);

    engine::Ref<board::SudokuGameLevelView> board_;
    // Built from board_, so it must stay declared after it: members are initialized in the order
    // of declaration.
    board::BoardOnScreen board_on_screen_{*board_};
    ISudokuModuleFacade& module_;
    std::unique_ptr<SudokuGameLevelTimerController> timer_;
    std::unique_ptr<IGameResultsController> results_;
    OnTimeOut on_time_out_;
    SelectCellUserInputStrategy cell_first_;
    SelectNumberUserInputStrategy number_first_;
    std::shared_ptr<commands::SudokuGameLevelCommandsExecutor> commands_;
    // Gets the controller while it is still being constructed. The fields declared below do not
    // exist yet at that moment, so the constructor of this object must not use them through the
    // reference.
    commands::AutoRemoveNotesPostProcessor notes_{*this};
    engine::Subscriptions subscriptions_, numbers_;

    SudokuGameLevelStateType state_ = SudokuGameLevelStateType::Stopped;
    // Has no value until a result has been stored, so callers of Result must check it first.
    std::optional<SudokuGameLevelResultDataModel> result_;
    int time_additions_count_ = 0;
    int earlier_time_additions_count_ = 0; // of earlier tries, which don't cost this one its time bonus
    // Whether each group was complete after its last change.
    std::vector<bool> completed_groups_;
    std::vector<engine::Routine> success_animations_;
    engine::Vector3 board_at_touch_; // where the board was when the last finger came down on a cell

    template <class T>
    using Value = ui_framework::values::DynamicValueModel<T>;
    Value<engine::Ref<SudokuPuzzleCellView>> selected_cell_;
    Value<int> selected_number_;
    Value<bool> is_draft_, is_blocked_;
};

} // namespace sudoku::level
