// The way from the menu into a level, where the open levels end.
#include <gtest/gtest.h>

#include "game/app/api/start_flow.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/customer.h"
#include "tests/game/logged_in.h"
#include "tests/game/played_level.h"

namespace screens::main_menu {
namespace {

struct EndOfTheOpenLevels : testing::Test {
    auto& Campaign() { return game.Get<sudoku::campaign::ICampaignGameModeFacade>(); }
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
    ComeToTheMenuAt(3);
    game.TapOn("SagaMap/Level5");
    ASSERT_EQ(game.TopWindow(), "StartLevel");
    EXPECT_EQ(game.TextOf("StartLevel/Title"), "Level 5");
    ASSERT_FALSE(game.Sees("StartLevel/Play"));
    EXPECT_EQ(game.TextOf("StartLevel/Locked/Text"), "Opens after level 4");
    game.TapOn("StartLevel/Ok");

    game.TapOn("MainMenu/Play");
    EXPECT_FALSE(game.Sees("StartLevel/Locked"));
    game.TapOn("StartLevel/Play");
    EXPECT_EQ(game.TopWindow(), "BoosterUnlock");
}

TEST_F(EndOfTheOpenLevels, AfterTheLastLevelTheGameGoesOn) {
    const int count = int(Campaign().Levels().size());
    SkipPresent(game);
    ComeToTheMenuAt(count - 1);
    game.TapOn("MainMenu/Play");
    game.TapOn("StartLevel/Play");
    SolveLevel(game);
    game.TapOn("WinLevel/Next");
    game.Run(1);
    EXPECT_EQ(game.TextOf("StartLevel/Title"), "Level " + engine::ToText(count));
    EXPECT_TRUE(game.Sees("StartLevel/Star"));
    game.Kill();
    game.Start();
    game.TapOn("StartGame/Play");
    game.TapOn("MainMenu/Play");
    game.TapOn("StartLevel/Play");
    WaitForBoard(game);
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
    game.TapOn("WinLevel/Next");
    game.Run(1);
    EXPECT_EQ(game.TopWindow(), "StartGame");
}

} // namespace
} // namespace screens::main_menu
