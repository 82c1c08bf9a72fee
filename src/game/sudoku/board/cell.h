// A cell of the board: its number or notes, its solution, and how it looks.
#pragma once

#include "engine/base/event.h"
#include "engine/data/calls.h"
#include "engine/scene/component.h"
#include "game/sudoku/board/cell_state.h"

namespace sudoku::level_data {
class SudokuGameModuleDataProvider;
}

namespace sudoku::board {

class SudokuPuzzleCellStateView; // declared in cell_views.h

using engine::Event;
using engine::Ref;
using engine::Task;
using engine::Vector3;

// Whether a number was placed by a booster. Such numbers earn no points.
enum class Hinted { No, Yes };

class SudokuPuzzleCellView final : public engine::scene::Component {
public:
    // --- what it holds ---
    // The cell's position in `SudokuGameLevelView::Cells`.
    int Index() const { return state_.index; }
    // The solution of the cell; 0 before there is a puzzle.
    int TargetNumber() const { return state_.target_number; }
    // The notes while the cell shows notes, otherwise its one number, which is 0 when the cell is empty.
    std::span<const int> Numbers() const { return state_.Numbers(); }
    // The first of `Numbers`, or 0. A cell with notes therefore counts as filled.
    int Number() const { return Numbers().empty() ? 0 : Numbers()[0]; }
    bool IsFilled() const { return Number() > 0; }
    bool ContainsNumber(int number) const { return std::ranges::count(Numbers(), number) > 0; }
    // Whether the cell shows notes. Its notes are kept while it shows a number, and the other way round.
    bool IsDraft() const { return state_.is_draft; }
    // Whether the cell shows a number, not notes.
    bool HoldsNumber() const { return IsFilled() && !IsDraft(); }
    bool HasDraftNumbers() const { return !state_.notes.empty(); }
    // Whether the number was given with the puzzle and can't be changed.
    bool IsPrefilled() const { return state_.is_prefilled; }
    bool IsHinted() const { return state_.is_hinted; }
    bool IsColored() const { return state_.is_colored; }
    bool IsHighlighted() const { return state_.is_highlighted; }
    bool IsMuted() const { return state_.is_muted; }
    bool IsSelected() const { return is_selected_; }

    Event<SudokuPuzzleCellView&, int> NumberSet, NumberReset;
    // Raised when the cell changes between notes, a coloured number and a plain number.
    Event<SudokuPuzzleCellView&> StateChanged;
    // Raised with the position of the finger in the world.
    Event<SudokuPuzzleCellView&, Vector3> TouchDown, TouchUp, TouchDrag, Clicked;
    void ExternalClick();

    // --- changing it ---
    // Adds a note while the cell shows notes, otherwise sets its number.
    void SetNumber(int number, Hinted hinted = Hinted::No);
    void ResetNumber(int number);
    void ResetNumbers();
    void SetDraftState(bool is_draft);
    // Replaces the notes without raising an event or marking the saved record as outdated.
    void ForceSetDraftNumbers(std::vector<int> notes);
    void SetTargetNumber(int number) { state_.target_number = number; }
    void SetPrefilled(bool is_prefilled);
    // Makes the cell empty again, without a solution.
    void Clear();

    // --- how it looks ---
    void SetColoredState(bool is_colored);
    void SetHighlightedState(bool is_highlighted);
    void SetMutedState(bool is_muted);
    void SetSelected(bool is_selected);
    void SetQuickPickState(bool is_picked);
    void SetWrongNumberState(bool is_wrong);
    // The tasks end with the animation.
    Task<> PlayWrongAnimation() { return Play("wrong", on_wrong_animation_); }
    Task<> PlaySuccessAnimation() { return Play("success", on_success_animation_); }
    Task<> PlayHintedAnimation() { return Play("hinted", on_hinted_animation_); }

    // --- its record, see cell_state.h ---
    // The record is cached until the numbers change, or the cell changes between notes and number.
    const std::string& GetMemento();
    // `state` must have been read from `record`.
    void SetMemento(const CellState& state, std::string_view record);

    // Called by the board. `looks` must outlive the cell.
    void Initialize(int index, engine::Color background, const level_data::SudokuGameModuleDataProvider& looks);

    void Awake() override;
    static void Describe(auto& type) {
        using Cell = SudokuPuzzleCellView;
        type.Field("notes_view", &Cell::notes_view_);
        type.Field("colored_view", &Cell::colored_view_);
        type.Field("monochrome_view", &Cell::monochrome_view_);
        type.Field("given_marker", &Cell::given_marker_);
        type.Field("selection_marker", &Cell::selection_marker_);
        type.Field("quick_pick_marker", &Cell::quick_pick_marker_);
        type.Field("wrong_number_marker", &Cell::wrong_number_marker_);
        type.Field("on_wrong_animation", &Cell::on_wrong_animation_);
        type.Field("on_success_animation", &Cell::on_success_animation_);
        type.Field("on_hinted_animation", &Cell::on_hinted_animation_);
        type.Field("on_quick_pick", &Cell::on_quick_pick_);
        type.Field("on_wrong_number", &Cell::on_wrong_number_);
    }

private:
    SudokuPuzzleCellStateView* CurrentView() const;
    void ShowCurrentView();
    void Draw() const;
    Task<> Play(const char* clip, const engine::Calls& calls) const;

    CellState state_;
    std::string record_; // empty when the record must be written again
    bool is_selected_ = false;

    // Templates may leave out any of these.
    Ref<SudokuPuzzleCellStateView> notes_view_, colored_view_, monochrome_view_;
    Ref<engine::scene::SceneObject> given_marker_, selection_marker_, quick_pick_marker_, wrong_number_marker_;
    engine::Calls on_wrong_animation_, on_success_animation_, on_hinted_animation_, on_quick_pick_, on_wrong_number_;
    const level_data::SudokuGameModuleDataProvider* looks_ = nullptr;
    engine::Color background_;
    engine::Subscriptions touches_;
};

} // namespace sudoku::board
