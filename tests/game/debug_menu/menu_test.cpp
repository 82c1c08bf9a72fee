/*
 * Drives the debug menu through its drawn controls and checks what a press does to the game behind
 * it. A test opens a page by its title, presses or types, and then looks at the texts now drawn or
 * at the game's own services, such as the wallet or the campaign. Controls are found by their text
 * or part of it, and a few by their position among the drawn buttons, so renaming or reordering
 * controls can break a test. Starting points come from OpenLevel, EnterMainMenu or levels
 * completed directly.
 */
#include <sys/resource.h>
#include <sys/wait.h>

#include "engine/assets/assets.h"
#include "game/app/api/library_modules.h"
#include "game/economy/api/boosters.h"
#include "game/game_analytics/api/attribution.h"
#include "game/game_foundation/clock/clock.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/packs/loading/loading_facade.h"
#include "game/screens/api/main_menu.h"
#include "game/sudoku/api/campaign.h"
#include "game/sudoku/board/board.h"
#include "library/analytics_clients/apps_flyer/apps_flyer.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "stand_ins/native_watcher/crash_trap.h"
#include "tests/game/debug_menu/tester.h"
#include "tests/game/played_level.h"

namespace debug_menu {
namespace {

using stand_ins::native_watcher::CrashTrap;
using stand_ins::native_watcher::LastLines;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;
using testing::StartsWith;

// While `is_held` is set, operations wait. When it is reset, they throw.
struct SlowBundles final : packs::loading::IBundlesLoadingFacade {
    // Asks for the concrete facade, because this class itself is registered for the interface and
    // would otherwise be its own source.
    explicit SlowBundles(packs::loading::BundlesLoadingFacade& real) : real(real) {}
    engine::Task<std::string> RunOperationBundles(packs::loading::BundleParameters parameters) override {
        if (!is_held) co_return co_await real.RunOperationBundles(parameters);
        while (is_held) co_await engine::NextFrame();
        // Reached just by an operation that began while held. One that begins later passes
        // straight to the real facade.
        throw engine::StateError("the disk is gone");
    }
    bool IsBundlesFetched() const override { return real.IsBundlesFetched(); }
    bool IsBundlesFetchedInternal() const override { return real.IsBundlesFetchedInternal(); }
    bundles::references::OperationPointer FetchBundles() override { return real.FetchBundles(); }
    bundles::references::OperationPointer InternalFetchBundles() override { return real.InternalFetchBundles(); }
    void SetLogger(std::shared_ptr<core::logging::ILogging> logger, core::logging::FilterState filter) override {
        real.SetLogger(std::move(logger), filter);
    }
    packs::loading::IBundlesLoadingFacade& real;
    bool is_held = false;
};

struct DebugBundlesPage : Tester {
    DebugBundlesPage()
        : Tester([](auto& program) {
              program.services.template Add<SlowBundles>().template As<packs::loading::IBundlesLoadingFacade>();
          }) {}
};

class DebugMenu : public Tester {
protected:
    auto& Campaign() { return game.Get<sudoku::campaign::ICampaignGameModeFacade>(); }
    // Opens the main menu when it has no popup to show.
    void EnterMainMenu() {
        auto& navigation = ui_framework::navigation::NavigationManager::Current();
        game.Settle();
        navigation.CompleteCurrentScenario(nullptr, "MainMenu", screens::MainMenuWindowScenarioModel{});
        game.Run(2);
        // A failed assertion leaves this function alone; the calling test goes on.
        ASSERT_EQ(game.TopScenario(), "MainMenu");
    }
};

TEST(ShippedDebugMenu, DoesNothingInFramesAndTakesNoTouches) {
    PlayedGame game;
    const auto& screen = game.World().Part<engine::graphics::Screen>();
    game.Tap({20, float(screen.Height()) / 2 + 20});
    EXPECT_FALSE(game.World().HasGui());
    EXPECT_FALSE(game.Get<IDebugMenuHolder>().IsActive());
}

TEST_F(DebugMenu, KeepsTouchesFromTheGameUntilItIsClosed) {
    game.Run(3);
    // The place is remembered before the page opens, so both taps hit the same point: the first
    // must be swallowed by the menu, the second must start the game.
    const engine::Vector2 play = game.PlaceOf(*game.Find("StartGame/Play"));
    OpenPage("DeepLinks");
    game.Tap(play);
    game.Run(1);
    EXPECT_EQ(game.TopWindow(), "StartGame");

    CloseMenu();
    game.Tap(play);
    game.Run(1);
    EXPECT_NE(game.TopWindow(), "StartGame");
}

TEST_F(DebugMenu, NoPageBreaksWhateverIsPressed) {
    // Gives the pages a player with some progress to work on.
    for (int i = 0; i < 20; ++i) Campaign().CompleteCurrentLevel(500, 2, 60);
    game.ExpectError("from CheatMenu");
    game.ExpectError("on purpose");
    Press(" ~ ");
    game.SavePicture("debug_pages");
    std::vector<std::string> pages = Texts(Kind::Button);
    // This button closes the menu and is no page, so it must not be visited by the loop below.
    std::erase(pages, "Закрыть");
    // New pages come after the last one that has a place of its own.
    const auto last = std::ranges::find(pages, "Notifications");
    // Splits the list at "Notifications". Up to there the order is fixed and checked exactly; from
    // there on further pages may join in any order.
    EXPECT_THAT(
        std::vector(pages.begin(), last),
        ElementsAre("Fps", "Time", "Localization", "Advertisement", "UserInfo", "Personal Data Consent", "Utils",
                    "Sudoku game", "Boosters", "UserProfile", "Tutorial", "Sound", "Bundles", "ProjectConfig", "Log",
                    "Campaign", "Authorization", "DailySpin", "LadderedOffer", "OneTimeReward", "DailySudoku", "Offers",
                    "DeepLinks", "ChooseProgress", "StaticCrossPromo"));
    EXPECT_THAT(std::vector(last, pages.end()), testing::IsSupersetOf({"Notifications", "Daily bonus event"}));

    for (const std::string& page : pages) {
        SCOPED_TRACE(page);
        Press(page);
        if (LONG_RUNS) game.SavePicture("debug_" + page);
        // Serves as the list of exceptions and as the memory of what was pressed. Insertion
        // succeeds for a new text alone, so a label is pressed at most once on a page, and the
        // ones named here not at all.
        std::set<std::string> left_alone{"Назад", "simulate lag", "Crash Abort", "Crash Fatal Error",
                                         "Crash Access Violation"};
        // A press may bring other buttons, and some bring new ones for ever.
        for (int presses = 0; presses < 30; ++presses) {
            // Read again after every press, since the previous one may have changed the buttons.
            // The search takes the first text not met before.
            const auto buttons = Texts(Kind::Button);
            const auto next = std::ranges::find_if(buttons, [&](auto& text) { return left_alone.insert(text).second; });
            if (next == buttons.end()) break;
            Press(*next);
        }
        // The heading must still name this page, which shows that drawing survived the presses.
        EXPECT_TRUE(Reads("Текущее меню: " + page));
        Press("Назад");
    }
}

TEST_F(DebugMenu, ADragScrollsAndPressesNothing) {
    OpenPage("Boosters");
    const DrawnControl button = Find(Kind::Button, "Enable unlimited mode");
    game.Drag(button.place, button.place + engine::Vector2{0, 100});
    // The tolerance allows for a drag that moves the page a little more or less than the finger.
    EXPECT_NEAR(Find(Kind::Button, "Enable unlimited mode").place.y, button.place.y + 100, 35);
    // A press would have switched the mode on and changed the button's text to this.
    EXPECT_THAT(Texts(Kind::Button), Not(Contains("Disable unlimited mode")));
}

TEST_F(DebugMenu, MovesTimeButNeverStopsIt) {
    const auto& time = game.Get<game_foundation::clock::ITimeProvider>();
    OpenPage("Time");
    Press("+3600");
    EXPECT_EQ(time.DebugSecondsValue(), 3600);
    // Typing sets the value and does not add to it: 3600 becomes 120.
    Type("120");
    EXPECT_EQ(time.DebugSecondsValue(), 120);
    Press("Reset Debug Time");
    EXPECT_EQ(time.DebugSecondsValue(), 0);

    // Twelve steps would take a scale of 1 down to -0.2; it has to stop at 0.1, so time keeps
    // running.
    for (int i = 0; i < 12; ++i) Press("-0.1");
    EXPECT_FLOAT_EQ(game.World().time_scale, 0.1f);
}

TEST_F(DebugMenu, ShowsWhoThePlayerIsAndWhichAdvertisementBroughtThem) {
    using namespace app::library_modules;
    game.Get<game_analytics::attribution::IAppsFlyerDataProvider>().Initialize(
        FindModule<apps_flyer::IAppsFlyerDecorator>(game.Get<IMasterModuleController>()));
    game.Run(10);
    OpenPage("UserInfo");
    // The label is found by its beginning. If it holds nothing more than that, the id is missing.
    for (const std::string name : {"Dynamic device id: ", "Static device id: ", "Global User Id: "})
        EXPECT_NE(Find(Kind::Label, name).text, name);
    EXPECT_TRUE(Reads("Server Sid: ***"));
    EXPECT_THAT(Texts(Kind::Label), Contains(StartsWith("af_status : ")));
}

TEST_F(DebugMenu, CoinsStopAtTheLargestAmount) {
    OpenPage("UserProfile");
    Press("+100");
    // Three thousand million is more than an int can hold, so the sum must stay at 2147483647
    // instead of wrapping round to a negative amount. The restart shows that the limit is also
    // what gets saved.
    for (int i = 0; i < 3; ++i) Press("+1kkk");
    game.Kill();
    game.Start();
    auto& wallet = game.Get<game_foundation::user_data::IUserProfileDataProvider>();
    EXPECT_EQ(wallet.Coins().Value(), 2147483647);
    EXPECT_EQ(wallet.Gems().Value(), 100);
}

TEST_F(DebugMenu, BoostersAreOnlyAdded) {
    const auto hints = [&] {
        return game.Get<economy::boosters::IBoosterStorageFacade>().GetAmount(economy::boosters::BoosterType::Hint);
    };
    const int before = hints();
    OpenPage("Boosters");
    Press("+5");
    // Typing a number alone leaves the amount as it is; it stays five above the start and does not
    // become 1.
    Type("1");
    EXPECT_EQ(hints(), before + 5);
}

TEST_F(DebugBundlesPage, AButtonWorksAgainAfterItsOperationHasThrown) {
    auto& bundles = game.Get<SlowBundles>();
    OpenPage("Bundles");
    Press("Show Windows menu");
    // Taken by position: the fourth button now listed. Its text is kept to recognise it when it is
    // drawn as disabled.
    const std::string button = Texts(Kind::Button).at(3);
    bundles.is_held = true;
    Press(button);
    EXPECT_THAT(Texts(Kind::DisabledButton), Contains(button));
    // Announced before the hold ends, because the waiting operation throws in one of the next
    // frames.
    game.ExpectError("the disk is gone");
    bundles.is_held = false;
    game.Run(0.1f);
    EXPECT_THAT(Texts(Kind::Button), Contains(button));
}

TEST_F(DebugMenu, UnloadsOnlyBundlesThatNobodyUses) {
    auto& assets = game.Get<engine::assets::Assets>();
    // A weak pointer watches the asset without keeping it loaded, while the shared one below
    // counts as a user.
    const std::weak_ptr unused = assets.Resource("buildnumber");
    const auto held = assets.Resource("Debug/MainSceneDebugMenu");
    OpenLevel(game, 13);
    game.Run(5);
    OpenPage("Bundles");
    ASSERT_FALSE(unused.expired());
    Press("Unload unused assets");
    game.Step();
    EXPECT_TRUE(unused.expired());
    // Unloading one asset can free others that it alone was holding. The first call must have
    // followed such chains to their end, so a second finds nothing.
    EXPECT_EQ(assets.UnloadUnused(), 0) << "also what only the unused have held";
    // The same pointer as before means that the used asset was never unloaded and loaded again.
    // The unused one can still be loaded anew.
    EXPECT_EQ(assets.Resource("Debug/MainSceneDebugMenu"), held);
    EXPECT_NE(assets.Resource("buildnumber"), nullptr);

    // The game still works when everything that is unused is unloaded in every frame.
    const auto every_frame =
        game.World().On(engine::scene::Phase::Window).Subscribe([&](auto&) { assets.UnloadUnused(); });
    OpenPage("Sudoku game");
    Press("Complete level");
    CloseMenu();
    EXPECT_TRUE(game.RunUntil([&] { return game.TopWindow() == "WinLevel"; }, 10));
    game.Run(3);
    game.SavePicture("debug_unloaded");
}

TEST_F(DebugMenu, ASimulatedLagMakesALongFrame) {
    OpenPage("Fps");
    // Real time is measured here, as the lag holds up the program itself.
    const auto before = std::chrono::steady_clock::now();
    Press("simulate lag");
    EXPECT_GE(std::chrono::steady_clock::now() - before, std::chrono::milliseconds(1100));
}

TEST_F(DebugMenu, TheCrashButtonsEndTheProgramInAWayThatIsReported) {
    OpenPage("Utils");
    for (const auto& [button, signal] :
         {std::pair{"Crash Abort", SIGABRT}, {"Crash Fatal Error", SIGABRT}, {"Crash Access Violation", SIGSEGV}}) {
        // The crash happens in a copy of the process, so the tests survive it and can look at how
        // the copy ended.
        const pid_t copy = fork();
        if (copy == 0) {
            // A limit of zero keeps the intended crash from leaving a core file, and its messages
            // are sent to nowhere.
            const rlimit no_core_file{};
            setrlimit(RLIMIT_CORE, &no_core_file);
            std::freopen("/dev/null", "w", stderr);
            // A sanitizer would have the last word.
            std::signal(SIGSEGV, SIG_DFL);
            const LastLines lines;
            const CrashTrap trap(engine::files::DataFolder() / "crash", lines);
            Press(button);
            // Reached just when the button did not crash. It ends the copy at once, before it can
            // run on into the remaining tests, and the parent then sees a normal exit and fails.
            _exit(0);
        }
        int status = 0;
        waitpid(copy, &status, 0);
        // The copy must die of the signal itself: the trap writes its report but does not turn the
        // crash into an ordinary exit.
        EXPECT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == signal) << button;
        EXPECT_THAT(CrashTrap::Describe(*engine::files::ReadFile(engine::files::DataFolder() / "crash")),
                    testing::HasSubstr("MainSceneDebugMenu.DrawPage()"));
    }
}

TEST_F(DebugMenu, StartsTheLastLevelInThreeTaps) {
    EnterMainMenu();
    const int count = int(Campaign().Levels().size());
    OpenPage("Campaign");
    if (LONG_RUNS) {
        // The list is longer than the screen; scrolling serves the picture alone.
        for (int drags = 0; drags < 5; ++drags) game.Drag({540, 300}, {540, 1500});
        game.SavePicture("debug_all_levels");
    }
    Press("#" + std::to_string(count));
    CloseMenu();
    WaitForBoard(game);
    // Buttons count levels from 1 and the campaign from 0, so the last of 100 levels would have
    // index 99.
    EXPECT_EQ(Campaign().CurrentLevelIndex(), count - 1);
}

TEST_F(DebugMenu, StartsALevelOfTheShownPageAndWinsIt) {
    EnterMainMenu();
    OpenPage("Campaign");
    EXPECT_THAT(Texts(Kind::Button), Not(Contains("First")));
    Press("5. ");
    // The fifth level has index 4. Choosing it already moves the progress there, and winning it
    // raises the index to 5 at the end.
    EXPECT_EQ(Campaign().MaxLevelIndex(), 4);
    CloseMenu();
    game.Run(2);
    // The window before a level may or may not come up, so it is tapped only if it is there.
    if (game.TopWindow() == "StartLevel") game.TapOn("StartLevel/Play");
    WaitForBoard(game);

    OpenPage("Sudoku game");
    Press("Specific layout mode");
    // The choice is kept in a static member of the board's view, not in one board.
    Press("2");
    EXPECT_EQ(sudoku::board::SudokuGameLevelView::SpecificLayoutIndex, 2);
    game.Run(3);
    Press("Complete level");
    CloseMenu();
    EXPECT_TRUE(game.RunUntil([&] { return game.TopWindow() == "WinLevel"; }, 10));
    EXPECT_EQ(Campaign().MaxLevelIndex(), 5);
}

TEST_F(DebugMenu, QuitsALevel) {
    OpenLevel(game, 13);
    OpenPage("Sudoku game");
    Press("Quit level");
    game.Run(3);
    EXPECT_NE(game.TopScenario(), "Game");
}

TEST_F(DebugMenu, ShowsItsButtonsAlsoForABoardWithoutALevel) {
    using Board = sudoku::board::SudokuGameLevelView;
    OpenLevel(game, 13);
    // The level's own board is switched off, so the page has to deal with the new one, which was
    // never given a level.
    game.World().FindAnywhere<Board>()->GetObject().SetActive(false);
    game.World().New("Bare board").Add<Board>();
    OpenPage("Sudoku game");
    EXPECT_THAT(Texts(Kind::Label), Not(Contains(StartsWith("Level id"))));
    EXPECT_THAT(Texts(Kind::Button), Not(Contains("Specific layout mode")));
    Press("Complete level");
    game.Run(1);
    // Completing must leave the progress alone here, while quitting still has to leave the
    // scenario.
    EXPECT_EQ(Campaign().MaxLevelIndex(), 13) << "nothing was there to be won";
    Press("Quit level");
    game.Run(3);
    EXPECT_NE(game.TopScenario(), "Game");
}

TEST_F(DebugMenu, FindsLevelsByTheirType) {
    EnterMainMenu();
    OpenPage("Sudoku game");
    Press("Initialize level types grid");
    // The types are gathered over several frames; the selecting button coming last in the list
    // marks the end.
    ASSERT_TRUE(game.RunUntil([&] { return Texts(Kind::Button).back() == "Select level type"; }));
    Press("Select level type");
    Press(Texts(Kind::Button).at(3));
    EXPECT_THAT(Texts(Kind::Label), Contains(StartsWith("Selected level type: '")));
    // Once a type is chosen, the third button carries the number of a matching level. Numbers
    // start at 1, so "17" must lead to index 16.
    const std::string number = Texts(Kind::Button).at(2);
    Press(number);
    EXPECT_EQ(Campaign().MaxLevelIndex() + 1, std::stoi(number));
}

} // namespace
} // namespace debug_menu
