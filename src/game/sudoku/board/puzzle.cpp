// The part of the board that makes puzzles.
#include "game/sudoku/board/board.h"
#include "game/sudoku/level_data/levels.h"
#include "game/sudoku/shapes/layout_text.h"
#include "game/sudoku/shapes/solver.h"

namespace sudoku::board {

static void Give(SudokuPuzzleCellView& cell) {
    cell.SetNumber(cell.TargetNumber());
    cell.SetPrefilled(true);
}

void SudokuGameLevelView::GenerateCells() {
    if (layouts_.empty()) {
        const shapes::Numbers solution = shapes::FillAtRandom(*shape_, std::uint32_t(random.GetRange(0, INT_MAX)));
        for (SudokuPuzzleCellView* const cell : cells_) {
            cell->Clear();
            cell->SetTargetNumber(solution[cell->Index()]);
        }
        ChooseGivenCells();
        return;
    }

    if (SpecificLayoutMode) {
        const bool is_there = SpecificLayoutIndex >= 0 && SpecificLayoutIndex < int(layouts_.size());
        return SetPuzzle(layouts_[is_there ? SpecificLayoutIndex : 0]);
    }
    if (unused_layouts_.empty()) unused_layouts_ = layouts_;
    const auto chosen = unused_layouts_.begin() + random.GetRange(0, int(unused_layouts_.size()));
    const std::string layout = *chosen;
    unused_layouts_.erase(chosen);
    SetPuzzle(layout);
}

void SudokuGameLevelView::SetPuzzle(std::string_view layout) {
    const auto numbers =
        shapes::SudokuPuzzleHelper::GenerateSudokuGamePrefilledNumbersDataModel(GridType(), GridOverlapType(), layout);
    if (numbers.size() != cells_.size())
        throw engine::FormatError("a layout for another board: " + std::string(layout));
    for (SudokuPuzzleCellView* const cell : cells_) {
        cell->Clear();
        cell->SetTargetNumber(numbers[cell->Index()].number);
    }
    for (SudokuPuzzleCellView* const cell : cells_)
        if (numbers[cell->Index()].is_prefilled) Give(*cell);
}

// Spreads the given cells over all numbers. As long as possible, two cells of each number are left to the player.
void SudokuGameLevelView::ChooseGivenCells() {
    const auto [lowest, highest] = level_->prefilled_cells_count_range;
    const int count =
        level_->is_prefilled_cells_count_range ? random.GetRange(lowest, highest + 1) : level_->prefilled_cells_count;

    std::vector<CellsGroup> cells_by_number(GroupSize());
    for (SudokuPuzzleCellView* const cell : cells_) cells_by_number[cell->TargetNumber() - 1].push_back(cell);
    for (int left = count; left > 0; --left) {
        std::vector<CellsGroup*> preferred, possible;
        for (CellsGroup& cells : cells_by_number) {
            if (cells.size() > 2) preferred.push_back(&cells);
            if (!cells.empty()) possible.push_back(&cells);
        }
        if (possible.empty()) return;
        CellsGroup& cells = *random.GetRandomItem(preferred.empty() ? possible : preferred);
        const auto chosen = cells.begin() + random.GetRange(0, int(cells.size()));
        Give(**chosen);
        cells.erase(chosen);
    }
}

} // namespace sudoku::board
