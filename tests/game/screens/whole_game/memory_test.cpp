#include "game/sudoku/api/campaign.h"
#include "tests/game/customer.h"
#include "tests/game/heap.h"
#include "tests/game/logged_in.h"
#include "tests/game/played_level.h"

namespace screens {
namespace {

struct Memory : testing::Test {
    void Win(int level_index) {
        game.RunUntil([&] { return game.Sees("MainMenu"); });
        game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(level_index);
        game.TapOn("MainMenu/Play");
        game.TapOn("StartLevel/Play");
        if (game.TopWindow() == "BoosterUnlock") game.TapOn("BoosterUnlock/Continue");
        SolveLevel(game);
        game.TapOn("WinLevel/Close");
        game.Run(1);
        if (game.Sees("StandInPanel")) game.TapOn("StandInPanel/Close");
    }

    PlayedGame game;
};

TEST_F(Memory, DoesNotGrowWithTheLevelsThatAreWonInOneRun) {
    SkipPresent(game);
    SkipLoginReminder(game);
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(13);
    game.TapOn("StartGame/Play");

    // What a level shows is made when it is first needed, and then waits in pools: the first round fills them.
    const std::vector different_levels{13, 23, 33, 53, 63, 93, 140, 190, 250, 299};
    constexpr int rounds = 4;
    std::int64_t before = 0;
    for (int round = 0; round <= rounds && !HasFailure(); ++round) {
        for (const int level_index : different_levels) Win(level_index);
        if (round == 0) before = HeapBytes();
    }
    // Some lines in the log, which this fixture keeps, and in the statistics.
    constexpr int bytes_a_level = 5'000;
    EXPECT_LT(HeapBytes() - before, rounds * std::ssize(different_levels) * bytes_a_level);
}

} // namespace
} // namespace screens
