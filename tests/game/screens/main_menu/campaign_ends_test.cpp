// The way from the menu into a level, where the open levels end.
#include <gtest/gtest.h>

#include "game/app/api/start_flow.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/customer.h"
#include "tests/game/logged_in.h"
#include "tests/game/played_level.h"

namespace screens::main_menu {
namespace {

struct EndOfTheOpenLevels : testing::Test {
    auto& Campaign() { return game.Get<sudoku::campaign::ICampaignGameModeFacade>(); }
    // The index counts from zero, so 3 makes level 4 the next one. It has to be called while the
    // start window is up, because it gets to the menu by tapping Play there, and the campaign is
    // set before that tap.
    void ComeToTheMenuAt(int level_index) {
        SkipLoginReminder(game);
        Campaign().ResetToLevel(level_index);
        game.TapOn("StartGame/Play");
        game.Run(1);
    }

    PlayedGame game;
};

// The campaign counts its won levels: with this one won, the player would never be offered level 4 and its booster.
TEST_F(EndOfTheOpenLevels, ALockedLevelOnTheMapCanBeLookedAtButNotPlayed) {
    // With level 4 next, level 5 is the first locked one.
    ComeToTheMenuAt(3);
    game.TapOn("SagaMap/Level5");
    ASSERT_EQ(game.TopWindow(), "StartLevel");
    EXPECT_EQ(game.TextOf("StartLevel/Title"), "Level 5");
    ASSERT_FALSE(game.Sees("StartLevel/Play"));
    EXPECT_EQ(game.TextOf("StartLevel/Locked/Text"), "Opens after level 4");
    game.TapOn("StartLevel/Ok");

    // Having looked at level 5 must not change what Play offers: it is still level 4, which can be
    // played and brings its booster.
    game.TapOn("MainMenu/Play");
    EXPECT_FALSE(game.Sees("StartLevel/Locked"));
    game.TapOn("StartLevel/Play");
    EXPECT_EQ(game.TopWindow(), "BoosterUnlock");
}

TEST_F(EndOfTheOpenLevels, AfterTheLastLevelComesTheMapWhereEachCanBePlayedAgain) {
    const int count = int(Campaign().Levels().size());
    SkipPresent(game);
    // The last index is one less than the count: with 30 levels it would be 29, shown as "Level
    // 30".
    ComeToTheMenuAt(count - 1);
    game.TapOn("MainMenu/Play");
    game.TapOn("StartLevel/Play");
    SolveLevel(game);
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("WinLevel"); }));
    EXPECT_EQ(game.TextOf("WinLevel/Last"), "That was the last level!");
    EXPECT_FALSE(game.Sees("WinLevel/Next"));
    game.TapOn("WinLevel/Map");
    game.Run(1);
    EXPECT_EQ(game.TopWindow(), "MainMenu");
    // After a restart the menu can only know of the last win from what was saved. It offers the
    // last level again, now with its star.
    game.Kill();
    game.Start();
    game.TapOn("StartGame/Play");
    game.TapOn("MainMenu/Play");
    EXPECT_EQ(game.TextOf("StartLevel/Title"), "Level " + engine::ToText(count));
    EXPECT_TRUE(game.Sees("StartLevel/Star"));
    game.TapOn("StartLevel/Close");

    using enum game_foundation::custom_events::CustomEventTriggerType;
    // Index 3 replays level 4 long after it was won. Next then leads on to level 5 by the level
    // just played, not by the end of the campaign.
    game.Get<game_foundation::custom_events::ICustomEventsManager>().ThrowEvent(SudokuGameStartRequest,
                                                                                {{"level_index", 3}});
    game.Run(1);
    SolveLevel(game);
    EXPECT_EQ(Campaign().TryGetLevelUserData(3)->stars_count, 3);
    game.TapOn("WinLevel/Next");
    game.Run(1);
    EXPECT_EQ(game.TextOf("StartLevel/Title"), "Level 5");
}

TEST(EndOfTheCampaign, WithTheMenuStillLockedLeadsToTheStartWindow) {
    struct LockedMenu final : app::start_flow::IStartFlowModuleFacade {
        bool IsMainMenuUnlocked() const override { return false; }
    };
    PlayedGame game([](engine::application::Application& application) {
        application.services.Add<LockedMenu>().As<app::start_flow::IStartFlowModuleFacade>();
    });
    OpenLevel(game, int(game.Get<sudoku::campaign::ICampaignGameModeFacade>().Levels().size()) - 1);
    SolveLevel(game);
    game.TapOn("WinLevel/Map");
    game.Run(1);
    EXPECT_EQ(game.TopWindow(), "StartGame");
}

} // namespace
} // namespace screens::main_menu
