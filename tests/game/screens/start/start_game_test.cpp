#include <gmock/gmock.h>

#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "game/app/api/deep_links.h"
#include "game/app/api/migration.h"
#include "game/app/api/quit.h"
#include "game/app/api/saving.h"
#include "game/app/api/startup.h"
#include "game/screens/api/game_window.h"
#include "game/social/api/facebook.h"
#include "game/social/api/facebook_config.h"
#include "game/sudoku/api/game_progress.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/customer.h"
#include "tests/game/full_disk.h"
#include "tests/game/logged_in.h"
#include "tests/game/played_level.h"
#include "tests/game/screens/troublemakers.h"

namespace screens::start {
namespace {

using engine::application::Application;

void Win(PlayedGame& game, int levels) {
    while (levels-- > 0) game.Get<sudoku::campaign::ICampaignGameModeFacade>().CompleteCurrentLevel(500, 2, 60);
}

TEST(StartWindow, OffersANewPlayerOnlyPlayOnEveryScreen) {
    for (const auto [width, height] : {std::pair(1080, 1920), {1440, 3088}, {1600, 2560}}) {
        PlayedGame game([=](Application& application) {
            application.world.Part<engine::graphics::Screen>().SetPhone(width, height);
        });
        game.Run(1);
        EXPECT_EQ(game.TextOf("StartGame/Version"), "Version 3.2.30");
        EXPECT_FALSE(game.Sees("StartGame/Continue"));
        game.SavePicture("start/new_" + std::to_string(width));
    }
}

TEST(StartWindow, PlayRisesToItsPlaceFromJustBelow) {
    PlayedGame game;
    const auto height = [&] { return game.PlaceOf(*game.Find("StartGame/Play")).y; };
    const float at_first = height();
    game.Run(1);
    EXPECT_NEAR(height() - at_first, 30, 15);
}

TEST(StartWindow, PlayLeadsIntoALevelUntilThreeAreWon) {
    for (const auto [won, next] : {std::pair(0, "Game"), {2, "Game"}, {3, "MainMenu"}}) {
        PlayedGame game;
        Win(game, won);
        game.TapOn("StartGame/Play");
        EXPECT_EQ(game.TopScenario(), next) << won;
    }
}

TEST(StartWindow, ContinueTakesTheSavedLevelUpAndPlayGivesItUp) {
    PlayedGame game;
    SkipPresent(game);
    Win(game, 5);
    game.TapOn("StartGame/Play");
    game.Run(1);
    game.TapOn("SagaMap/Level5");
    game.TapOn("StartLevel/Play");
    WaitForBoard(game);
    SolveLevel(game, 3);
    game.Close();

    game.Start();
    game.Run(1);
    game.SavePicture("start/saved_level");
    EXPECT_EQ(game.TextOf("StartGame/Play"), "Give up puzzle");
    game.TapOn("StartGame/Continue");
    WaitForBoard(game);
    EXPECT_EQ(game.Get<IGameWindow>().GameFlowController()->LevelIndex(), 4);
    EXPECT_EQ(UnsolvedCells(game).size(), 3u);
    game.Close();

    game.Start();
    for (const char* const answer : {"Keep", "Close", "GiveUp"}) {
        game.TapOn("StartGame/Play");
        ASSERT_EQ(game.TopWindow(), "GiveUpPuzzle");
        game.Run(10);
        game.Program().SetFocus(false);
        game.Program().SetFocus(true);
        game.Tap(game.PlaceOf(*game.Find("GiveUpPuzzle/GiveUp")));
        game.Run(1);
        ASSERT_EQ(game.TopWindow(), "GiveUpPuzzle") << "the click that brought the player back has given it up";
        EXPECT_TRUE(
            game.Get<sudoku::campaign::ICampaignGameModeFacade>().CampaignGameProgressController().HasProgress());
        game.TapOn("GiveUpPuzzle/" + std::string(answer));
        game.Run(1);
    }
    EXPECT_EQ(game.TopScenario(), "MainMenu");
    game.Kill();
    game.Start();
    EXPECT_FALSE(game.Sees("StartGame/Continue"));
}

TEST(StartWindow, PlayKeepsTheSavedLevelAndItsNameWhileTheMenuIsLocked) {
    PlayedGame game;
    game.TapOn("StartGame/Play");
    WaitForBoard(game);
    SolveLevel(game, 2);
    game.Close();
    game.Start();
    game.Run(1);
    EXPECT_EQ(game.TextOf("StartGame/Play"), "Play");
    game.TapOn("StartGame/Play");
    WaitForBoard(game);
    EXPECT_EQ(UnsolvedCells(game).size(), 2u);
}

TEST(StartWindow, PlayTakesATapDuringWhichTheStartEnds) {
    std::optional<engine::Completion<>> last_entry;
    PlayedGame game([&](Application& application) {
        app::startup::AddEntry(application.services, app::startup::Entry::SendPtId,
                               [&] { return last_entry ? last_entry->Task() : engine::Task<>(); });
    });
    game.TapOn("StartGame/Play");
    SolveLevel(game, 2);
    game.Close();

    last_entry.emplace();
    game.Start(PlayedGame::StartUp::Watch);
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("StartGame/Play"); }));
    game.Run(3);
    auto& input = game.World().Part<engine::input::Input>();
    input.Press(game.PlaceOf(*game.Find("StartGame/Play")));
    game.Run(0.1f);
    last_entry->TrySet();
    game.Run(0.1f);
    input.Release();
    WaitForBoard(game);
    EXPECT_EQ(UnsolvedCells(game).size(), 2u);
}

