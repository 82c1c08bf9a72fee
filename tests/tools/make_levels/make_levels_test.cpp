/*
 * Checks the level maker from its finished puzzles down to the rules behind them. Puzzles made
 * anew must stand in the game's content exactly as written there, so a change in how they are made
 * shows up until the content is made again. The other tests use small boards or invented puzzles
 * to check the estimated solving time, the time limits drawn from it and the grading by technique.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "tools/make_levels/level_type.h"

using namespace make_levels;

// Large and hard boards take seconds to make.
static std::vector<const char*> Types(std::vector<const char*> quick, std::vector<const char*> slow) {
    // Without LONG_RUNS only the quick types are compared with the content.
    if (LONG_RUNS) quick.insert(quick.end(), slow.begin(), slow.end());
    return quick;
}

// Fails when the puzzles in the content folder were not made anew after a change of the tool.
TEST(MakeLevels, GivesTheLevelsThatTheContentHas) {
    std::ifstream file(SOURCE_FOLDER + "/content/resources/Configs/Game/SudokuPrefilledLevelsConfig.yaml");
    const std::string content(std::istreambuf_iterator<char>(file), {});
    for (const char* name : Types({"4 gentle"}, {"6+6 easy", "6 medium"})) {
        const LevelType type = MakeLevelType(name);
        // All puzzles of the level are joined into one text before the search, so their order,
        // indentation and quotes must match the file too.
        std::string layouts;
        for (const Puzzle& puzzle : type.PuzzlesOfLevel(0))
            layouts += "      - { layout_raw_data: \"" + puzzle.LayoutText(type.shape) + "\" }\n";
        EXPECT_NE(content.find(layouts), content.npos) << name;
    }
}

// Of two cells that are open at once, the first is found sooner.
TEST(MakeLevels, APersonLooksLongerWhenFewMovesAreOpen) {
    using namespace sudoku::shapes;
    const BoardShape& shape = ShapeOf(SudokuLevelGridType::Grid4, SudokuLevelGridOverlapType::None);
    // A 0 is an open cell. The first board lacks only its first number, the second also its last,
    // so the second takes longer but less than twice as long.
    const double one = SecondsToSolve(shape, {0, 2, 3, 4, 3, 4, 1, 2, 2, 1, 4, 3, 4, 3, 2, 1});
    const double two = SecondsToSolve(shape, {0, 2, 3, 4, 3, 4, 1, 2, 2, 1, 4, 3, 4, 3, 2, 0});
    EXPECT_GT(two, one);
    EXPECT_LT(two, 2 * one);
}

// Limits are tried in steps of a minute: at the chosen one the share of lost games is within
// bounds, and 60 seconds less would already lose too many.
TEST(MakeLevels, TheTimeLimitIsTheShortestWithWhichFewEnoughGamesAreLost) {
    using namespace sudoku::shapes;
    const BoardShape& shape = ShapeOf(SudokuLevelGridType::Grid9, SudokuLevelGridOverlapType::None);
    for (const double lost : {0.05, 0.1}) {
        const Difficulty difficulty{.lost = lost};
        const LevelType type{"", shape, difficulty, 1, {{{}, {}, 500}, {{}, {}, 700}}};
        EXPECT_LE(ShareAbove(type.MaxTime(), type.puzzles), lost);
        EXPECT_GT(ShareAbove(type.MaxTime() - 60, type.puzzles), lost);
    }
}

// On a limit of 480 the extra time is 420 seconds at level 1, then 240, 120 and 60 at levels 10,
// 20 and 30, and nothing from level 60 on.
TEST(MakeLevels, BeginnersGetExtraTimeThatMeltsAway) {
    for (const auto& [level, limit] : {std::pair{1, 900}, {10, 720}, {20, 600}, {30, 540}, {60, 480}, {300, 480}})
        EXPECT_EQ(TimeLimit(480, level), limit) << level;
}

TEST(MakeLevels, GradesByTheHardestStep) {
    using namespace sudoku::shapes;
    const BoardShape& shape = ShapeOf(SudokuLevelGridType::Grid4, SudokuLevelGridOverlapType::None);
    const Numbers last_cell{1, 2, 3, 4, 3, 4, 1, 2, 2, 1, 4, 3, 0, 3, 2, 1};
    // LastCell can fill the 2 in the first box and the 4 in the last, but then every row, column
    // and box still lacks at least two numbers. PlaceInBox goes on: in the top right box, 3 fits
    // only the third cell of the first row, as the second row and the fourth column already have
    // one.
    const Numbers place_in_box{1, 0, 0, 0, 3, 4, 0, 0, 0, 0, 1, 2, 0, 0, 0, 3};
    EXPECT_TRUE(CanSolve(shape, last_cell, Technique::LastCell));
    EXPECT_FALSE(CanSolve(shape, place_in_box, Technique::LastCell));
    EXPECT_TRUE(CanSolve(shape, place_in_box, Technique::PlaceInBox));
    // Only the upper two rows are given. Swapping the lower two rows of any solution gives
    // another, so no technique can settle them.
    EXPECT_FALSE(CanSolve(shape, {1, 2, 3, 4, 3, 4, 1, 2}, Technique::TwoLinks)) << "several solutions";
}
