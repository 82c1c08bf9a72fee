#include <gtest/gtest.h>

#include <fstream>

#include "tools/make_levels/level_type.h"

using namespace make_levels;

// Large and hard boards take seconds to make.
static std::vector<const char*> Types(std::vector<const char*> quick, std::vector<const char*> slow) {
    if (LONG_RUNS) quick.insert(quick.end(), slow.begin(), slow.end());
    return quick;
}

// Fails when the puzzles in the content folder were not made anew after a change of the tool.
TEST(MakeLevels, GivesTheLevelsThatTheContentHas) {
    std::ifstream file(SOURCE_FOLDER + "/content/resources/Configs/Game/SudokuPrefilledLevelsConfig.yaml");
    const std::string content(std::istreambuf_iterator<char>(file), {});
    for (const char* name : Types({"4 gentle"}, {"6+6 easy", "6 medium", "9 starter"})) {
        const LevelType type = MakeLevelType(name);
        std::string layouts;
        for (const Puzzle& puzzle : type.PuzzlesOfLevel(0))
            layouts += "      - { layout_raw_data: \"" + puzzle.LayoutText(type.shape) + "\" }\n";
        EXPECT_NE(content.find(layouts), content.npos) << name;
    }
}

TEST(MakeLevels, TheTimeLimitAllowsForNotesOverlapsAndLargeBoards) {
    using namespace sudoku::shapes;
    using enum SudokuLevelGridType;
    using enum SudokuLevelGridOverlapType;
    // Of a board whose steps take five minutes.
    const auto limit = [](const BoardShape& shape, Technique needed) {
        const Difficulty difficulty{.needed = needed};
        const Puzzle puzzle{Numbers(shape.cells.size()), {}, {.seconds = 300}};
        return LevelType{"", shape, difficulty, {puzzle}}.MaxTime();
    };
    EXPECT_EQ(limit(ShapeOf(Grid9, None), Technique::OnlyNumber), 600);
    EXPECT_GT(limit(ShapeOf(Grid9, None), Technique::Pair), 600);
    EXPECT_GT(limit(ShapeOf(Grid4, Overlap2Grids), Technique::OnlyNumber), 600);
    EXPECT_GT(limit(ShapeOf(Grid10, None), Technique::OnlyNumber), 600);
}

TEST(MakeLevels, GivesBeginnersTwiceTheTimeAndTakesItAwaySlowly) {
    for (const auto& [level, limit] : {std::pair{1, 960}, {30, 960}, {31, 960}, {45, 720}, {60, 480}, {300, 480}})
        EXPECT_EQ(TimeLimit(480, level), limit) << level;
}

TEST(MakeLevels, GradesByTheHardestStep) {
    using namespace sudoku::shapes;
    const BoardShape& shape = ShapeOf(SudokuLevelGridType::Grid4, SudokuLevelGridOverlapType::None);
    const auto hardest = [&](const Numbers& givens) { return SolveLikeAPerson(shape, givens, Technique::TwoLinks); };

    EXPECT_EQ(hardest({1, 2, 3, 4, 3, 4, 1, 2, 2, 1, 4, 3, 0, 3, 2, 1})->hardest, Technique::LastCell);
    EXPECT_EQ(hardest({1, 0, 0, 0, 3, 4, 0, 0, 0, 0, 1, 2, 0, 0, 0, 3})->hardest, Technique::PlaceInBox);
    EXPECT_FALSE(hardest({1, 2, 3, 4, 3, 4, 1, 2})) << "several solutions";
}
