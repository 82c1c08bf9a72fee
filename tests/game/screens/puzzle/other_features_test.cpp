// Other features get in the way of a level, or fail. The player must lose nothing by it.
#include <gtest/gtest.h>

#include "engine/input/input.h"
#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/screens/api/game_window.h"
#include "game/sudoku/board/board.h"
#include "game/window_layer/api/window_system.h"
#include "tests/game/customer.h"
#include "tests/game/played_level.h"
#include "tests/game/screens/troublemakers.h"

namespace screens::puzzle {
namespace {

using economy::boosters::BoosterType;
using engine::TimeSpan;
using Trigger = game_foundation::custom_events::CustomEventTriggerType;

// Every test here starts inside the level of index 13 with 1000 gems and five unlocked lamps.
// Tests that don't set money themselves count from those 1000 gems.
struct TroubledLevel : testing::Test {
    TroubledLevel() {
        game.Get<game_foundation::user_data::IUserProfileDataProvider>().Gems().SetValue(1000, {});
        game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(BoosterType::MagicLamp);
        game.Get<economy::boosters::IBoosterStorageFacade>().Add(BoosterType::MagicLamp, 5, {});
        OpenLevel(game, 13);
    }
    // Goes back into the saved level after a new start. The extra Run(5) lets whatever goes on by
    // itself after a continue change the board before the caller reads it.
    void Continue() {
        game.TapOn("StartGame/Continue");
        WaitForBoard(game);
        game.Run(5);
    }

