/*
 * Checks the rules of a puzzle board: which numbers conflict, how puzzles are generated or taken
 * from ready-made layouts, how a board is saved and restored, and how it is blocked. The tests
 * build their boards in the fixture's world, change them through cells or level settings, and read
 * the result back from the cells. Two helpers reduce a board to its solution numbers and to its
 * count of given cells, so that a whole board can be compared in one expectation.
 */
#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "game/sudoku/board/build_board.h"
#include "game/sudoku/level_data/module_config.h"
#include "game/sudoku/shapes/solver.h"

namespace {

using namespace sudoku::board;
using namespace sudoku::level_data;
using enum SudokuLevelGridType;
using enum SudokuLevelGridOverlapType;
using testing::ElementsAre;

struct Board : testing::Test {
    engine::scene::World world;
    // Collects messages during a test, so that a refused record can be checked by the error it
    // reports.
    engine::LogCapture log;
};

std::vector<int> Solution(const SudokuGameLevelView& board) {
    std::vector<int> numbers;
    for (const auto* cell : board.Cells()) numbers.push_back(cell->TargetNumber());
    return numbers;
}
int CountGiven(const SudokuGameLevelView& board) {
    return int(std::ranges::count_if(board.Cells(), &SudokuPuzzleCellView::IsPrefilled));
}

TEST_F(Board, FindsConflictsInTheGroupsOfAllGrids) {
    SudokuGameLevelView& board = BuildBoard(world, Grid4, Overlap2Grids);
    // Cells 0 to 15 are the first grid, row by row, so 12 to 15 are its last row. Cell 15 also
    // lies in the second grid, where 18 is in its row.
    const auto& cells = board.Cells();
    SudokuPuzzleCellView& corner = *cells[15]; // the cell belongs to both grids
    cells[12]->SetNumber(3);                   // in the same row of the first grid
    cells[14]->SetNumber(4);                   // in the same row and the same box
    cells[18]->SetNumber(1);                   // in the same row of the second grid
    cells[27]->SetNumber(2);                   // in no common group
    EXPECT_THAT(board.ConflictingCells(corner, 3), ElementsAre(cells[12]));
    EXPECT_THAT(board.ConflictingCells(corner, 4), ElementsAre(cells[14]));
    EXPECT_THAT(board.ConflictingCells(corner, 1), ElementsAre(cells[18]));
    EXPECT_TRUE(board.CanSetNumberInCell(corner, 2));

    // The cell now holds the 2 that is asked about. Its own number must not count as a conflict
    // with itself.
    corner.SetNumber(2);
    EXPECT_TRUE(board.CanSetNumberInCell(corner, 2)) << "a cell is in nobody's way but others'";
    // In the draft state SetNumber adds a note. Cell 13 shares a row with cell 14, so an ordinary
    // 1 in cell 14 would forbid a 1 here.
    cells[14]->SetDraftState(true);
    cells[14]->SetNumber(1);
    EXPECT_TRUE(board.CanSetNumberInCell(*cells[13], 1)) << "notes don't count";
}

TEST_F(Board, MakesAPuzzleOfEveryShape) {
    for (const auto& shape : sudoku::shapes::AllShapes()) {
        SudokuGameLevelView& board = BuildBoard(world, shape.grid_type, shape.overlap_type);
        // Generation is random, so one good puzzle per shape would prove little.
        for (int round = 0; round < 20; ++round) {
            board.GenerateCells();
            // The solution leaves no cell open. A count of 1 therefore means that the numbers
            // break no rule of the shape, while 0 would mean that two of them clash.
            ASSERT_EQ(sudoku::shapes::CountSolutions(shape, Solution(board)), 1);
            // Without level settings half of the cells are given, rounded down: 8 of 16, or 40 of
            // 81.
            ASSERT_EQ(CountGiven(board), int(shape.cells.size()) / 2);
            // A given cell shows its solution from the start, and an open one shows 0.
            for (const auto* cell : board.Cells())
                ASSERT_EQ(cell->Number(), cell->IsPrefilled() ? cell->TargetNumber() : 0);
        }
    }
}

TEST_F(Board, SpreadsTheGivenCellsOverAllNumbers) {
    SudokuGameLevelView& board = BuildBoard(world, Grid4);
    const auto level = std::make_shared<SudokuGameLevelDataModel>();
    const SudokuPrefilledLevelsDataProvider puzzles;
    const SudokuGameModuleDataProvider looks;
    board.Initialize(level, puzzles, looks);

    // The level is shared with the board and changed after Initialize. Generation must use the
    // settings as they are at that moment.
    level->prefilled_cells_count = 8;
    board.GenerateCells();
    std::map<int, int> open;
    // Adding false still creates the entry, so a number without open cells would appear with 0.
    // Each number occurs four times in a 4x4 grid; with 8 of 16 cells given evenly, two of each
    // stay open.
    for (const auto* cell : board.Cells()) open[cell->TargetNumber()] += !cell->IsPrefilled();
    EXPECT_EQ(open, (std::map<int, int>{{1, 2}, {2, 2}, {3, 2}, {4, 2}}));

    level->is_prefilled_cells_count_range = true;
    level->prefilled_cells_count_range = {15, 17};
    std::set<int> counts;
    // The many rounds make it very unlikely that either 15 or 16 fails to turn up by chance. A
    // count of 17 would exceed the 16 cells.
    for (int round = 0; round < 100; ++round) {
        board.GenerateCells();
        counts.insert(CountGiven(board));
    }
    EXPECT_THAT(counts, ElementsAre(15, 16));
}

TEST_F(Board, RepeatsAReadyMadePuzzleOnlyAfterAllOthers) {
    SudokuGamePrefilledLevelDataModel calm{.level_type = "calm"};
    // A layout is a mask of 16 digits, a colon and 16 solution digits. The masks differ in their
    // single 1, so the index of the given cell tells which layout was used.
    for (const char* mask : {"1000", "0100", "0010"})
        calm.layouts.push_back({mask + std::string("000000000000:1234341221434321")});
    SudokuPrefilledLevelsDataProvider puzzles;
    puzzles.SetData({calm});
    const auto level = std::make_shared<SudokuGameLevelDataModel>();
    level->pt_level_type = "calm";
    SudokuGameLevelView& board = BuildBoard(world, Grid4);
    const SudokuGameModuleDataProvider looks;
    board.Initialize(level, puzzles, looks);
    // The board must have kept what it needs from Initialize, since the provider is empty from
    // here on.
    puzzles.ClearData();

    const auto given = [&] {
        board.GenerateCells();
        return (*std::ranges::find_if(board.Cells(), &SudokuPuzzleCellView::IsPrefilled))->Index();
    };
    // Three draws in a row must use three different layouts, in ten rounds one after another. A
    // random draw without memory would soon repeat one.
    for (int round = 0; round < 10; ++round) EXPECT_EQ((std::set{given(), given(), given()}).size(), 3u);
    // The solution reads 1234, 3412, 2143, 4321 row by row, so cell 4 starts the second row with
    // 3.
    EXPECT_EQ(board.Cells()[4]->TargetNumber(), 3);

    board.SpecificLayoutMode = true;
    // There are three layouts, so 7 is out of range and the first one is used instead.
    board.SpecificLayoutIndex = 7;
    EXPECT_EQ(given(), 0);
    board.SpecificLayoutIndex = 2;
    EXPECT_EQ(given(), 2);
    board.SpecificLayoutMode = false;
}

TEST_F(Board, IsRestoredFromItsRecordOrStaysUnchanged) {
    SudokuGameLevelView& board = BuildBoard(world, Grid6, Overlap2Grids);
    board.GenerateCells();
    board.ForceComplete();
    const std::string record = board.Serialize();
    SudokuGameLevelView& other = BuildBoard(world, Grid6, Overlap2Grids);
    ASSERT_TRUE(other.DeSerialize(record));
    EXPECT_EQ(other.Serialize(), record);
    EXPECT_EQ(Solution(other), Solution(board));

    // A record that does not fit changes nothing.
    const std::string cell = other.Cells()[0]->GetMemento();
    // The record starts with a bracket and the first cell's own record. What is left after them
    // can be joined to a changed first cell.
    const std::string rest = record.substr(cell.size() + 1);
    // The other number is in the range 1 to 6 and differs from the target: 2 becomes 3, and 6
    // becomes 1.
    const int target = other.Cells()[0]->TargetNumber(), another = target % 6 + 1;
    const auto with_first = [&](int shown, bool is_given, int solution) {
        CellState first = CellState::Read(cell);
        // Both numbers are set alike, so the cell shows the value whether it is coloured or plain.
        first.colored_number = first.monochrome_number = shown;
        first.is_prefilled = is_given;
        first.target_number = solution;
        return "[" + first.Write() + rest;
    };
    // In turn: a given cell that is empty, a given cell with a wrong number, a missing solution, a
    // solution that clashes with other cells, no text, too few cells, an empty cell record, cell 1
    // in the place of cell 0, a number outside the grid's range, and a record cut in half.
    for (const std::string& damaged :
         {with_first(0, true, target), with_first(another, true, target), with_first(0, false, 0),
          with_first(0, false, another), std::string(), "[" + cell + "]", "[{}" + rest,
          "[" + other.Cells()[1]->GetMemento() + rest, "[{[{[]},{[99]},{[99]}],0,0,0,0,1,0,0,1}" + rest,
          record.substr(0, record.size() / 2)}) {
        log.Clear();
        EXPECT_FALSE(other.DeSerialize(damaged)) << damaged;
        EXPECT_EQ(log.Count(engine::LogChannel::Error, "DeSerialize error"), 1);
        // Nothing may be applied before the whole record has been checked, or a failure late in
        // the text would leave a half-restored board.
        EXPECT_EQ(other.Serialize(), record);
    }
}

TEST_F(Board, RestoringARecordChangesNoHighlights) {
    SudokuGameLevelView& board = BuildBoard(world, Grid4);
    board.GenerateCells();
    board.Cells()[0]->SetHighlightedState(false);
    board.Cells()[1]->SetMutedState(true);
    const std::string record = board.Serialize();
    // The mute is lifted after the record was taken. If restoring brought highlights back, cell 1
    // would be muted again.
    board.Cells()[1]->SetMutedState(false);
    ASSERT_TRUE(board.DeSerialize(record));
    EXPECT_FALSE(board.Cells()[0]->IsHighlighted());
    EXPECT_FALSE(board.Cells()[1]->IsMuted());
}

TEST_F(Board, StaysBlockedUntilTheLastHolderReleasesIt) {
    SudokuGameLevelView& board = BuildBoard(world, Grid4);
    // Only the addresses matter. Both values are 0, so holders that were compared by value would
    // be taken for one.
    const int window = 0, pause = 0;
    board.Block(&window);
    // The same holder blocks twice but releases once. Holders are kept as a set and not counted,
    // or the board would still be blocked at the end.
    board.Block(&window);
    board.Block(&pause);
    board.Unblock(&window);
    EXPECT_TRUE(board.IsBlocked());
    board.Unblock(&pause);
    EXPECT_FALSE(board.IsBlocked());
}

} // namespace
