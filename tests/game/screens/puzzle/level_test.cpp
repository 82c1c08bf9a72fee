// A level from its start to each of its ends, with the real windows around it.
#include <gtest/gtest.h>

#include "engine/ui/control.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/screens/api/game_window.h"
#include "game/screens/settings/game_settings_window.h"
#include "game/sudoku/api/game_progress.h"
#include "game/sudoku/board/board.h"
#include "tests/game/played_level.h"
#include "tests/game/staged_ads.h"

namespace screens::puzzle {
namespace {

using engine::TimeSpan;
using game_foundation::custom_events::CustomEventTriggerType;
using sudoku::campaign::ICampaignGameModeFacade;
using window_layer::ScenarioType;

// Begins at the start window; each test chooses its own way into a level. The helpers go through
// the same buttons as a player, so they also fail when the way into a level is blocked.
struct PuzzleScreen : testing::Test {
    void Begin() {
        game.TapOn("StartGame/Play");
        WaitForBoard(game);
    }
    // For a program that was closed or killed before. It fails if the start window offers no level
    // to go on with.
    void Continue() {
        game.Start();
        game.TapOn("StartGame/Continue");
        WaitForBoard(game);
    }
    // The first open cell gets its number.
    int MakeAMove() {
        const int cell = UnsolvedCells(game).front();
        EnterNumber(game, cell, SolutionOf(game, cell));
        return cell;
    }
    std::string TextOfCell(int cell) { return game.TextOf("Cell " + engine::ToText(cell)); }
    // Lets 2.1 seconds pass, more than one step of the clock in either direction. The call uses up
    // time of the level, which matters to tests that count seconds.
    bool ClockRuns() {
        const std::string before = game.TextOf("Game/Timer");
        game.Run(2.1f);
        return game.TextOf("Game/Timer") != before;
    }
    void LeaveSettings(const std::string& button = "Continue") {
        // A failure here leaves this helper but not the test that called it, so the steps after it
        // still run.
        ASSERT_EQ(game.TopScenario(), "SettingsGame");
        game.TapOn("SettingsGame/" + button);
        game.Settle();
    }

