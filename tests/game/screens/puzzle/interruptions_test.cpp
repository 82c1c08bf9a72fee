// A call comes in, or the settings are opened, at the worst moment. The level must go on afterwards.
#include <SDL.h>
#include <gtest/gtest.h>

#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/screens/api/game_window.h"
#include "game/sudoku/board/board.h"
#include "tests/game/played_level.h"
#include "tests/game/screens/all_windows/steps.h"

namespace screens::puzzle {
namespace {

using economy::boosters::BoosterType;
using engine::TimeSpan;

// Starts each test in the same level with gems and lamps in plenty, because the loops below spend
// them again and again. The helpers interrupt an action and then check that the level can still be
// played.
struct Interruptions : testing::Test {
    Interruptions() {
        game.Get<game_foundation::user_data::IUserProfileDataProvider>().Gems().SetValue(100000, {});
        game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(BoosterType::MagicLamp);
        game.Get<economy::boosters::IBoosterStorageFacade>().Add(BoosterType::MagicLamp, 100, {});
        OpenLevel(game, 4);
    }
    void TapInSettings(const std::string& button) {
        game.TapOn("Game/Settings");
        game.TapOn("SettingsGame/" + button);
    }
    // The player leaves for a while, in turn at each of the moments after `act`.
    void LeaveAfter(const std::function<void()>& act) {
        // The moments lie closer together at the beginning. Each round starts from what the last
        // one left behind, so `act` must be possible again in a level that has just gone on.
        for (const int frames : {0, 1, 2, 3, 5, 8, 12, 16, 20, 26, 34, 44, 60}) {
            SCOPED_TRACE(testing::Message() << "left after " << frames << " frames");
            act();
            for (int frame = 0; frame < frames; ++frame) game.Step();
            game.LeaveFor(TimeSpan::Seconds(600));
            game.Run(1.5f);
            // Whether the settings open for the returning player depends on the moment at which he
            // left, so both cases are accepted.
            if (game.TopWindow() == "SettingsGame") game.TapOn("SettingsGame/Continue");
            ExpectLevelGoesOn();
            // A level that is stuck would make all later rounds fail too and hide the moment that
            // caused it.
            if (HasFailure()) return;
        }
    }
    // Counts the open cells before the tap and again after the program was killed, started and
    // continued. The five seconds at the end give an interrupted booster time to finish, so the
    // result is what the player got for it in the end.
    int CellsSolvedInSpiteOfAKillBy(BoosterType type) {
        const int left = int(UnsolvedCells(game).size());
        game.TapOn("Game/Boosters/" + engine::ToText(type));
        game.Kill();
        game.Start();
        game.TapOn("StartGame/Continue");
        WaitForBoard(game);
        game.Run(5);
        return left - int(UnsolvedCells(game).size());
    }
    void ExpectLevelGoesOn() {
        WaitForBoard(game);
        const std::string time = game.TextOf("Game/Timer");
        // The clock shows whole seconds, so a running one must change its text within 2.5 seconds.
        // Waiting for any change makes the check independent of the direction in which it counts.
        EXPECT_TRUE(game.RunUntil([&] { return game.TextOf("Game/Timer") != time; }, 2.5f)) << "the clock stands";
    }

