#pragma once

#include "game/sudoku/api/board.h"
#include "game/sudoku/board/board.h"

namespace sudoku::board {

class BoardOnScreen final : public IBoardOnScreen {
public:
    explicit BoardOnScreen(SudokuGameLevelView& board) : board_(board) {}

    int CellsCount() const override { return int(board_->Cells().size()); }
    int ColumnsCount() const override { return shapes::ShapeOf(board_->GridType(), board_->GridOverlapType()).side; }
    CellContent Cell(int index) const override;
    std::optional<CellContent> SelectedCell() const override;
    engine::Rectangle CellBounds(int index) const override;
    void ExternalClick(int index) override { board_->Cells().at(index)->ExternalClick(); }

    void Show() override { board_->GetObject().SetActive(true); }
    void Hide() override { board_->GetObject().SetActive(false); }
    void SetRoom(const engine::Rectangle& room, float banner_height) override {
        board_->GridView().SetRoom(room, banner_height);
    }
    bool IsDragged() const override { return board_->GridView().IsDragged(); }
    void UpdateScrollRectForBanner(bool is_banner_visible) override {
        board_->GridView().UpdateScrollRectForBanner(is_banner_visible);
    }
    void SetStartPosition() override { board_->GridView().SetStartPosition(); }
    Task<> StartAnimation() override;

private:
    const Ref<SudokuGameLevelView> board_;
};

} // namespace sudoku::board