TEST(StartWindow, PlayWaitsForTheEndOfTheStart) {
    engine::Completion<> last_entry;
    PlayedGame game(
        [&](Application& application) {
            app::startup::AddEntry(application.services, app::startup::Entry::SendPtId,
                                   [&] { return last_entry.Task(); });
        },
        PlayedGame::StartUp::Watch);
    game.TapOn("StartGame/Play");
    game.Run(5);
    game.PressBack();
    EXPECT_TRUE(game.Sees("Cover"));
    EXPECT_EQ(game.TopScenario(), "StartGame");
    last_entry.TrySet();
    game.Run(1);
    EXPECT_EQ(game.TopScenario(), "Game");
}

TEST(StartWindow, PlayStillWorksAfterAnotherWindowHasOpenedDuringTheWait) {
    engine::Completion<> last_entry;
    PlayedGame game(
        [&](Application& application) {
            app::startup::AddEntry(application.services, app::startup::Entry::SendPtId,
                                   [&] { return last_entry.Task(); });
        },
        PlayedGame::StartUp::Watch);
    game.TapOn("StartGame/Play");
    game.Run(5);
    OpenStranger();
    CloseStranger(game);
    last_entry.TrySet();
    game.Run(1);
    EXPECT_EQ(game.TopScenario(), "Game");
}

TEST(StartWindow, ALinkToTheMapPressesPlay) {
    PlayedGame game([](Application& application) { application.launch_link = "roroviziver://saga_map"; });
    game.Run(1);
    EXPECT_EQ(game.TopScenario(), "Game");
    EXPECT_TRUE(game.Get<app::deep_links::IDeepLinksFacade>().CurrentDeepLinkController()->IsHandled());
}

struct LaunchLink {
    std::string link;
};

// Can be started by a link, as from another program. The link is a base, as the game reads it while it is constructed.
struct GameWithLinks : LaunchLink, PlayedGame {
    GameWithLinks() : PlayedGame([this](Application& application) { application.launch_link = link; }) {}
    void StartByLink(std::string opened) {
        LeaveFor(engine::TimeSpan::Seconds(1));
        link = std::move(opened);
        Start();
    }
};

TEST(StartWindow, ALinkThatIsOpenedOverItLeadsToTheMap) {
    for (const bool is_asked_to_quit : {false, true}) {
        PlayedGame game;
        SkipPresent(game);
        Win(game, 5);
        game.Run(1);
        if (is_asked_to_quit) game.PressBack();
        game.Run(1);
        ASSERT_EQ(game.TopScenario(), is_asked_to_quit ? "QuitGame" : "StartGame");
        game.Program().OpenLink("roroviziver://saga_map");
        game.Run(1);
        if (is_asked_to_quit) game.PressBack();
        game.Run(1);
        EXPECT_EQ(game.TopScenario(), "MainMenu");
    }
}

TEST(StartWindow, ALinkToTheMapKeepsTheSavedLevel) {
    GameWithLinks game;
    SkipPresent(game);
    Win(game, 5);
    OpenLevel(game, 5);
    SolveLevel(game, 2);
    game.StartByLink("roroviziver://saga_map");
    game.Run(1);
    ASSERT_EQ(game.TopScenario(), "MainMenu");
    game.TapOn("MainMenu/Play");
    game.TapOn("StartLevel/Play");
    WaitForBoard(game);
    EXPECT_EQ(UnsolvedCells(game).size(), 2u);
}

