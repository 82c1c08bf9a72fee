// The start of the game as the player sees it.
#include "game/screens/api/loading.h"

#include <gtest/gtest.h>

#include "engine/ui/canvas.h"
#include "engine/ui/control.h"
#include "game/app/api/game_loading_screen.h"
#include "game/app/api/startup.h"
#include "game/app/config/force_update_manager.h"
#include "game/window_layer/api/back_button.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "tests/game/played_game.h"

namespace screens::loading {
namespace {

using app::startup::AddEntry;
using app::startup::Entry;
using engine::application::Application;
using StartUp = PlayedGame::StartUp;

// Lets an entry fail after a while, as often as it is told to.
PlayedGame::Begin Stumble(Entry entry, int& failures_left, float seconds) {
    // The callback keeps copies of the entry and the delay but only a reference to the counter, so
    // the int passed in has to be declared before the game and outlive it.
    return [=, &failures_left](Application& application) {
        AddEntry(application.services, entry, [=, &failures_left]() -> engine::Task<> {
            // A delay of 0 skips the wait, so the entry fails without ever having suspended.
            if (seconds > 0) co_await engine::Seconds(seconds);
            // The counter is read before it is lowered. With 2 the first two runs throw and the
            // third passes; after that it is negative, which passes as well.
            if (failures_left-- > 0) throw engine::StateError("stumbled");
        });
    };
}

TEST(LoadingScreen, StaysUntilRetryHasHelped) {
    int failures = 2;
    PlayedGame game(Stumble(Entry::DeepLinksInitialization, failures, 0.5f), StartUp::Watch);
    game.ExpectError("stumbled");
    game.ExpectError("failed: DeepLinksInitializationCommand");
    // The entry needs 0.5 seconds to fail, so at 0.4 the plain loading text is still there.
    game.Run(0.4f);
    EXPECT_EQ(game.TextOf("StartUp/Loading/Text"), "Loading...");
    game.SavePicture("loading/start");

    // The bar stands at the number of the failing entry less one, as a share of all entries. If
    // the entry were number 5 of 20, that would be 4 / 20 = 0.2. Renumbering or adding entries
    // moves the expected value along.
    const float done = float(Entry::DeepLinksInitialization) - 1;
    const float all = float(engine::EnumerationOf<Entry>().Values().size());
    // The rounds match the two failures set above. Both expect the same bar, because a failed
    // retry neither gains nor loses progress.
    for (int round = 0; round < 2; ++round) {
        game.Run(5);
        // This has to be an assertion that stops the test: without the error window the later tap
        // on Retry would have no target.
        ASSERT_TRUE(game.Sees("StartUp/Error"));
        EXPECT_FLOAT_EQ(game.Find("StartUp/Bar")->Get<engine::ui::Slider>()->Value(), done / all);
        game.SavePicture("loading/error");
        game.TapOn("Error/Retry");
        EXPECT_FALSE(game.Sees("Error"));
    }
    game.FinishStartUp();
    game.Run(1);
    EXPECT_FALSE(game.Sees("StartUp"));
}

TEST(LoadingScreen, AFailureBehindTheFirstWindowReachesThePlayer) {
    // Before that window is there, and after.
    for (const float seconds : {0.f, 3.f}) {
        // The counter is new in each pass, as is the game, so both delays get exactly one failure
        // and one successful retry.
        int failures = 1;
        PlayedGame game(Stumble(Entry::SendPtId, failures, seconds), StartUp::Watch);
        game.ExpectError("stumbled");
        game.ExpectError("failed: SendPtIdCommand");
        // Five seconds cover the longer delay of 3, so the error is due in both passes.
        game.Run(5);
        EXPECT_FALSE(game.Sees("StartUp"));
        ASSERT_TRUE(game.Sees("Cover/Error"));
        // Hiding the cover must not take the error away with it: the tap on Retry that follows
        // still needs the button.
        game.Get<ILoadingScreenWindowController>().Hide();
        game.TapOn("Cover/Retry");
        game.FinishStartUp();
        EXPECT_FALSE(game.Sees("Cover"));
    }
}

// Play is tapped once, before the entry fails at 3 seconds, and never again. That the game opens
// in the end shows that the tap is remembered through both errors.
TEST(LoadingScreen, PlayOutlastsAFailureBehindTheStartWindow) {
    int failures = 2;
    PlayedGame game(Stumble(Entry::SendPtId, failures, 3), StartUp::Watch);
    game.ExpectError("stumbled");
    game.ExpectError("failed: SendPtIdCommand");
    game.TapOn("StartGame/Play");
    for (int round = 0; round < 2; ++round) {
        // Four seconds are enough for one run of the entry, which fails after 3. Each Retry starts
        // the 3 seconds anew.
        game.Run(4);
        EXPECT_EQ(game.TopScenario(), "StartGame");
        game.SavePicture("loading/error_behind_start_window");
        game.TapOn("Cover/Retry");
        // Retry takes away the error but leaves the cover, as the player is still waiting for the
        // level.
        EXPECT_TRUE(game.Sees("Cover") && !game.Sees("Error"));
    }
    // The third run passes after 3 seconds; the rest is time for the level to open.
    game.Run(5);
    EXPECT_EQ(game.TopScenario(), "Game");
    EXPECT_FALSE(game.Sees("Cover"));
}

// The first press comes while the error is up and must be lost, not saved for later. The second
// one, after Retry, opens the quit window and so proves that the key works on this screen at all.
TEST(LoadingScreen, TheBackKeyOpensNothingUnderAnError) {
    int failures = 1;
    PlayedGame game(Stumble(Entry::SendPtId, failures, 0), StartUp::Watch);
    game.ExpectError("stumbled");
    game.ExpectError("failed: SendPtIdCommand");
    game.Run(3);
    game.PressBack();
    game.TapOn("Cover/Retry");
    EXPECT_EQ(game.TopScenario(), "StartGame");
    game.PressBack();
    EXPECT_EQ(game.TopScenario(), "QuitGame");
}

TEST(LoadingScreen, TheCoverTakesAllTouches) {
    PlayedGame game;
    game.Open(window_layer::ScenarioType::ComingSoon);
    game.Get<ILoadingScreenWindowController>().Show();
    // The same button is tapped twice. The tap under the cover must do nothing, and the one after
    // Hide shows that the button was not simply dead.
    game.TapOn("ComingSoon/Close");
    EXPECT_EQ(game.TopWindow(), "ComingSoon");
    game.Get<ILoadingScreenWindowController>().Hide();
    game.TapOn("ComingSoon/Close");
    EXPECT_NE(game.TopWindow(), "ComingSoon");
}

TEST(LoadingScreen, TheCoverIsInvisibleDuringAShortWait) {
    PlayedGame game;
    auto& cover = game.Get<ILoadingScreenWindowController>();
    // The cover is looked up anew at every call, so no pointer to it is kept from one showing to
    // the next.
    const auto alpha = [&] { return game.Find("Cover")->Get<engine::ui::CanvasGroup>()->alpha; };
    // The second time checks that hiding resets the fade: a cover that kept its alpha of 1 would
    // flash up in the first frame of the next wait.
    for (int time = 0; time < 2; ++time) {
        cover.Show();
        game.Step();
        EXPECT_EQ(alpha(), 0);
        game.Run(1);
        EXPECT_EQ(alpha(), 1);
        cover.Hide();
        game.Step();
    }
}

PlayedGame::Begin Demand(int supported, int recommended) {
    return [=](Application& application) {
        // The closing 100 is what both versions are measured against. A supported version of 101
        // lies above it and forces the update; 100 does not, and a recommended 101 then only
        // suggests one.
        application.services.Get<app::force_update::ForceUpdateManager>().Initialize(
            {.platforms_data = {{.platform_id = "googleplay",
                                 .application_url = "https://store.invalid/grove",
                                 .min_supported_version = supported,
                                 .min_recommended_version = recommended}},
             .force_update_description = {.id = "", .localization_text_key = "Update/Forced"}},
            100);
    };
}

TEST(LoadingScreen, AForcedUpdateLeadsToTheStoreAndNowhereElse) {
    PlayedGame game(Demand(101, 0));
    EXPECT_TRUE(game.TextOf("ForceUpdate/Text").starts_with("This version can no longer"));
    EXPECT_FALSE(game.Sees("ForceUpdate/Close"));
    game.SavePicture("loading/forced_update");
    // The back key must not close the window: the Update button is tapped right after it.
    game.PressBack();
    game.TapOn("ForceUpdate/Update");
    EXPECT_EQ(game.TextOf("StandInPanel/Row0"), "https://store.invalid/grove");
    // No scenario has started behind the update window, so there is nothing the player could get
    // to.
    EXPECT_EQ(ui_framework::navigation::NavigationManager::Current().CurrentScenario(), nullptr);
}

// The supported version equals the current one, which is still enough. Navigation has therefore
// begun, in contrast to the forced update.
TEST(LoadingScreen, ASuggestedUpdateHoldsNobodyUp) {
    PlayedGame game(Demand(100, 101));
    EXPECT_FALSE(game.Sees("ForceUpdate/Update"));
    EXPECT_NE(ui_framework::navigation::NavigationManager::Current().CurrentScenario(), nullptr);
}

TEST(LoadingWindow, BlocksTheBackButtonUntilItHasFaded) {
    PlayedGame game;
    game.CloseStartWindow();
    auto& window = game.Get<app::game_loading_screen::IGameLoadingScreenModuleFacade>();
    const auto& back = game.Get<window_layer::IDeviceBackButtonController>();
    // An ASSERT in a lambda leaves only the lambda. If a task takes more than 2 seconds, the test
    // is marked as failed but goes on with its next line.
    const auto wait = [&](const engine::Task<>& task) {
        ASSERT_TRUE(game.RunUntil([&] { return task.IsDone(); }, 2));
        task.Result();
    };
    wait(window.Initialize());
    const auto shown = window.ShowLoadingScreen();
    // A second request while the first is under way gets a finished task and does not wait for the
    // window.
    EXPECT_TRUE(window.ShowLoadingScreen().IsDone());
    wait(shown);
    const auto hidden = window.HideLoadingScreen();
    // One step is too short for the fade, so the window is still going and must still block the
    // key.
    game.Step();
    EXPECT_FALSE(back.IsBackButtonEnabled());

    // It is wanted again before it has gone.
    wait(window.ShowLoadingScreen());
    // The extra second gives the interrupted hiding time to do harm: its task has to end, yet
    // without removing the window or freeing the back button.
    game.Run(1);
    EXPECT_TRUE(hidden.IsDone() && game.Sees("Logo") && !back.IsBackButtonEnabled());
    wait(window.HideLoadingScreen());
    EXPECT_TRUE(back.IsBackButtonEnabled());
}

} // namespace
} // namespace screens::loading