    // A member of the fixture outlives the locals of a test body, so the handles that tests keep
    // for their listeners are gone before the game is.
    PlayedGame game;
};

// The stranger is armed before the tap, so that it can open in the middle of the change of
// windows. Once it closes, the change must still be completed: the tray is gone and the main menu
// is there.
TEST_F(TroubledLevel, NextLeadsToTheNextLevelThoughAnotherWindowOpensAtThatMoment) {
    SolveLevel(game);
    const auto stranger = OpenStrangerOver("Game");
    game.TapOn("WinLevel/Next");
    CloseStranger(game);
    EXPECT_FALSE(game.Sees("Game/Tray"));
    EXPECT_TRUE(game.Sees("MainMenu"));
}

// The time left is read shortly after the payment and again after Run(10) under the stranger.
// Equal values show both that the timer stands still while covered and that no second portion is
// added. Only then is the stranger closed, and the board must take over.
TEST_F(TroubledLevel, TimeThatWasPaidForIsGivenThoughAnotherWindowCoversTheLevel) {
    RunOutOfTime(game);
    const auto stranger = OpenStrangerOver("Game");
    game.TapOn("TimerExpired/TimeForGems");
    game.Run(1);
    const TimeSpan bought = LevelOnScreen(game).TimerController().TimeToPlay();
    game.Run(10);
    EXPECT_EQ(LevelOnScreen(game).TimerController().TimeToPlay(), bought);
    CloseStranger(game);
    WaitForBoard(game);
}

// Two rounds with different timing. In the first the stranger is closed before the restart is
// tapped; in the second it is still due or open while both the offer and the loss are answered,
// and closes last. Both must end on a playable board.
TEST_F(TroubledLevel, ALostLevelRestartsThoughOtherWindowsOpenInBetween) {
    const auto under_the_offer = OpenStrangerAt(game, Trigger::WindowBlocked);
    RunOutOfTime(game);
    game.TapOn("TimerExpired/Close");
    game.Settle();
    CloseStranger(game);
    game.TapOn("LoseLevel/Restart");
    WaitForBoard(game);

    RunOutOfTime(game);
    const auto under_the_loss = OpenStrangerOver("Game");
    game.TapOn("TimerExpired/Close");
    game.TapOn("LoseLevel/Restart");
    CloseStranger(game);
    WaitForBoard(game);
}

TEST_F(TroubledLevel, AWindowThatOpensWhileTheLevelIsLeftIsNotHiddenByTheCover) {
    game.TapOn("Game/Settings");
    const auto stranger = game.Get<window_layer::IBindingsWindowsLinker>().WindowClosed.Subscribe([&](auto&) {
        // Windows also close without a cover, for example before the level is left. The stranger
        // must come only while the cover is up, since that is the moment under test.
        if (game.Sees("Cover")) OpenStranger();
    });
    game.TapOn("SettingsGame/Home");
    CloseStranger(game);
    EXPECT_TRUE(game.Sees("MainMenu"));
}

TEST(TroubledShop, SellsNothingBehindAWaitingWindowThatFailedToOpen) {
    PlayedGame game(WithFailingWindows);
    WaitForInApps(game);
    OpenLevel(game, 13);
    game.TapOn("Game/Store");
    game.Run(2);
    FindInShop(game, "Gems", "gems_medium");
    game.ExpectError(stumbled);
    game.ExpectError("did not open");
    // Set only after the shop has opened, so the shop itself is not hit. The flag lives in the
    // lambda and std::exchange hands out its old value: true for the first window asked about,
    // false for all later ones. So the first tap fails and the second goes through.
    game.Get<FailingWindows>().fails = [is_first = true](auto&) mutable { return std::exchange(is_first, false); };
    game.TapOn("Shop/gems_medium/Buy");
    game.Run(0.3f);
    // The second tap buys, once.
    game.TapOn("Shop/gems_medium/Buy");
    game.Run(3);
    EXPECT_EQ(game.TopScenario(), "WaitingTransaction");
}

// The transaction is confirmed while the stranger lies on top, so the reward cannot be shown at
// once. It has to wait, appear after CloseStranger, and lead back to the shop when taken.
TEST_F(TroubledLevel, APurchaseThatEndsUnderAnotherWindowIsShownWhenThatHasClosed) {
    WaitForInApps(game);
    game.TapOn("Game/Store");
    game.Run(2);
    TapBuy(game, "Gems", "gems_medium");
    ExpectWindow(game, "WaitingTransaction");
    OpenStranger();
    game.TapOn("StandInPanel/Buy");
    game.Run(10);
    CloseStranger(game);
    EXPECT_EQ(TakeRewards(game), "275");
    EXPECT_EQ(game.TopWindow(), "Shop");
    // The fixture's 1000 gems plus the 275 of the reward: credited once, neither lost nor doubled.
    EXPECT_EQ(GemsOf(game), 1275);
}

TEST_F(TroubledLevel, OneTapEndsARewardThoughAnotherWindowOpensAtThatMoment) {
    SetMoney(game, 10'000, 10'000);
    game.TapOn("Game/Store");
    for (const auto& [category, product, window] :
         {std::tuple("Boosters", "pack_quickpick", "Rewards"), {"Chests", "chest_oak", "ChestReward"}}) {
        TapBuy(game, category, product);
        ExpectWindow(game, window);
        game.Run(2);
        // Armed only now, when the reward has been open for a while, so that it answers the tap on
        // the shade and not the purchase before. The handle ends with each pass of the loop.
        const auto stranger = OpenStrangerAt(game, Trigger::BeforeWindowActionDone);
        game.TapOn(std::string(window) + "/Shade");
        game.Run(2);
        CloseStranger(game);
        EXPECT_EQ(game.TopWindow(), "Shop");
    }
}

// The stranger opens as the level starts and so gets in before the explanation. Closing it must
// not resume the level: the explanation comes next, and the board refuses taps until that is
// closed too.
TEST(OverlappingGrids, TheLevelStaysPausedUntilTheirExplanationIsClosed) {
    using namespace sudoku::campaign;
    PlayedGame game;
    const auto stranger = OpenStrangerAt(game, Trigger::SudokuGameStarted);
    game.Open(window_layer::ScenarioType::Game,
              GameWindowScenarioModel{
                  game.Get<IGameFlowModuleFacade>().CreateGameFlowController(GameModeType::Campaign, "level_006", 5)});
    game.Run(3);
    CloseStranger(game);
    ASSERT_EQ(game.TopWindow(), "TutorialOverlap");
    EXPECT_FALSE(BoardTakesTaps(game));
    game.TapOn("TutorialOverlap/Continue");
    WaitForBoard(game);
}

// Three cells stay unsolved, then the level is left, continued and won while listeners throw at
// each stage. The one for GameQuit must stand before Close, the others before Continue, or the
// events they spoil would already be over.
TEST_F(TroubledLevel, IsContinuedAndWonThoughListenersThrow) {
    SolveLevel(game, 3);
    game.ExpectError(stumbled);
    const auto at_the_end = StumbleAt(game, Trigger::GameQuit);
    game.Close();
    game.Start();
    engine::Subscriptions listeners;
    for (const Trigger type :
         {Trigger::WindowActivated, Trigger::BeforeWindowActionDone, Trigger::SudokuGameStarted,
          Trigger::LevelStartedInternal, Trigger::SudokuGameSelectedCellChanged, Trigger::LevelEndedInternal})
        listeners += StumbleAt(game, type);
    Continue();
    ASSERT_EQ(UnsolvedCells(game).size(), 3u);
    SolveLevel(game);
    game.TapOn("WinLevel/Next");
}

// The listener throws when the gems are taken. The board coming back shows that the step after the
// payment is still reached.
TEST_F(TroubledLevel, TimeIsGivenThoughAListenerThrowsAtThePayment) {
    RunOutOfTime(game);
    game.ExpectError(stumbled);
    const auto listener = StumbleAt(game, Trigger::CurrencyChanged);
    game.TapOn("TimerExpired/TimeForGems");
    WaitForBoard(game);
}

TEST_F(TroubledLevel, TheShopOpensForMoreTimeThoughAListenerThrows) {
    // Without money the tap on the offer leads to the shop instead of a payment.
    SetMoney(game, 0, 0);
    RunOutOfTime(game);
    game.ExpectError(stumbled);
    const auto listener = StumbleAt(game, Trigger::StoreOpened);
    game.TapOn("TimerExpired/TimeForGems");
    EXPECT_EQ(game.TopWindow(), "Shop");
}

TEST_F(TroubledLevel, NoTimeIsOfferedForALevelThatTheLampWins) {
    auto& level = LevelOnScreen(game);
    // One cell is left in each box.
    for (const auto& box : level.SudokuGameLevelView().ChessGroups()) {
        // Takes the first cell that was not given. Each box must have one, as the result of the
        // search is used unchecked.
        const auto* const left = *std::ranges::find_if(box, [](const auto* cell) { return !cell->IsPrefilled(); });
        for (const auto* const cell : box)
            if (cell != left && !cell->IsPrefilled()) EnterNumber(game, cell->Index(), cell->TargetNumber());
    }
    game.TapOn("Game/Boosters/MagicLamp");
    // The lamp is already at work when the time is cut to a tenth of a second, so the level is
    // lost before the lamp has filled its cells. The Lose state must then give way to a win
    // without the offer ever showing.
    level.TimerController().Restart(TimeSpan::Seconds(0.1));
    ASSERT_TRUE(game.RunUntil([&] { return level.State() == sudoku::level::SudokuGameLevelStateType::Lose; }, 2));
    EXPECT_FALSE(game.RunUntil([&] { return game.Sees("TimerExpired"); }, 8));
    EXPECT_EQ(game.TopWindow(), "WinLevel");
}

// Here the offer is already open when the last cells are filled. The numbers are set on the cells
// directly, because the window on top would take the taps.
TEST_F(TroubledLevel, TheOfferOfTimeGoesWhenAContinuedLampWinsTheLevel) {
    RunOutOfTime(game);
    // As a lamp does that goes on after the program was closed.
    for (const int cell : UnsolvedCells(game))
        LevelOnScreen(game).SudokuGameLevelView().Cells()[cell]->SetNumber(SolutionOf(game, cell));
    game.Run(8);
    EXPECT_EQ(game.TopWindow(), "WinLevel");
    EXPECT_FALSE(game.Sees("TimerExpired"));
}

TEST_F(TroubledLevel, ALevelThatAContinuedLampWinsAtOnceIsNotOfferedAgain) {
    const std::vector<int> cells = UnsolvedCells(game);
    for (const int cell : cells)
        if (cell != cells.front() && cell != cells.back()) EnterNumber(game, cell, SolutionOf(game, cell));
    // Frame by frame: the second cell may follow at once when the first has completed a group.
    auto& input = game.World().Part<engine::input::Input>();
    input.Press(game.PlaceOf(*game.Find("Game/Boosters/MagicLamp")));
    input.Release();
    // Stops in the first frame with a single open cell: the lamp has filled one of the two, and
    // closing now cuts it off before the other.
    ASSERT_TRUE(game.RunUntil([&] { return UnsolvedCells(game).size() == 1; }, 1));
    game.Close();
    game.Start();
    game.TapOn("StartGame/Continue");
    ExpectWindow(game, "WinLevel");
    // The win must already be stored by the time its window shows, for the game is killed here and
    // not closed. Otherwise the next start would offer the level once more.
    game.Kill();
    game.Start();
    EXPECT_FALSE(game.Sees("StartGame/Continue"));
}

TEST_F(TroubledLevel, ALampThatWasCutShortRevealsTheSameCellsAtEveryContinue) {
    game.TapOn("Game/Boosters/MagicLamp");
    const std::size_t open_at_close = UnsolvedCells(game).size();
    game.Close();
    // Equal boards fall together in a set, so three continues that reveal the same cells leave one
    // entry. A choice made anew each time would leave more.
    std::set<std::vector<int>> boards;
    for (int time = 0; time < 3; ++time) {
        game.Start();
        Continue();
        boards.insert(UnsolvedCells(game));
        game.Kill();
    }
    ASSERT_EQ(boards.size(), 1u);
    // Without this the test would also pass if the lamp did nothing after a continue.
    EXPECT_LT(boards.begin()->size(), open_at_close);
}

} // namespace
} // namespace screens::puzzle