    PlayedGame game;
};

TEST_F(PuzzleScreen, LeadsANewPlayerThroughThreeLevelsToTheMainMenu) {
    Begin();
    for (const std::string title : {"Level 1", "Level 2", "Level 3"}) {
        SolveLevel(game);
        EXPECT_EQ(game.TextOf("Game/Title"), title);
        game.TapOn("WinLevel/Next");
        game.Run(1);
    }
    EXPECT_TRUE(game.Sees("MainMenu"));
    EXPECT_FALSE(game.Sees("Cell 0"));
    // After the third level the game is gone and not merely hidden: neither a cell nor a
    // controller is left.
    EXPECT_EQ(game.Get<IGameWindow>().GameFlowController(), nullptr);
}

TEST_F(PuzzleScreen, CountsNumbersTakesNotesAndUndoes) {
    OpenLevel(game, 13);
    const int cell = UnsolvedCells(game).front(), number = SolutionOf(game, cell);
    const std::string key = "Game/Tray/" + engine::ToText(number), left = game.TextOf(key + "/Left");

    game.TapOn("Game/Notes");
    EXPECT_TRUE(game.Sees("Game/Notes/On"));
    EnterNumber(game, cell, number);
    game.Run(0.2f);
    EXPECT_TRUE(game.Sees("Cell " + engine::ToText(cell) + "/Notes"));
    EXPECT_TRUE(game.Sees(key + "/InCell"));
    // A note uses no number up, so the count on the key stays as it was.
    EXPECT_EQ(game.TextOf(key + "/Left"), left);

    game.TapOn("Game/Notes");
    game.Run(0.2f);
    EXPECT_FALSE(game.Sees(key + "/InCell"));
    // The same key now enters a real number in the cell that holds the note, and the count goes
    // down by one.
    EnterNumber(game, cell, number);
    game.Run(0.2f);
    EXPECT_TRUE(game.Sees(key + "/InCell"));
    EXPECT_EQ(game.TextOf(key + "/Left"), engine::ToText(std::stoi(left) - 1));

    game.TapOn("Game/Undo");
    // Two steps were made, the note and the number, so two undos are needed to get back to the
    // empty cell and the old count.
    game.TapOn("Game/Undo");
    game.Run(0.2f);
    EXPECT_EQ(TextOfCell(cell), "");
    EXPECT_EQ(game.TextOf(key + "/Left"), left);
}

TEST_F(PuzzleScreen, TakesADoubleClickOnANumberForOne) {
    OpenLevel(game, 13);
    const int cell = UnsolvedCells(game).front();
    const std::string number = engine::ToText(SolutionOf(game, cell)), key = "Game/Tray/" + number;
    TapCell(game, cell);
    // The key takes its own number out again, so if both taps of a pair counted, the cell would be
    // empty after the first pair. One tap for each pair gives the number first and then the empty
    // cell.
    for (const std::string& shown : {number, std::string()}) {
        game.TapOn(key);
        game.TapOn(key);
        EXPECT_EQ(TextOfCell(cell), shown);
        game.Run(0.3f);
    }
}

TEST_F(PuzzleScreen, TakesTheNextTapWhileTheOtherThumbIsStillOnAKey) {
    OpenLevel(game, 13);
    const std::vector<int> open = UnsolvedCells(game);
    const auto key_for = [&](int cell) { return "Game/Tray/" + engine::ToText(SolutionOf(game, cell)); };
    // The second finger goes down before the first is lifted, and they leave in the order in which
    // they came. The short runs between the steps give the game frames in which both touches
    // exist.
    const auto tap_key_and_cell = [&](const std::string& key, int cell) {
        auto& input = game.World().Part<engine::input::Input>();
        input.Press(game.PlaceOf(*game.Find(key)), 1);
        game.Run(0.05f);
        input.Press(PlaceOfCell(game, cell), 2);
        game.Run(0.05f);
        input.Release(1);
        game.Run(0.05f);
        input.Release(2);
        game.Run(0.05f);
    };
    // First a key and then a cell: the key must fill the selected cell, and the other thumb must
    // select the next one, which is filled by an ordinary tap. With the number chosen first, the
    // same movement must fill the third cell.
    TapCell(game, open[0]);
    tap_key_and_cell(key_for(open[0]), open[1]);
    game.TapOn(key_for(open[1]));
    LevelOnScreen(game).ChangeEnterNumberFirstState(true);
    tap_key_and_cell(key_for(open[2]), open[2]);
    // The first three open cells are solved and nothing else has changed.
    EXPECT_EQ(UnsolvedCells(game), std::vector(open.begin() + 3, open.end()));
}

TEST_F(PuzzleScreen, LetsAFingerSlipOnABoardThatIsLargerThanTheScreen) {
    OpenLevel(game, 93);
    const int cell = UnsolvedCells(game).front();
    // Selects another cell first, so that the check below can not pass on an old selection.
    TapCell(game, UnsolvedCells(game)[1]);
    const engine::Vector2 place = PlaceOfCell(game, cell);
    game.Drag(place, place + engine::Vector2{-30, 30}, 0.1f); // 2.7 mm
    EXPECT_EQ(LevelOnScreen(game).SelectedCell().Value()->Index(), cell);
}

TEST_F(PuzzleScreen, TheNumberForACellThatAFingerHasSlidOffHarmsNoOther) {
    OpenLevel(game, 93);
    const int cell = UnsolvedCells(game).front(), next = UnsolvedCells(game)[1];
    const std::string key = "Game/Tray/" + engine::ToText(SolutionOf(game, cell));
    // Starts on the next cell but moves too far for a tap. Together with the slip in the test
    // before, this puts the limit between 2.7 and 3.8 mm.
    const auto slide = [&] {
        const engine::Vector2 place = PlaceOfCell(game, next);
        game.Drag(place, place + engine::Vector2{60, 0}); // 3.8 mm
        game.Run(0.3f);
    };
    TapCell(game, cell);
    slide();
    game.TapOn(key);
    const std::string number = TextOfCell(cell);
    EXPECT_NE(number, "") << "an empty cell has nothing to lose, and stays selected";
    // This time the selected cell holds a number. The player may believe that he has selected the
    // next cell, and since the key removes its own number, the tap would take out a right one.
    slide();
    game.TapOn(key);
    EXPECT_EQ(TextOfCell(cell), number);
}

TEST_F(PuzzleScreen, WhoeverLooksAroundBeforeHeCorrectsANumberNeedNotTapItAgain) {
    OpenLevel(game, 93);
    const int cell = UnsolvedCells(game).front(), number = SolutionOf(game, cell);
    EnterNumber(game, cell, number);
    const engine::Vector2 place = PlaceOfCell(game, UnsolvedCells(game).front());
    // A drag of 200 is clearly a look around and no tap that failed. Unlike the short slide of 60
    // in the test before, it leaves the key its power over the selected cell.
    game.Drag(place, place - engine::Vector2{200, 0});
    game.Run(0.3f);
    game.TapOn("Game/Tray/" + engine::ToText(number));
    EXPECT_EQ(TextOfCell(cell), "") << "the key takes the number out again";
}

TEST_F(PuzzleScreen, EntersNoNumberWhenABoardThatIsLargerThanTheScreenIsDraggedAtItsEnd) {
    OpenLevel(game, 93);
    LevelOnScreen(game).ChangeEnterNumberFirstState(true);
    const int cell = UnsolvedCells(game).front();
    game.TapOn("Game/Tray/" + engine::ToText(SolutionOf(game, cell)));
    const engine::Vector2 place = PlaceOfCell(game, cell);
    game.Drag(place, place + engine::Vector2{60, 0}); // 3.8 mm
    // The board is at its end and can not follow the finger. That it stays in place must not turn
    // the movement into a tap, which would enter the chosen number.
    EXPECT_EQ(PlaceOfCell(game, cell), place);
    EXPECT_EQ(TextOfCell(cell), "");
}

TEST_F(PuzzleScreen, ShowsWhereANumberLandsAndWhereAnUndoLeads) {
    OpenLevel(game, 93);
    const auto& board = LevelOnScreen(game).SudokuGameLevelView();
    const int cell = UnsolvedCells(game).front();
    const auto is_seen = [&] {
        return board.GridView().FreeArea().Contains(board.Cells()[cell]->GetObject().Position().XY());
    };
    const auto look_elsewhere = [&] {
        board.BringIntoView(*board.Cells().back());
        game.Run(0.3f);
        // Makes sure that the cell has really left the view; otherwise the checks after the tap
        // would hold without any movement. A failure here ends the lambda and not the test.
        ASSERT_FALSE(is_seen());
    };
    TapCell(game, cell);
    // The same cell is looked for twice: when its number is entered and, after looking away again,
    // when that is undone.
    for (const std::string& button : {"Tray/" + engine::ToText(SolutionOf(game, cell)), std::string("Undo")}) {
        look_elsewhere();
        game.TapOn("Game/" + button);
        game.Run(0.3f);
        EXPECT_TRUE(is_seen()) << button;
        EXPECT_TRUE(board.Cells()[cell]->IsSelected());
    }
}

TEST_F(PuzzleScreen, AnUndoLeavesTheBoardInItsPlaceWhereThePlayerSeesTheCell) {
    OpenLevel(game, 93);
    const auto& board = LevelOnScreen(game).SudokuGameLevelView();
    const int cell = UnsolvedCells(game).front();
    // The right edge cuts a quarter of the cell off.
    const float way = board.GridView().FreeArea().Right() - board.Cells()[cell]->GetObject().Position().x;
    auto& object = board.GetObject();
    // Puts the middle of the cell a quarter of its size inside the right edge. Half a cell lies to
    // the right of the middle, so the last quarter is cut off. The cell counts as seen, and
    // neither button may move the board.
    object.SetPosition(object.Position() + engine::Vector3(way - sudoku::board::cell_size / 4, 0));
    const engine::Vector2 place = PlaceOfCell(game, cell);
    game.Tap(place);
    for (const std::string& button : {"Tray/" + engine::ToText(SolutionOf(game, cell)), std::string("Undo")}) {
        game.TapOn("Game/" + button);
        game.Run(0.5f);
        EXPECT_EQ(PlaceOfCell(game, cell), place) << button << ": the next tap would miss";
    }
}

TEST_F(PuzzleScreen, AnUndoShowsNoOtherNumberAsChosen) {
    OpenLevel(game, 13);
    LevelOnScreen(game).ChangeEnterNumberFirstState(true);
    const int first = LevelOnScreen(game).SelectedNumber().Value();
    const std::vector<int> open = UnsolvedCells(game);
    // Needs a cell whose number differs from the one chosen at the start; with the same number the
    // check could not tell a wrong display from a right one.
    const int cell = *std::ranges::find_if(open, [&](int one) { return SolutionOf(game, one) != first; });
    game.TapOn("Game/Tray/" + engine::ToText(SolutionOf(game, cell)));
    TapCell(game, cell);
    game.Run(0.2f);
    bool is_shown = false;
    // Looks at each frame as it is presented and remembers a hit. A single look at the end would
    // miss a number that flashes up for a moment after the undo.
    const auto frames = game.World().On(engine::scene::Phase::Present).Subscribe([&](const auto&) {
        is_shown |= game.Sees("Game/Tray/" + engine::ToText(first) + "/Chosen");
    });
    game.TapOn("Game/Undo");
    game.Run(0.2f);
    EXPECT_FALSE(is_shown);
}

TEST_F(PuzzleScreen, DisablesAUsedUpNumberExceptForTheCellThatHoldsIt) {
    OpenLevel(game, 13);
    const int number = SolutionOf(game, UnsolvedCells(game).front());
    // The list is made once before the loop, so entering numbers does not disturb it. Afterwards
    // the number stands in all its cells.
    for (const int cell : UnsolvedCells(game))
        if (SolutionOf(game, cell) == number) EnterNumber(game, cell, number);
    game.Run(0.2f);
    const auto& key = *game.Find("Game/Tray/" + engine::ToText(number))->Get<engine::ui::Button>();
    // The cell filled last is still selected and holds the number, so the key must work to take it
    // out. With an open cell selected below, it has nothing left to do.
    EXPECT_TRUE(key.IsInteractable());
    TapCell(game, UnsolvedCells(game).front());
    game.Run(0.2f);
    EXPECT_FALSE(key.IsInteractable());
}

TEST_F(PuzzleScreen, SwitchesColoursAndShowsTheChosenNumber) {
    Begin();
    // The level starts with colours, so the first tap switches them off and the second on again.
    // Board and button must agree each time.
    for (const bool is_colored : {false, true}) {
        game.TapOn("Game/Colours");
        EXPECT_EQ(game.Sees("Cell 0/Colored"), is_colored);
        EXPECT_EQ(game.Sees("Game/Colours/Colored"), is_colored);
        EXPECT_NE(game.Sees("Game/Colours/Plain"), is_colored);
    }
    LevelOnScreen(game).ChangeEnterNumberFirstState(true);
    const int cell = UnsolvedCells(game).back();
    const std::string number = engine::ToText(SolutionOf(game, cell));
    // Chooses a number that can not be the right one: 1 gives 2, 4 gives 1, and 5 gives 2. The tap
    // on the tray must therefore change the choice, or the wrong number lands in the cell.
    LevelOnScreen(game).HandleNumberClicked(SolutionOf(game, cell) % 4 + 1);
    game.TapOn("Game/Tray/" + number);
    TapCell(game, cell);
    game.Run(0.2f);
    EXPECT_EQ(TextOfCell(cell), number);
}

// --- time ---

TEST_F(PuzzleScreen, WarnsBeforeTheTimeIsUpAndSellsMoreForGems) {
    Begin();
    game.Get<game_foundation::user_data::IUserProfileDataProvider>().Gems().SetValue(100, {});
    const int cell = MakeAMove();
    // Up to 300 seconds are allowed for the alarm, which must come with exactly ten left.
    EXPECT_TRUE(game.RunUntil([&] { return game.Sees("Game/Timer/Alarm"); }, 300));
    EXPECT_EQ(game.TextOf("Game/Timer"), "00:10");
    game.TapOn("Game/Settings");
    // The alarm rests while the settings are open, and must come back with the level, for the time
    // is still short.
    EXPECT_FALSE(game.Sees("Game/Timer/Alarm"));
    LeaveSettings();
    EXPECT_TRUE(game.Sees("Game/Timer/Alarm"));

    // One second more than the clock had left, so the time is surely up.
    game.Run(11);
    EXPECT_EQ(game.TextOf("Game/Timer"), "00:00");
    game.TapOn("TimerExpired/TimeForGems");
    WaitForBoard(game);
    EXPECT_FALSE(game.Sees("Game/Timer/Alarm"));
    EXPECT_TRUE(ClockRuns());
    EXPECT_NE(game.TextOf("Game/Gems"), "100");
    EXPECT_NE(TextOfCell(cell), "");
    SolveLevel(game);
    game.TapOn("WinLevel/Next");
}

TEST_F(PuzzleScreen, TakesNoTouchesUnderTheLoseWindowUntilTheLevelRestarts) {
    Begin();
    RunOutOfTime(game);
    game.PressBack();
    EXPECT_EQ(game.TopWindow(), "LoseLevel");
    // The board counts as paused under the lose window. After the restart a running clock and a
    // move show that the pause was lifted again.
    EXPECT_TRUE(LevelOnScreen(game).IsPauseToken().Value());
    game.TapOn("LoseLevel/Restart");
    WaitForBoard(game);
    EXPECT_TRUE(ClockRuns());
    MakeAMove();
    // The restart counts as a second attempt at the first level.
    EXPECT_EQ(game.Get<ICampaignGameModeFacade>().GetAttemptsCount(0), 2);

    RunOutOfTime(game);
    game.PressBack();
    // The first press leaves the offer of more time and the second the lose window, so the player
    // ends at the start window.
    game.PressBack();
    EXPECT_EQ(game.TopWindow(), "StartGame");
}

TEST_F(PuzzleScreen, CountsUpwardsInTheDailyPuzzle) {
    const auto flow = game.Get<sudoku::campaign::IGameFlowModuleFacade>().CreateGameFlowController(
        sudoku::campaign::GameModeType::DailySudoku, "level_014", -1);
    game.Open(ScenarioType::Game, GameWindowScenarioModel{flow, 2147473647});
    game.Run(5.5f);
    EXPECT_EQ(game.TextOf("Game/Title"), "Daily puzzle");
    // The run includes the start of the level, so the exact second is left open. Either text shows
    // that the clock began near zero and counts up.
    EXPECT_TRUE(game.TextOf("Game/Timer") == "00:05" || game.TextOf("Game/Timer") == "00:06");
    EXPECT_FALSE(game.Sees("Game/Timer/Bar"));
}

// --- the settings ---

TEST_F(PuzzleScreen, PausesUnderTheSettingsAndRestartsOrQuitsFromThere) {
    Begin();
    const std::size_t open = UnsolvedCells(game).size();
    MakeAMove();
    game.TapOn("Game/Settings");
    EXPECT_FALSE(ClockRuns());
    LeaveSettings("Restart");
    // Has to be asked before waiting for the board, since the pause of the intro is over by then.
    EXPECT_TRUE(LevelOnScreen(game).IsPauseToken().Value()) << "during the intro";
    WaitForBoard(game);
    EXPECT_EQ(UnsolvedCells(game).size(), open);
    EXPECT_TRUE(ClockRuns());

    MakeAMove();
    game.Run(11);
    game.TapOn("Game/Settings");
    LeaveSettings("Home");
    EXPECT_EQ(game.TopWindow(), "StartGame");
    // Whoever goes home from the settings gives the level up. It is not offered again, although a
    // move was made and some time has passed.
    EXPECT_FALSE(game.Sees("StartGame/Continue"));
}

TEST_F(PuzzleScreen, OpensTheSettingsForWhoComesBack) {
    Begin();
    game.LeaveFor(TimeSpan::Seconds(3600));
    // The settings are still open from the first return. A second window on top would remain after
    // Continue and show up in the next check.
    game.LeaveFor(TimeSpan::Seconds(5));
    LeaveSettings();
    EXPECT_EQ(game.TopScenario(), "Game");
    EXPECT_TRUE(ClockRuns());
    MakeAMove();
}

TEST_F(PuzzleScreen, OpensTheSettingsForWhoComesBackOnlyAfterTheIntro) {
    game.TapOn("StartGame/Play");
    // Waits just until the game has its controller. The level exists then, but its intro is still
    // running, and that is when the player leaves.
    game.RunUntil([&] { return game.Get<IGameWindow>().GameFlowController() != nullptr; });
    game.LeaveFor(TimeSpan::Seconds(5));
    EXPECT_FALSE(game.Get<settings::SettingsGameWindowScenario>().IsRunning());
    game.Run(1);
    // The settings that were held back during the intro have opened in the meantime; the helper
    // fails if they have not.
    LeaveSettings();
    SolveLevel(game, 1);
}

TEST_F(PuzzleScreen, OpensNoSettingsOverAWonLevelOrAnotherWindow) {
    OpenLevel(game, 13);
    SolveLevel(game);
    // The level is won but its window has not come up yet. Settings opened in this gap would stand
    // in the way of it, so none may appear here or over the window itself.
    game.LeaveFor(TimeSpan::Seconds(5));
    EXPECT_FALSE(game.Get<settings::SettingsGameWindowScenario>().IsRunning());
    game.RunUntil([&] { return game.Sees("WinLevel"); });
    game.LeaveFor(TimeSpan::Seconds(5));
    EXPECT_EQ(game.TopWindow(), "WinLevel");
}

TEST_F(PuzzleScreen, ExplainsOverlappingGridsOnceWithTheClockStopped) {
    const auto open = [&] {
        const auto flow = game.Get<sudoku::campaign::IGameFlowModuleFacade>().CreateGameFlowController(
            sudoku::campaign::GameModeType::Campaign, "level_006", 5);
        game.Open(ScenarioType::Game, GameWindowScenarioModel{flow});
        game.Run(2);
    };
    open();
    game.LeaveFor(TimeSpan::Seconds(5));
    // A return to the game must not lay the settings over the explanation, and the clock has to
    // stand as long as it is read.
    EXPECT_EQ(game.TopWindow(), "TutorialOverlap");
    EXPECT_FALSE(ClockRuns());
    game.TapOn("TutorialOverlap/Continue");
    game.LeaveFor(TimeSpan::Seconds(5)); // while the window goes
    EXPECT_TRUE(ClockRuns());
    game.TapOn("Game/Settings");
    LeaveSettings();
    SolveLevel(game, 5);

    game.Close();
    game.Start();
    open();
    // The explanation has been read before the program was closed. The same level now opens
    // without it, so this must outlast the program.
    EXPECT_EQ(game.TopWindow(), "Game");
}

// --- ending the program ---

TEST_F(PuzzleScreen, GoesOnAfterTheProgramWasClosedOrKilled) {
    Begin();
    game.Run(30);
    const int cell = MakeAMove();
    const std::string number = TextOfCell(cell);
    game.Close();
    Continue();
    EXPECT_EQ(TextOfCell(cell), number);
    // Texts with two digits for minutes and seconds compare in the order of the times. At most
    // 03:30 may be left, so the time played before the program was closed still counts.
    EXPECT_LT(game.TextOf("Game/Timer"), "03:31");

    // Before anything new was saved.
    game.Kill();
    Continue();
    EXPECT_EQ(TextOfCell(cell), number);

    const int next = MakeAMove();
    game.Run(11);
    game.Kill();
    Continue();
    EXPECT_NE(TextOfCell(next), "");
    // The list of moves is restored as well, so a move made before the kill can still be undone.
    game.TapOn("Game/Undo");
    EXPECT_EQ(TextOfCell(next), "");
}

TEST_F(PuzzleScreen, RestoresNoLevelIntoAnotherOne) {
    OpenLevel(game, 1);
    game.Run(30);
    MakeAMove();
    game.Close();
    game.Start();
    OpenLevel(game, 0);
    // The progress saved belongs to another level. The one opened here must begin with nothing
    // solved.
    EXPECT_EQ(LevelOnScreen(game).LevelProgress(), 0);
}

TEST_F(PuzzleScreen, OffersNoWonLevelToGoOnWith) {
    Begin();
    MakeAMove();
    game.Run(11);
    SolveLevel(game);
    // The kill comes right after the last number. The unfinished level that may have been saved
    // earlier must not be offered any more.
    game.Kill();
    game.Start();
    EXPECT_FALSE(game.Sees("StartGame/Continue"));
}

// --- what others hear and ask ---

TEST_F(PuzzleScreen, ReportsToTheEventBusAndObeysItsRequests) {
    using enum CustomEventTriggerType;
    std::vector<CustomEventTriggerType> heard;
    auto& bus = game.Get<game_foundation::custom_events::ICustomEventsManager>();
    const auto listening = bus.CustomEvent.Subscribe([&](const auto& event, auto&) {
        const auto type = event.event_type;
        // Keeps the start and end of a level and the events numbered 1151 to 1203; others on the
        // bus would make the lists below depend on things this test is not about.
        if (type == LevelStartedInternal || type == LevelEndedInternal || (int(type) > 1150 && int(type) < 1204))
            heard.push_back(type);
    });
    Begin();
    // exchange hands over the list and empties it, so each comparison covers the events since the
    // last one.
    EXPECT_EQ(std::exchange(heard, {}), (std::vector{SudokuGameStarted, LevelStartedInternal}));
    game.Run(2);
    TapCell(game, UnsolvedCells(game).back());
    game.TapOn("Game/Settings");
    LeaveSettings();
    EXPECT_EQ(std::exchange(heard, {}), (std::vector{SudokuGameSelectedCellChanged, SudokuGameSelectedCellChanged,
                                                     PauseButtonClicked, GameWindowSettingsButtonClicked}));
    // A restart ends the level and starts it again within the same game, so SudokuGameStarted is
    // not heard a second time. After the stop request below, the game itself starts anew, without
    // the end of a level being reported.
    bus.ThrowEvent(SudokuGameRestartRequest);
    WaitForBoard(game);
    EXPECT_EQ(std::exchange(heard, {}), (std::vector{LevelEndedInternal, LevelStartedInternal}));
    bus.ThrowEvent(SudokuGameStopRequest);
    WaitForBoard(game);
    EXPECT_EQ(heard, (std::vector{SudokuGameStarted, LevelStartedInternal})) << "the same level again";
}

TEST_F(PuzzleScreen, GoesBackWhenItsLevelCanNotBeOpened) {
    // The error is announced before the window that causes it is opened.
    game.ExpectError("no_such_level");
    const auto flow = game.Get<sudoku::campaign::IGameFlowModuleFacade>().CreateGameFlowController(
        sudoku::campaign::GameModeType::Campaign, "no_such_level", 0);
    game.Open(ScenarioType::Game, GameWindowScenarioModel{flow});
    EXPECT_EQ(game.TopWindow(), "StartGame");
    // Coming back is not enough: a level must still open from the start window after the failed
    // one.
    Begin();
}

} // namespace
} // namespace screens::puzzle
