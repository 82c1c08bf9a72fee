/*
 * Tests the shapes of the boards and what is built on them: the solver, which counts solutions and
 * fills boards, and the reading of stored layouts. A board is a flat list of numbers in the order
 * of its shape's cells, with 0 for an open cell. The solver's counter also serves to check the
 * boards that it fills at random.
 */
#include <gtest/gtest.h>

#include "game/sudoku/shapes/layout_text.h"
#include "game/sudoku/shapes/solver.h"

using namespace sudoku::shapes;
using enum SudokuLevelGridType;
using enum SudokuLevelGridOverlapType;

TEST(Shapes, HaveTheRightCellsAndGroups) {
    struct Expected {
        SudokuLevelGridType grid_type;
        SudokuLevelGridOverlapType overlap_type;
        size_t cells, groups, boxes;
        int side;
    };
    // Grids that overlap share cells: two of Grid4 have 2 * 16 - 4 = 28. There the shared cells
    // are a whole box, which counts once, so 24 groups become 23. Two of Grid6 share 4 cells but
    // no box, and all 36 groups remain.
    const std::vector<Expected> table = {
        {Grid4, None, 16, 12, 4, 4},
        {Grid4, Overlap2Grids, 28, 23, 7, 6},
        {Grid4, Overlap3Grids, 40, 34, 10, 8},
        {Grid6, None, 36, 18, 6, 6},
        {Grid6, Overlap2Grids, 68, 36, 12, 10},
        {Grid6, Overlap3Grids, 100, 54, 18, 14},
        {Grid8, None, 64, 24, 8, 8},
        {Grid8, Overlap2Grids, 124, 48, 16, 14},
        {Grid9, None, 81, 27, 9, 9},
        {Grid9, Overlap2Grids, 153, 53, 17, 15},
        {Grid10, None, 100, 30, 10, 10},
    };
    // With equal sizes, a shape added without a row here fails the test.
    EXPECT_EQ(AllShapes().size(), table.size());
    for (const Expected& expected : table) {
        const BoardShape& shape = ShapeOf(expected.grid_type, expected.overlap_type);
        SCOPED_TRACE(testing::Message() << shape.group_size << " x " << static_cast<int>(shape.overlap_type));
        EXPECT_EQ(shape.cells.size(), expected.cells);
        EXPECT_EQ(shape.groups.size(), expected.groups);
        EXPECT_EQ(shape.boxes.size(), expected.boxes);
        EXPECT_EQ(shape.side, expected.side);
        // The cells end with the bottom right corner of the square around all grids.
        EXPECT_EQ(shape.cells.back().column, shape.side - 1);
        EXPECT_EQ(shape.cells.back().row, shape.side - 1);
        for (const auto& group : shape.groups)
            EXPECT_EQ(std::set(group.begin(), group.end()).size(), static_cast<size_t>(shape.group_size));
        for (const auto& box : shape.boxes)
            for (int cell : box) EXPECT_EQ(shape.cells[cell].is_dark, shape.cells[box[0]].is_dark);
    }
    // Not every pair of type and overlap has a shape.
    EXPECT_THROW(ShapeOf(Grid9, Overlap3Grids), std::invalid_argument);
}

TEST(Solver, CountsSolutions) {
    const BoardShape& small = ShapeOf(Grid4, None);
    // The last argument limits the count. With room enough all 288 full boards are found; without
    // it counting stops at 2, which is enough to tell one solution from several.
    EXPECT_EQ(CountSolutions(small, Numbers(16), 1000), 288);
    EXPECT_EQ(CountSolutions(small, Numbers(16)), 2);
    // Only the last row is open, and the columns force 4, 3, 2, 1 into it.
    EXPECT_EQ(CountSolutions(small, {1, 2, 3, 4, 3, 4, 1, 2, 2, 1, 4, 3, 0, 0, 0, 0}), 1);
    EXPECT_EQ(CountSolutions(small, {1, 0, 0, 1}), 0) << "equal numbers in a row";
    // The row leaves only 4 for the fourth cell, but the 4 below it is in the same column.
    EXPECT_EQ(CountSolutions(small, {1, 2, 3, 0, 0, 0, 0, 4}), 0) << "a cell without a number";
}