TEST(StartWindow, ALinkToTheDailyPuzzleKeepsTheSavedLevel) {
    GameWithLinks game;
    SkipPresent(game);
    Win(game, 12);
    OpenLevel(game, 12);
    SolveLevel(game, 2);
    game.StartByLink("roroviziver://daily_sudoku");
    game.Run(1);
    EXPECT_EQ(game.TextOf("WithSavedLevel/Keeps/Play"), "Play");
    game.TapOn("StartGame/Play");
    game.Run(1);
    ASSERT_EQ(game.TopScenario(), "DailySudokuStartLevel");
    game.TapOn("DailySudokuStartLevel/Play");
    SolveLevel(game, 5);
    game.Start();
    game.TapOn("StartGame/Continue");
    WaitForBoard(game);
    EXPECT_EQ(UnsolvedCells(game).size(), 2u);
}

TEST(StartWindow, ALinkToTheMapOfABeginnerTakesTheSavedLevelUp) {
    GameWithLinks game;
    game.TapOn("StartGame/Play");
    SolveLevel(game, 2);
    Win(game, 1); // as on another device
    game.StartByLink("roroviziver://saga_map");
    WaitForBoard(game);
    EXPECT_EQ(UnsolvedCells(game).size(), 2u);
}

TEST(StartWindow, AnEarlierEditionsProgressNeedsTheInternet) {
    struct Veteran final : app::migration::ICocosMigrationManager {
        std::string PtUid() const override { return "17"; }
        std::string FbUid() const override { return ""; }
        std::string DebugId() const override { return ""; }
    };
    using namespace stand_ins::backend;
    PlayedGame game([](Application& application) {
        application.services.Add<Veteran>().As<app::migration::ICocosMigrationManager>();
        application.services.Get<Backend>().SetTrouble({.fault = Fault::Absent});
    });
    game.Run(20);
    game.TapOn("StartGame/Play");
    game.TapOn("ConnectionLost/Close");
    EXPECT_EQ(game.TopScenario(), "StartGame");

    game.TapOn("StartGame/Play");
    game.TapOn("ConnectionLost/Retry");
    EXPECT_EQ(game.TopScenario(), "ConnectionLost");
    game.Get<Backend>().SetTrouble({});
    game.Run(30);
    game.TapOn("ConnectionLost/Retry");
    EXPECT_TRUE(game.RunUntil([&] { return game.TopScenario() == "Game"; }));
}

TEST(StartWindow, TheLoginButtonFollowsTheSocialNetwork) {
    PlayedGame game({}, PlayedGame::StartUp::Watch);
    auto& network = game.Get<social::facebook::IFacebookWrapperManager>();
    ASSERT_TRUE(game.RunUntil([&] {
        const bool is_ready = network.IsInitializedToken().Value();
        EXPECT_TRUE(is_ready || !game.Sees("StartGame/Connect"));
        return is_ready;
    }));
    game.FinishStartUp();
    social::facebook::FacebookWrapperConfigModel config;
    config.first_login_reward = {{{"", "profile.gems", 20}, {"", "profile.coins", 7}, {"profile", "gems", 6}}};
    network.Init(config).Detach();
    game.Run(1);
    EXPECT_EQ(game.TextOf("Connect/Reward"), "+26");
    game.SavePicture("start/login");
    LogIn(game);
    EXPECT_FALSE(game.Sees("StartGame/Connect"));
}

TEST(StartWindow, TheBackKeyAsksBeforeItQuits) {
    PlayedGame game;
    int quits = 0;
    const auto heard = game.Get<app::quit::IApplicationQuitManager>().ApplicationQuit.Subscribe([&] { ++quits; });
    game.PressBack();
    EXPECT_EQ(game.TopWindow(), "QuitGame");
    game.SavePicture("notices/quit");
    game.PressBack();
    EXPECT_EQ(game.TopWindow(), "StartGame");
    EXPECT_EQ(quits, 0);
    game.PressBack();
    game.TapOn("QuitGame/Quit");
    EXPECT_EQ(quits, 1);
}

TEST(StartWindow, WhoQuitsIsToldWhetherHisProgressIsSaved) {
    PlayedGame game;
    const auto told = [&] { return game.TextOf("QuitGame/Text") + game.TextOf("QuitGame/Warning"); };
    const std::string saved = "Your progress is saved, except in the middle of a daily puzzle.";
    game.PressBack();
    game.Run(0.5f);
    EXPECT_EQ(told(), saved);
    game.PressBack();
    {
        const FullDisk full;
        const engine::LogCapture complaints;
        game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(3);
        game.PressBack();
        game.Run(0.5f);
        EXPECT_THAT(told(), testing::StartsWith("This device seems to be full."));
    }
    game.Run(2);
    EXPECT_EQ(told(), saved);
    game.PressBack();

    const app::saving::ITransactionHolder slow_change;
    game.Get<app::saving::ITransactionsStorage>().StartTransaction(&slow_change);
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(4);
    game.PressBack();
    game.Run(0.5f);
    EXPECT_EQ(told(), saved) << "a change that takes a while fills no disk";
}

} // namespace
} // namespace screens::start