    PlayedGame game;
};

TEST_F(Interruptions, LeavingTheGameWhileTheSettingsOpenOrCloseLeavesTheLevelPlayable) {
    LeaveAfter([&] { game.TapOn("Game/Settings"); });
    LeaveAfter([&] { TapInSettings("Continue"); });
    LeaveAfter([&] { TapInSettings("Restart"); });
}

TEST_F(Interruptions, LeavingTheGameWhenTheTimeIsUpLeavesTheLevelPlayable) {
    LeaveAfter([&] {
        // More time is bought in each of the 13 rounds, which is why the fixture hands out so many
        // gems.
        RunOutOfTime(game);
        game.TapOn("TimerExpired/TimeForGems");
    });
    LeaveAfter([&] {
        RunOutOfTime(game);
        game.PressBack();
        game.TapOn("LoseLevel/Restart");
    });
}

// Of a double click that brings the window back, the game gets the second half, and sometimes the first.
TEST_F(Interruptions, ComingBackByADoubleClickGivesNoPuzzleUp) {
    // Three open cells serve as a mark: a restarted or abandoned puzzle would come back with
    // another number.
    SolveLevel(game, 3);
    for (const char* const button : {"SettingsGame/Restart", "SettingsGame/Home"})
        for (const float pause : {0.f, 0.2f, 0.4f, 0.8f, 1.2f}) {
            SCOPED_TRACE(testing::Message() << button << " after " << pause << " s");
            game.TapOn("Game/Settings");
            game.Run(10);
            // The place is kept because the click below is a bare tap there. In the second round
            // it comes before anyone has opened the settings by hand.
            const engine::Vector2 place = game.PlaceOf(*game.Find(button));
            // The window is open already, and then it opens by itself.
            for (int returns = 0; returns < 2; ++returns) {
                // In the first round the settings are open already. Continue then closes them, so
                // in the second round the loss of focus happens over the board and opens them. The
                // tap must be ignored in both, even 1.2 seconds after the return.
                game.Program().SetFocus(false);
                game.Program().SetFocus(true);
                game.Run(pause);
                game.Tap(place);
                game.Run(1);
                ASSERT_EQ(game.TopWindow(), "SettingsGame") << returns;
                game.TapOn("SettingsGame/Continue");
                WaitForBoard(game);
                ASSERT_EQ(UnsolvedCells(game).size(), 3u) << returns;
            }
        }

    game.TapOn("Game/Settings");
    game.Run(10);
    game.Program().SetFocus(false);
    game.Program().SetFocus(true);
    // The counterpart of the loop: the buttons must not stay dead, so a player who does want to go
    // home gets there.
    game.TapOn("SettingsGame/Home");
    EXPECT_NE(game.TopWindow(), "SettingsGame") << "who means it has to wait only a moment";
}

TEST_F(Interruptions, ARestartWhileABoosterRunsLeavesNothingOfIt) {
    const std::size_t open = UnsolvedCells(game).size();
    for (const float seconds : {0.f, 0.1f, 0.3f, 0.6f}) {
        game.TapOn("Game/Boosters/MagicLamp");
        game.Run(seconds);
        game.LeaveFor(TimeSpan::Seconds(5));
        game.TapOn("SettingsGame/Restart");
        ExpectLevelGoesOn();
        // Time for numbers of the old lamp to land, if any were still on their way. As many cells
        // as at the beginning must be open.
        game.Run(3);
        EXPECT_EQ(UnsolvedCells(game).size(), open) << seconds;
    }
}

TEST_F(Interruptions, EveryMoveIsKeptHoweverThePlayerLeavesTheGame) {
    const std::pair<const char*, std::function<void()>> ways[]{
        {"closes the window", [&] { game.Close(); }},
        {"closes it over the settings", [&] { game.TapOn("Game/Settings"), game.Close(); }},
        {"minimises it, and the power fails", [&] { game.Program().SetPaused(true), game.Kill(); }},
        {"turns to another window, and the power fails", [&] { game.Program().SetFocus(false), game.Kill(); }},
    };
    int left = 10;
    for (const auto& [way, leave] : ways) {
        SCOPED_TRACE(way);
        // One more cell is solved before each way of leaving, so 9, 8, 7 and 6 remain. Had the
        // latest move been lost, the count would be one too high, even if an earlier state was
        // restored.
        SolveLevel(game, --left);
        leave();
        game.Start();
        game.TapOn("StartGame/Continue");
        WaitForBoard(game);
        EXPECT_EQ(int(UnsolvedCells(game).size()), left);
    }
}

TEST_F(Interruptions, ABoosterHasItsEffectHoweverSoonTheProgramIsKilled) {
    // The lamp fills one cell in each box, and this level has six boxes.
    EXPECT_EQ(CellsSolvedInSpiteOfAKillBy(BoosterType::MagicLamp), 6);
}

TEST_F(Interruptions, ABoosterThatAKillCutsShortWinsTheLevelOnlyOnceThePlayerSeesIt) {
    // The lamp fills one cell in each box.
    std::vector<int> cells = UnsolvedCells(game);
    // Takes the first open cell of each box off the list, so that the loop below leaves just those
    // for the lamp. Each box needs an open cell, or the search would end past its last one.
    for (const auto& box : LevelOnScreen(game).SudokuGameLevelView().ChessGroups())
        std::erase(cells, (*std::ranges::find_if_not(box, &sudoku::board::SudokuPuzzleCellView::IsFilled))->Index());
    for (const int cell : cells) EnterNumber(game, cell, SolutionOf(game, cell));
    game.TapOn("Game/Boosters/MagicLamp");
    for (int kills = 0; kills < 2; ++kills) {
        game.Kill();
        game.Start();
        game.TapOn("StartGame/Continue");
        WaitForBoard(game);
        // One of the six cells is filled and five are still to come, after the second kill as
        // after the first. The lamp's remaining work is neither lost nor finished unseen, and the
        // level is won while the player watches.
        EXPECT_EQ(UnsolvedCells(game).size(), 5u);
    }
    game.Run(2);
    EXPECT_EQ(game.TextOf("WinLevel/Score/Points"), "120") << "as many as without the kills";
}

TEST_F(Interruptions, AHintThatFirstTakesAWrongNumberAwayIsNotLostMeanwhile) {
    game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(BoosterType::Hint);
    std::vector<int> cells = UnsolvedCells(game);
    const auto& board = LevelOnScreen(game).SudokuGameLevelView();
    // Finds a number that the rules allow in the cell at this moment although it is not the
    // solution. 0 means that there is none, which also serves as false when the cells are sorted
    // below.
    const auto wrong_number = [&](int cell) {
        for (int number = 1; number <= 6; ++number)
            if (number != SolutionOf(game, cell) && board.CanSetNumberInCell(*board.Cells()[cell], number))
                return number;
        return 0;
    };
    // Brings the cells that can take a wrong number to the front, so that cells[0] is one of them.
    // The wrong number is entered first, while the empty cells around it still allow it.
    std::ranges::partition(cells, wrong_number);
    EnterNumber(game, cells[0], wrong_number(cells[0]));
    for (const int cell : cells | std::views::drop(1)) EnterNumber(game, cell, SolutionOf(game, cell));
    // The wrong cell is the only one that still counts as unsolved. The hint has to clear it and
    // then fill it, and a kill between the two steps must not cost the player the second.
    EXPECT_EQ(CellsSolvedInSpiteOfAKillBy(BoosterType::Hint), 1);
}

TEST_F(Interruptions, TimeThatWasBoughtIsKeptWhenTheProgramIsKilled) {
    SolveLevel(game, 3);
    game.Run(11);
    RunOutOfTime(game);
    // The player is also away while the offer of more time is open; it must still be there for the
    // tap that follows.
    game.LeaveFor(TimeSpan::Seconds(60));
    game.TapOn("TimerExpired/TimeForGems");
    WaitForBoard(game);
    game.Run(11);
    game.Kill();
    game.Start();
    ASSERT_TRUE(game.Sees("StartGame/Continue"));
    game.TapOn("StartGame/Continue");
    ExpectLevelGoesOn();
    // Three as before: the restored level holds the moves as well as the time, for the clock has
    // to run on.
    EXPECT_EQ(UnsolvedCells(game).size(), 3u);
}

// Clicks the close button in the title bar; whether that ends the program.
bool CloseWindow(PlayedGame& game) {
    game.TakePicture(); // without a display there is no window
    SDL_Event click{};
    click.type = SDL_WINDOWEVENT;
    click.window.event = SDL_WINDOWEVENT_CLOSE;
    // The click goes through SDL's event queue like a real one and is handled while the game runs
    // on for a tenth of a second.
    SDL_PushEvent(&click);
    game.Run(0.1f);
    return game.World().IsQuitting();
}

TEST(ClosingTheWindow, WarnsOnceInTheMiddleOfADailyPuzzleAndNowhereElse) {
    PlayedGame game;
    steps::PlayDailyPuzzle()(game);
    EXPECT_FALSE(CloseWindow(game));
    EXPECT_EQ(game.TextOf("SettingsGame/LosesTry"), "If you leave or quit, today's try is over");
    game.TapOn("SettingsGame/Continue");
    WaitForBoard(game);
    // The warning was shown and closed, so the second click is taken at its word. The start window
    // and a level of the campaign, tried below, close at the first.
    EXPECT_TRUE(CloseWindow(game));

    game.Start();
    EXPECT_TRUE(CloseWindow(game));
    game.Start();
    OpenLevel(game, 4);
    EXPECT_TRUE(CloseWindow(game));
}

TEST(ClosingTheWindow, WarnsAlsoAPlayerWhomThisClickBringsBackOrWhoClicksTwice) {
    PlayedGame game;
    steps::PlayDailyPuzzle()(game);
    game.Program().SetFocus(false);
    game.Program().SetFocus(true);
    // The click follows the return of the focus at once, so it may have been meant only to bring
    // the window back. The second one comes too soon after it to be an answer to the warning; a
    // second later a click does close the game.
    ASSERT_FALSE(CloseWindow(game));
    ASSERT_FALSE(CloseWindow(game));
    EXPECT_EQ(game.TopWindow(), "SettingsGame");
    game.Run(1);
    EXPECT_TRUE(CloseWindow(game));
}

TEST(ClosingTheWindow, WarnsAlsoWhileJoinedGridsAreExplained) {
    PlayedGame game;
    const auto flow = game.Get<sudoku::campaign::IGameFlowModuleFacade>().CreateGameFlowController(
        sudoku::campaign::GameModeType::DailySudoku, "level_006", -1);
    game.Open(window_layer::ScenarioType::Game, GameWindowScenarioModel{flow});
    EXPECT_FALSE(CloseWindow(game)) << "in the board's intro";
    game.Run(2);
    // The click during the intro did not end the program, and this one, two seconds later, does
    // not either. The settings are then open and have to be closed before the explanation can be
    // seen.
    EXPECT_FALSE(CloseWindow(game));
    game.TapOn("SettingsGame/Continue");
    game.Run(2);
    EXPECT_EQ(game.TopWindow(), "TutorialOverlap");
    EXPECT_FALSE(BoardTakesTaps(game));
    game.TapOn("TutorialOverlap/Continue");
    WaitForBoard(game);
    // The player has had his warning, and the explanation in between does not bring it back.
    EXPECT_TRUE(CloseWindow(game));
}

} // namespace
} // namespace screens::puzzle
