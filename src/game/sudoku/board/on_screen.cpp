#include "game/sudoku/board/on_screen.h"

#include "engine/input/colliders.h"

namespace sudoku::board {

CellContent BoardOnScreen::Cell(int index) const {
    const SudokuPuzzleCellView& cell = *board_->Cells().at(index);
    return {index, {cell.Numbers().begin(), cell.Numbers().end()}, cell.IsDraft(), cell.IsPrefilled()};
}

std::optional<CellContent> BoardOnScreen::SelectedCell() const {
    const auto selected = std::ranges::find_if(board_->Cells(), &SudokuPuzzleCellView::IsSelected);
    if (selected == board_->Cells().end()) return {};
    return Cell((*selected)->Index());
}

engine::Rectangle BoardOnScreen::CellBounds(int index) const {
    return board_->Cells().at(index)->GetObject().Get<engine::input::BoxCollider>()->Bounds();
}

Task<> BoardOnScreen::StartAnimation() {
    return board_->GetObject().Get<SudokuGameLevelTransformStartAnimationView>()->StartAnimation();
}

} // namespace sudoku::board
