#include "game/screens/puzzle/moments/moments.h"

namespace screens::puzzle {

using sudoku::level::GridChangedEventType;

void LevelMomentsView::OnStartActive() {
    Level& level = *ViewModel().level;
    subscriptions += level.GridChanged.Subscribe(this, &Self::HandleGridChanged);
    subscriptions += level.EntryRefused.Subscribe([this] { Notice(Move::Refused); });
    subscriptions += level.SelectedCell().ModelChanged.Subscribe([this] { Notice(Move::Chosen); });
    subscriptions += level.SelectedNumber().ModelChanged.Subscribe([this] { Notice(Move::Chosen); });
    subscriptions += level.GroupCompleted.Subscribe([this] { happened_.Raise("GroupCompleted"); });
    subscriptions +=
        ViewModel().boosters->Used.Subscribe([this](BoosterType type) { happened_.Raise(engine::ToText(type)); });
}

// A number that is merely not the solution's sounds like any other: the ear must not give the puzzle away.
void LevelMomentsView::HandleGridChanged(const sudoku::level::GridChangedEventArgs& change) {
    Level& level = *ViewModel().level;
    const bool is_note = level.IsDraft().Value() && !level.IsPauseToken().Value();
    if (change.event_type == GridChangedEventType::GridInitialized) move_ = Move::None;
    if (change.event_type == GridChangedEventType::CellReset) Notice(Move::Erased);
    if (change.event_type == GridChangedEventType::CellSet) Notice(is_note ? Move::NoteSet : Move::NumberSet);
    if (change.event_type == GridChangedEventType::PreviousActionUndo) Notice(Move::Undone);
}

void LevelMomentsView::Update(float) {
    const Move move = std::exchange(move_, Move::None);
    if (move == Move::None) return;
    // While the player can't touch the board, the level chooses and tidies up by itself.
    if (move <= Move::Erased && ViewModel().level->IsPauseToken().Value()) return;
    happened_.Raise(engine::ToText(move));
}

} // namespace screens::puzzle
