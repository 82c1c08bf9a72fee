#include <gmock/gmock.h>

#include "game/sudoku/board/build_board.h"
#include "game/sudoku/memento/memento_text.h"
#include "game/sudoku/shapes/solver.h"

namespace {

using namespace sudoku::board;
using namespace sudoku::level_data;
using enum SudokuLevelGridType;
using enum SudokuLevelGridOverlapType;
using testing::ElementsAre;
using testing::IsEmpty;

struct Board : testing::Test {
    engine::scene::World world;
};

TEST_F(Board, RefusesWhatStandsInAGroupOfAnyGrid) {
    SudokuGameLevelView& board = BuildBoard(world, Grid4, Overlap2Grids);
    const auto& cells = board.Cells();
    // The second grid begins in the third column and row of the first.
    SudokuPuzzleCellView& shared = *cells[15];
    ASSERT_EQ(board.GroupsOf(shared).size(), 5u);

    cells[12]->SetNumber(3); // its row in the first grid
    cells[27]->SetNumber(2); // the far corner of the second grid
    cells[20]->SetNumber(1); // its row in the second grid
    EXPECT_THAT(board.ConflictingCells(shared, 3), ElementsAre(cells[12]));
    EXPECT_TRUE(board.CanSetNumberInCell(shared, 2));

    cells[14]->SetNumber(4); // shares a row and a box with it
    EXPECT_THAT(board.ConflictingCells(shared, 4), ElementsAre(cells[14]));
    shared.SetNumber(2);
    EXPECT_TRUE(board.CanSetNumberInCell(shared, 2)) << "a cell is no conflict of its own";

    cells[13]->SetDraftState(true);
    cells[13]->SetNumber(2);
    EXPECT_TRUE(board.CanSetNumberInCell(*cells[12], 1));
    EXPECT_THAT(board.ConflictingCells(*cells[12], 2), ElementsAre(&shared)) << "notes don't count";
}

} // namespace
