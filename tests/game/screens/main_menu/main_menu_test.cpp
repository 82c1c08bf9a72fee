/*
 * Walks the main menu through its buttons, offers and level starts and checks which scenario is on
 * top after each step. The fixture moves the campaign on, puts the menu in place and ends the
 * window on top with a result of the test's choice, so most windows behind the buttons need not be
 * operated. Where the way matters and not just its end, a test listens to navigation or looks at
 * every late update.
 */
#include "engine/ui/canvas.h"
#include "game/app/api/self_acting_scenarios.h"
#include "game/economy/api/offers.h"
#include "game/economy/api/one_time_reward.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/screens/api/daily_sudoku.h"
#include "game/screens/api/game_window.h"
#include "game/screens/api/settings.h"
#include "game/screens/api/start_level.h"
#include "game/window_layer/badges/notifications.h"
#include "tests/game/played_level.h"
#include "tests/game/screens/main_menu/menu_fixture.h"

namespace screens::main_menu {
namespace {

struct MainMenu : MenuFixture {
    // The index is a general value, so that a test can also send one of the wrong type. The second
    // that follows lets a level open if the request is accepted.
    void RequestLevel(engine::Value index) {
        using namespace game_foundation::custom_events;
        game.Get<ICustomEventsManager>().ThrowEvent(CustomEventTriggerType::SudokuGameStartRequest,
                                                    {{"level_index", index}});
        game.Run(1);
    }
};

TEST_F(MainMenu, ShowsTheNextLevelAndNoLadderBeforeItsTime) {
    Win(3);
    game.TapOn("StartGame/Play");
    game.Run(1);
    EXPECT_EQ(game.TopScenario(), "MainMenu");
    EXPECT_FALSE(game.Sees("Cover"));
    EXPECT_EQ(game.TextOf("MainMenu/Play"), "Play Level 4");
    EXPECT_FALSE(game.Sees("MainMenu/LadderedOffer"));
    game.SavePicture("main_menu/plain");
    game.PressBack();
    Win(1);
    // The text is read without entering the menu again, so the button has to follow the win by
    // itself. Three wins and one more make level 5 the next.
    EXPECT_EQ(game.TextOf("MainMenu/Play"), "Play Level 5");
}

TEST_F(MainMenu, EveryButtonOpensItsWindow) {
    WaitForInApps(game);
    Win(30);
    Enter();
    // After 30 wins a popup lies over the menu on entering. One answer has to clear it before the
    // buttons can be tapped.
    ASSERT_EQ(Answer(), "MainMenu");
    // With the daily level already launched, its button leads to the waiting window instead of the
    // one that starts it.
    game.Get<events::daily_sudoku::IDailySudokuFacade>().LaunchLevel();
    // A single notification has to mark both the Friends and the Settings button.
    game.Get<window_layer::badges::INotificationsManager>().AddNotification("FacebookMessageNotification");
    game.Run(1);
    EXPECT_TRUE(game.Sees("Friends/Badge/Mark") && game.Sees("Settings/Badge/Mark"));
    game.SavePicture("main_menu/full");

    const std::pair<std::string, std::string> buttons[]{
        {"Play", "StartLevel"},     {"Settings", "SettingsMainMenu"},      {"Coins", "Shop"},
        {"Gems", "Shop"},           {"Leaderboards", "SocialFeatures"},    {"Friends", "FacebookGiftsAndInvite"},
        {"DailySpin", "DailySpin"}, {"DailySudoku", "DailySudokuWaiting"}, {"LadderedOffer", "LadderedOffer"},
        {"Offers/starter", "Offer"}};
    for (const auto& [button, scenario] : buttons) {
        game.TapOn("MainMenu/" + button);
        EXPECT_EQ(game.TopScenario(), scenario);
        // Each tap needs the menu on top again, so the test stops at the first window that does
        // not lead back, and names its button.
        ASSERT_EQ(Answer(), "MainMenu") << button;
    }
}

TEST_F(MainMenu, TheRowFollowsTheOffers) {
    Win(3);
    Enter();
    EXPECT_FALSE(game.Sees("Offers/starter"));
    // Together with the first three these make 30 wins, and the offer that was missing before can
    // now be activated.
    Win(27);
    auto& offers = game.Get<economy::offers::IOffersFacade>();
    WaitForInApps(game);
    offers.TryActivateOffers();
    game.Run(2);
    EXPECT_EQ(game.TextOf("Offers/starter"), "2d 23h");
    offers.ProcessOfferPurchased("starter");
    game.Step();
    EXPECT_FALSE(game.Sees("Offers/starter"));
}

TEST_F(MainMenu, HomeLeadsToTheStartWindowAndPlayBack) {
    Win(3);
    Enter();
    game.TapOn("MainMenu/Settings");
    // The test gives the answer that the settings window would give for its home button.
    EXPECT_EQ(Answer(SettingsMainMenuWindowScenarioResult{.is_home = true}), "StartGame");
    game.TapOn("StartGame/Play");
    EXPECT_EQ(game.TopWindow(), "MainMenu");
}

TEST_F(MainMenu, AWaitingPopupDoesNotGetBetweenPlayAndTheLevel) {
    Win(6);
    Enter({.play_next_level = true});
    ASSERT_EQ(game.TopScenario(), "StartLevel");
    auto& popups = game.Get<app::self_acting_scenarios::ISelfActingScenariosManager>();
    // The popup joins the queue while the start window of the level is open, so the menu is the
    // next place where it could appear.
    popups.AddScenario({ScenarioType::ComingSoon});
    std::vector<std::string> way;
    // Listening starts only now, so the list holds nothing but the steps that follow the answer.
    const auto seen = Navigation().ScenarioActivated.Subscribe([&](const auto& step) { way.push_back(step.scenario); });
    Answer(StartLevelWindowScenarioResult{.start_level = true, .level_index = 6});
    // The match is exact in content and order. The menu is passed on the way to the level, and a
    // ComingSoon between the two would fail the test.
    EXPECT_THAT(way, testing::ElementsAre("MainMenu", "Game"));
    EXPECT_FALSE(Navigation().IsOnStack("MainMenu") || popups.HasAnyScenarios());
}

TEST_F(MainMenu, ThePlayerGoesFromLevelToLevelWithoutSeeingTheCover) {
    Win(3);
    Enter();
    // The check runs in every late update from here on, so even a single frame with a visible
    // cover is caught. The handle is kept to the end of the test.
    const auto watch =
        game.Get<game_foundation::engine_events::IEngineEventRaiser>().EngineLateUpdate.Subscribe([&](float) {
            // A cover that does not exist is as good as an invisible one.
            if (const auto* const cover = game.Find("Cover"))
                EXPECT_EQ(cover->Get<engine::ui::CanvasGroup>()->alpha, 0);
        });
    game.TapOn("MainMenu/Play");
    game.TapOn("StartLevel/Play");
    // The next level may first show its new booster, so either window ends the wait.
    game.RunUntil([&] { return game.Sees("Game") || game.Sees("BoosterUnlock"); });
    if (game.TopWindow() == "BoosterUnlock") game.TapOn("BoosterUnlock/Continue");
    WaitForBoard(game);
    SolveLevel(game);
    game.TapOn("WinLevel/Next");
    EXPECT_TRUE(game.RunUntil([&] { return game.Sees("StartLevel"); }));
    EXPECT_EQ(game.TextOf("StartLevel/Title"), "Level 5");
}

TEST_F(MainMenu, StaysUsableWhenALevelCanNotBeOpened) {
    Win(3);
    OpenDailyPuzzle();
    auto& puzzle = game.Get<events::daily_sudoku::IDailySudokuFacade>();
    core::serialize::DataRepository saved;
    saved.Put("is_feature_available", true);
    saved.Put("level_id", "gone");
    // The puzzle now counts as available but names a level that can not be opened. Its start
    // window still appears, and only the launch fails.
    puzzle.SetMemento(saved);
    Enter();
    game.TapOn("MainMenu/DailySudoku");
    EXPECT_EQ(game.TopScenario(), "DailySudokuStartLevel");
    game.ExpectError("gone");
    EXPECT_EQ(Answer(DailySudokuStartLevelWindowScenarioResult{.launch_level_needed = true}), "MainMenu");
    game.TapOn("MainMenu/Play");
    EXPECT_EQ(game.TopScenario(), "StartLevel");
}

TEST_F(MainMenu, ARequestOnTheBusStartsItsLevelEvenUnderAWindow) {
    Win(3);
    Enter();
    game.TapOn("MainMenu/Settings");
    // Neither a string nor a 64-bit number is taken as an index, though both say 1. Only the plain
    // int further down starts the level, and it does so with the settings still open.
    RequestLevel("1");
    RequestLevel(std::int64_t(1));
    EXPECT_EQ(game.TopScenario(), "SettingsMainMenu");
    RequestLevel(1);
    ASSERT_EQ(game.TopScenario(), "Game");
    EXPECT_EQ(game.Get<IGameWindow>().GameFlowController()->LevelIndex(), 1);
    EXPECT_FALSE(Navigation().IsOnStack("MainMenu"));
}

} // namespace
} // namespace screens::main_menu
