/*
 * Checks the window after a won campaign level: its points, the stars that light up over time and
 * the ways to leave it. A staged level is won with a given number of stars, its model opens the
 * window, and the game is run in small steps to watch the stars arrive. The result then tells
 * whether the next level is to be played.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "tests/game/screens/staged_level.h"

namespace screens {
namespace {

using window_layer::ScenarioType;

// Each visible star adds 1, so the sum runs from 0 to 3.
int StarsOf(PlayedGame& game) {
    return game.Sees("WinLevel/First/Star") + game.Sees("WinLevel/Second/Star") + game.Sees("WinLevel/Third/Star");
}

TEST(CampaignWinWindow, ShowsThePointsAndThenTheStarsOneByOne) {
    PlayedGame game;
    // Index 13 is shown to the player as level 14.
    const StagedLevel won = StagedLevel(game, 13).Win(2);
    game.Open(ScenarioType::WinLevel, won.WinModel());
    const auto& result = *won.level->Result();
    EXPECT_EQ(game.TextOf("WinLevel/Title"), "Level 14 complete!");
    EXPECT_EQ(game.TextOf("WinLevel/Scores"), fmt::format("Score {} Time bonus {} Total {}", result.score,
                                                          result.time_bonus, result.score + result.time_bonus));
    game.Run(1.8f);
    // Looks at about 1.8, 2.3, 2.8 and 3.3 seconds. The second 2 proves that no third star
    // follows.
    for (const int stars : {0, 1, 2, 2}) {
        EXPECT_EQ(StarsOf(game), stars);
        game.Run(0.5f);
    }
    game.TapOn("WinLevel/Next");
    EXPECT_TRUE(game.ResultOf<WinLevelResultModel>()->play_next_level);
}

TEST(CampaignWinWindow, StarsOfOneWinDoNotReachIntoTheNext) {
    PlayedGame game;
    const StagedLevel best = StagedLevel(game).Win(3), worst = StagedLevel(game).Win(1);
    game.Open(ScenarioType::WinLevel, best.WinModel());
    // Leaves while stars are still due, judging by the timing in the test above, so late ones
    // could spill into the next window.
    game.Run(2.2f);
    game.TapOn("WinLevel/Next");
    game.Settle();

    game.Open(ScenarioType::WinLevel, worst.WinModel());
    EXPECT_EQ(StarsOf(game), 0);
    // Long enough for leftover stars to show up; only the one that was won may.
    game.Run(5);
    EXPECT_EQ(StarsOf(game), 1);
}

TEST(CampaignWinWindow, HasACloseButtonOnceThereIsAMainMenu) {
    PlayedGame game;
    const StagedLevel won = StagedLevel(game).Win();
    game.Open(ScenarioType::WinLevel, won.WinModel());
    EXPECT_FALSE(game.Sees("WinLevel/Close"));
    game.PressBack();
    EXPECT_FALSE(game.ResultOf<WinLevelResultModel>()->play_next_level);

    // The same win is shown again, so it is the campaign's progress that brings the Close button,
    // not the level won.
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(13);
    game.Open(ScenarioType::WinLevel, won.WinModel());
    game.TapOn("WinLevel/Close");
    EXPECT_FALSE(game.ResultOf<WinLevelResultModel>()->play_next_level);
}

} // namespace
} // namespace screens
