#include "game/sudoku/board/cell.h"

#include "game/game_foundation/touches/touches.h"
#include "game/sudoku/board/cell_views.h"

namespace sudoku::board {

static void Show(const Ref<engine::scene::SceneObject>& object, bool is_shown) {
    if (object) object->SetActive(is_shown);
}

void SudokuPuzzleCellView::Awake() {
    auto* const listener = GetObject().Get<game_foundation::touches::ColliderEventListener>();
    if (!listener) return;
    const auto pass_on = [this](Event<Vector3>& heard, const Event<SudokuPuzzleCellView&, Vector3>& told) {
        touches_ += heard.Subscribe([this, &told](Vector3 place) { told.Raise(*this, place); });
    };
    pass_on(listener->MouseDown, TouchDown);
    pass_on(listener->MouseUp, TouchUp);
    pass_on(listener->MouseDrag, TouchDrag);
    pass_on(listener->MouseClick, Clicked);
}

void SudokuPuzzleCellView::ExternalClick() { Clicked.Raise(*this, GetObject().Position()); }

void SudokuPuzzleCellView::Initialize(int index, engine::Color background,
                                      const level_data::SudokuGameModuleDataProvider& looks) {
    state_.index = index;
    background_ = background;
    looks_ = &looks;
    ShowCurrentView();
}

// --- numbers ---

void SudokuPuzzleCellView::SetNumber(int number, Hinted hinted) {
    if (state_.is_prefilled) return;
    state_.is_hinted = hinted == Hinted::Yes;
    const bool is_new = state_.is_draft ? !ContainsNumber(number) : Number() != number;
    if (is_new && state_.is_draft) state_.notes.push_back(number);
    if (!state_.is_draft) state_.colored_number = state_.monochrome_number = number;
    if (!is_new) return;
    record_.clear();
    Draw();
    NumberSet.Raise(*this, number);
}

void SudokuPuzzleCellView::ResetNumber(int number) {
    if (state_.is_prefilled || !ContainsNumber(number)) return;
    if (state_.is_draft)
        std::erase(state_.notes, number);
    else
        (state_.is_colored ? state_.colored_number : state_.monochrome_number) = 0;
    record_.clear();
    Draw();
    NumberReset.Raise(*this, number);
}

void SudokuPuzzleCellView::ResetNumbers() {
    const std::vector<int> numbers(Numbers().begin(), Numbers().end());
    for (const int number : numbers) ResetNumber(number);
}

void SudokuPuzzleCellView::SetDraftState(bool is_draft) {
    if (is_draft == state_.is_draft) return;
    if (is_draft) state_.MatchLooks();
    state_.is_draft = is_draft;
    record_.clear();
    ShowCurrentView();
    StateChanged.Raise(*this);
}

void SudokuPuzzleCellView::ForceSetDraftNumbers(std::vector<int> notes) {
    state_.notes = std::move(notes);
    Draw();
}

void SudokuPuzzleCellView::SetPrefilled(bool is_prefilled) {
    state_.is_prefilled = is_prefilled;
    Show(given_marker_, is_prefilled);
    Draw();
}

void SudokuPuzzleCellView::Clear() {
    SetSelected(false);
    SetPrefilled(false);
    state_.is_hinted = false;
    state_.target_number = state_.colored_number = state_.monochrome_number = 0;
    state_.notes.clear();
    record_.clear();
    SetDraftState(false);
    Draw();
}

// --- looks ---

void SudokuPuzzleCellView::SetColoredState(bool is_colored) {
    if (is_colored == state_.is_colored) return;
    if (!state_.is_draft) state_.MatchLooks();
    state_.is_colored = is_colored;
    if (state_.is_draft) return;
    ShowCurrentView();
    StateChanged.Raise(*this);
}

void SudokuPuzzleCellView::SetHighlightedState(bool is_highlighted) {
    state_.is_highlighted = is_highlighted;
    Draw();
}

void SudokuPuzzleCellView::SetMutedState(bool is_muted) {
    state_.is_muted = is_muted;
    Draw();
}

void SudokuPuzzleCellView::SetSelected(bool is_selected) {
    is_selected_ = is_selected;
    Show(selection_marker_, is_selected);
    Draw();
}

void SudokuPuzzleCellView::SetQuickPickState(bool is_picked) {
    if (is_picked) on_quick_pick_.Invoke();
    Show(quick_pick_marker_, is_picked);
}

void SudokuPuzzleCellView::SetWrongNumberState(bool is_wrong) {
    if (is_wrong) on_wrong_number_.Invoke();
    Show(wrong_number_marker_, is_wrong);
}

Task<> SudokuPuzzleCellView::Play(const char* clip, const engine::Calls& calls) const {
    calls.Invoke();
    SudokuPuzzleCellStateView* const view = CurrentView();
    return view ? view->PlayAnimation(clip) : Task<>();
}

SudokuPuzzleCellStateView* SudokuPuzzleCellView::CurrentView() const {
    return (state_.is_draft ? notes_view_ : state_.is_colored ? colored_view_ : monochrome_view_).Get();
}

void SudokuPuzzleCellView::ShowCurrentView() {
    const SudokuPuzzleCellStateView* const current = CurrentView();
    for (const auto& view : {notes_view_, colored_view_, monochrome_view_})
        if (view) view->GetObject().SetActive(view.Get() == current);
    Draw();
}

void SudokuPuzzleCellView::Draw() const {
    if (SudokuPuzzleCellStateView* const view = CurrentView(); view && looks_)
        view->Draw(state_, is_selected_, background_, *looks_);
}

// --- its record ---

const std::string& SudokuPuzzleCellView::GetMemento() {
    if (record_.empty()) record_ = state_.Write();
    return record_;
}

void SudokuPuzzleCellView::SetMemento(const CellState& state, std::string_view record) {
    const auto look = [this] { return state_.is_draft ? 0 : state_.is_colored ? 1 : 2; };
    const int look_before = look();
    state_ = state;
    // The record names the look that was shown, coloured or plain. The number of the other look may be outdated.
    state_.MatchLooks();
    record_ = record;
    Show(given_marker_, state_.is_prefilled);
    if (look() == look_before) return Draw();
    ShowCurrentView();
    StateChanged.Raise(*this);
}

} // namespace sudoku::board