TEST(Solver, FillsEveryBoardByTheRules) {
    for (const BoardShape& shape : AllShapes()) {
        for (std::uint32_t seed = 0; seed < 50; ++seed) {
            const Numbers numbers = FillAtRandom(shape, seed);
            // A full board counts as one solution only when no group repeats a number.
            ASSERT_EQ(CountSolutions(shape, numbers), 1) << shape.group_size << ", seed " << seed;
        }
        // The seed alone decides the board, so a failing seed can be run again.
        EXPECT_EQ(FillAtRandom(shape, 7), FillAtRandom(shape, 7));
        EXPECT_NE(FillAtRandom(shape, 7), FillAtRandom(shape, 8));
    }
}

TEST(LayoutText, IsConvertedToTheOrderOfTheBoardsCells) {
    // Says that `count` characters at `from` in the stored text belong at `to` in the board's
    // order.
    struct Move {
        int to, from, count;
    };
    struct Case {
        SudokuLevelGridType grid_type;
        SudokuLevelGridOverlapType overlap_type;
        int cells;
        std::vector<Move> moves;
    };
    // In the first case characters 14 to 17 go to 12 and characters 12 and 13 go to 16, so two
    // neighbouring runs change places. Without moves the text must come back unchanged.
    const std::vector<Case> cases = {
        {Grid4, Overlap2Grids, 28, {{12, 14, 4}, {16, 12, 2}}},
        {Grid4, Overlap3Grids, 40, {{12, 14, 4}, {16, 12, 2}, {24, 26, 4}, {28, 24, 2}}},
        {Grid6, Overlap2Grids, 68, {{30, 34, 6}, {36, 30, 4}}},
        {Grid6, Overlap3Grids, 100, {{30, 34, 6}, {36, 30, 4}, {62, 66, 6}, {68, 62, 4}}},
        {Grid8, Overlap2Grids, 124, {{56, 62, 8}, {64, 56, 6}}},
        {Grid9, Overlap2Grids, 153, {{63, 69, 9}, {72, 84, 9}, {81, 63, 6}, {87, 78, 6}}},
        {Grid9, None, 81, {}},
        {Grid10, Overlap2Grids, 100, {}},
    };
    for (const Case& c : cases) {
        std::string stored;
        // Gives each cell a character of its own, so that any misplaced one shows.
        for (int i = 0; i < c.cells; ++i) stored += static_cast<char>(i + 1);
        std::string expected = stored;
        // Copies from `stored`, as the text being built may already be overwritten there.
        for (const Move& move : c.moves) expected.replace(move.to, move.count, stored, move.from, move.count);
        EXPECT_EQ(SudokuPuzzleHelper::CocosToNormalLevelStringAdaptation(c.grid_type, c.overlap_type, stored), expected)
            << c.cells;
    }
}

TEST(LayoutText, IsParsedAndCheckedForErrors) {
    const auto read = SudokuPuzzleHelper::GenerateSudokuGamePrefilledNumbersDataModel;
    // The first part marks the cells, with 0 for an open one; the second holds their numbers, with
    // "a" for 10. Three cells pass for a board of 100, so callers must compare the size
    // themselves.
    const auto numbers = read(Grid10, None, "x01:19a:ignored");
    ASSERT_EQ(numbers.size(), 3u);
    EXPECT_EQ(numbers[0].number, 1);
    EXPECT_TRUE(numbers[0].is_prefilled);
    EXPECT_FALSE(numbers[1].is_prefilled);
    EXPECT_EQ(numbers[2].number, 10);

    for (const char* malformed : {"", "1000", "1000:12b4", "100:1234"})
        EXPECT_ANY_THROW(read(Grid4, None, malformed)) << malformed;
    EXPECT_ANY_THROW(read(Grid4, Overlap2Grids, "1000000000000:1234123412341")) << "ends within the moved cells";
}
