/*
 * Plays bare levels and checks winning and losing, selection, undo, both ways to enter numbers,
 * the countdown and the results. The Level fixture starts a nine by nine level and counts its
 * events, and time passes when a test calls Run on the game. Input goes in as clicks on cells and
 * number keys, and the checks read the cells, the selection and the serialized record. The
 * Countdown fixture drives the timer alone and collects its events as text. The last test compares
 * how two kinds of game award stars for the same board and time.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>

#include "game/sudoku/memento/memento_text.h"
#include "tests/game/sudoku/level/bare_level.h"

namespace sudoku::level {
namespace {

using enum SudokuGameLevelStateType;
using engine::LogChannel;
using testing::ElementsAre;

// The nine rows one after another, so the character at index i belongs to cell i.
constexpr const char* solution = "123456789456789123789123456214365897365897214897214365531642978642978531978531642";

struct Level : testing::Test {
    Level() {
        listeners += level->WinLevel.Subscribe([this] { ++wins; });
        listeners += level->LoseLevel.Subscribe([this] { ++losses; });
        listeners += level->WrongCellNumberSet.Subscribe([this](auto&) { ++wrong_numbers; });
        // Comes after the subscriptions, so that the counters miss nothing that the start raises.
        level->StartGame(0);
    }
    double TimeLeft() { return level->TimerController().TimeLeftToken().Value().TotalSeconds(); }
    // The index of the selected cell, or -1.
    int Selected() { return level->SelectedCell().Value() ? level->SelectedCell().Value()->Index() : -1; }

    engine::LogCapture log;
    Game game;
    const std::shared_ptr<SudokuGameLevelController> level = game.NewLevel(Grid9);
    int wins = 0, losses = 0, wrong_numbers = 0;
    // Is declared last and so destroyed first, which removes the callbacks before the counters and
    // the level they use.
    engine::Subscriptions listeners;
};

TEST_F(Level, IsWonOnlyOnce) {
    EXPECT_EQ(level->LevelProgress(), 0);
    // Leaves one cell open, so that the level stays in progress until the second call of Solve.
    Solve(*level, 1);
    game.Run(100);
    EXPECT_EQ(level->State(), InProgress);
    const int last = EmptyCells(*level)[0];
    Solve(*level);
    EXPECT_EQ(level->State(), Win);
    EXPECT_EQ(level->LevelProgress(), 1);
    EXPECT_TRUE(level->IsPauseToken().Value());
    EXPECT_EQ(level->Result()->stars_count, 3);
    // The puzzle has 41 open cells, and each one solved by the player is worth 10 points.
    EXPECT_EQ(level->Result()->score, 410);
    EXPECT_EQ(level->Result()->time_spent, 100);

    // The player resumes the level while cells still play the animation of a completed group.
    EXPECT_TRUE(level->IsSuccessAnimationInProgress());
    level->Pause();
    level->Resume();
    // The second tap sequence meets a cell that was just handled with the same number. Neither may
    // count as another win.
    for (int taps = 0; taps < 2; ++taps) Enter(*level, last, Cell(*level, last).TargetNumber());
    EXPECT_EQ(wins, 1);
    // Would use up the whole countdown if the resumed level still ran.
    game.Run(600);
    EXPECT_EQ(losses, 0);
    EXPECT_FALSE(level->IsSuccessAnimationInProgress());

    // Only a restart makes another win possible.
    level->RestartGame();
    Solve(*level);
    EXPECT_EQ(wins, 2);
}

TEST_F(Level, GoesOnWithBoughtTime) {
    game.Run(600);
    EXPECT_EQ(losses, 1);
    EXPECT_EQ(level->State(), Lose);
    EXPECT_EQ(level->Result()->stars_count, 1);
    level->AddTime(60);
    level->Resume();
    EXPECT_EQ(level->State(), InProgress);
    EXPECT_FALSE(level->IsPauseToken().Value());
    game.Run(20);
    EXPECT_EQ(TimeLeft(), 40);
    Solve(*level);
    EXPECT_EQ(wins, 1);
    // Bought time gives no bonus, and the time spent is counted within the bought minute: 20
    // seconds, not 620.
    EXPECT_EQ(level->Result()->time_bonus, 0);
    EXPECT_EQ(level->Result()->time_spent, 20);

    level->RestartGame();
    Solve(*level);
    EXPECT_EQ(level->Result()->time_bonus, 410) << "no time was added to the new try";
    EXPECT_EQ(level->TimeAdditionsCount(), 1) << "the price of more time does not fall";
}

TEST_F(Level, TheCountdownWaitsWhileTheTutorialPlays) {
    game.tutorial.Start();
    level->RestartGame();
    Solve(*level);
    // The time left reads 0 while the countdown waits, yet the results have to treat the countdown
    // as unused: no time spent and the full bonus.
    EXPECT_EQ(level->Result()->stars_count, 3);
    EXPECT_EQ(level->Result()->time_spent, 0);
    EXPECT_EQ(level->Result()->time_bonus, 410);
}

TEST_F(Level, AllowsWrongNumbersThatBreakNoRule) {
    // Only cell 0 is given, so few numbers break a rule. Cell 1 has the solution 2: 3 is wrong but
    // allowed, while 1 is refused because it already stands in the same row.
    game.SetPuzzle(*level, "1" + std::string(80, '0') + ":" + solution);
    level->RestartGame();
    Enter(*level, 1, 3);
    EXPECT_EQ(wrong_numbers, 1);
    EXPECT_EQ(Cell(*level, 1).Number(), 3);
    // When a number is refused, the old one is set again, which is reported as a change.
    Enter(*level, 1, 1);
    EXPECT_EQ(Cell(*level, 1).Number(), 3);
    // The refused 1 counts as one wrong number, but the 3 that is set again must not count as a
    // third.
    EXPECT_EQ(wrong_numbers, 2);
    Enter(*level, 1, 2);
    EXPECT_EQ(wrong_numbers, 2);
}

TEST_F(Level, ADamagedRecordIsRefusedAndTheLevelGoesOn) {
    const int cell = EmptyCells(*level)[0];
    Enter(*level, cell, Cell(*level, cell).TargetNumber());
    const std::string record = level->Serialize();
    const auto parts = memento::GetInnerStringParts(record);
    const std::string time(parts[0]), board(parts[2]);
    // A record holds the time, the selected cell, the board and the undo steps. Each text spoils
    // or drops one of these; 81, for example, lies just past the last cell index, 80.
    const std::vector<std::string> damaged = {
        "",
        "{" + time + ",3," + board + "}",
        "{soon,3," + board + ",[]}",
        "{" + time + ",x," + board + ",[]}",
        "{" + time + ",81," + board + ",[]}",
        "{" + time + ",3," + board + ",[{4,[1,x]}]}",
        "{" + time + ",3," + board + ",[{4,[10]}]}",
        "{" + time + ",3,[],[]}",
        "{" + time + ",3," + board.substr(0, board.size() - 2) + "],[]}",
    };
    for (const std::string& text : damaged) {
        log.Clear();
        EXPECT_FALSE(level->Deserialize(text)) << text;
        EXPECT_FALSE(level->StartGameFromSave(text)) << text;
        // One error from Deserialize and one from StartGameFromSave.
        EXPECT_EQ(log.Count(LogChannel::Error), 2) << text;
        // A refused record must leave nothing half changed, so the whole text has to be checked
        // before any of it is applied.
        EXPECT_EQ(level->Serialize(), record);
        Cell(*level, cell).ExternalClick();
        EXPECT_EQ(level->SelectedCell().Value()->Index(), cell);
    }
    Solve(*level);
    EXPECT_EQ(wins, 1);
}

TEST_F(Level, AfterAnUndoTheNextNumberLandsWhereThePlayerWas) {
    const std::vector<int> empty = EmptyCells(*level);
    EXPECT_EQ(Selected(), empty[0]);
    EXPECT_TRUE(Cell(*level, empty[0]).IsSelected());
    for (const int place : {5, 7}) Enter(*level, empty[place], Cell(*level, empty[place]).TargetNumber());
    for (const int place : {7, 5}) {
        // Undo selects the cell whose entry it took back, first the one at place 7 and then the
        // one at place 5.
        level->UndoPreviousAction().Detach();
        EXPECT_EQ(Selected(), empty[place]);
    }
    // No cell is tapped before this key, so the number goes where the undo has put the selection.
    level->HandleNumberClicked(Cell(*level, empty[5]).TargetNumber());
    EXPECT_TRUE(Cell(*level, empty[5]).IsFilled());

    // A record in which no cell is selected. Earlier versions wrote it before the first number.
    const std::string record = level->Serialize();
    const auto parts = memento::GetInnerStringParts(record);
    EXPECT_EQ(parts[1], engine::ToText(empty[5]));
    // The doubled braces in the format stand for the braces around the record. With -1 for the
    // selected cell the level falls back to the first empty one.
    EXPECT_TRUE(level->Deserialize(fmt::format("{{{},-1,{},{}}}", parts[0], parts[2], parts[3])));
    EXPECT_EQ(Selected(), empty[0]);

    level->RestartGame();
    EXPECT_EQ(Selected(), EmptyCells(*level)[0]);
    EXPECT_TRUE(Cell(*level, Selected()).IsSelected());
}

TEST_F(Level, ATapOnAGivenCellProtectsTheLastNumber) {
    const std::vector<int> empty = EmptyCells(*level);
    const auto given = std::ranges::find_if(level->SudokuGameLevelView().Cells(), &SudokuPuzzleCellView::IsPrefilled);
    (*given)->ExternalClick();
    EXPECT_EQ(Selected(), empty[0]) << "an empty cell has nothing to lose";
    const int number = Cell(*level, empty[0]).TargetNumber();
    level->HandleNumberClicked(number);
    (*given)->ExternalClick();
    // Pressing the key of a number again can take it out of the selected cell. The tap on the
    // given cell has ended that selection, so the second press changes nothing.
    level->HandleNumberClicked(number);
    EXPECT_EQ(Cell(*level, empty[0]).Number(), number);
}

TEST_F(Level, TellsOfChangesInOrder) {
    std::string told;
    listeners += level->GridChanged.Subscribe([&](const GridChangedEventArgs& change) {
        // Changes in the state of single cells are left out, so that the text shows only the steps
        // of the command.
        if (change.event_type != GridChangedEventType::CellStateChanged)
            told += engine::ToText(change.event_type) + " ";
    });
    listeners += level->CommandsExecutor().Changed.Subscribe([&] { told += "Changed "; });
    const int cell = EmptyCells(*level)[0], number = Cell(*level, cell).TargetNumber();
    auto command = std::make_unique<commands::SetCellNumberCommand>(cell, number, false);
    // The subscription has to be made before the command is moved into the executor.
    listeners += command->Executed.Subscribe([&](bool is_done) { told += is_done ? "Executed " : "Failed "; });
    level->CommandsExecutor().ExecuteCommand(std::move(command)).Detach();
    // The exchange also empties the text, so each check sees only what was told since the previous
    // one.
    EXPECT_EQ(std::exchange(told, ""), "CellSet Executed Changed ");
    level->UndoPreviousAction().Detach();
    EXPECT_EQ(std::exchange(told, ""), "GridInitialized Changed PreviousActionUndo ");
    EXPECT_FALSE(level->UndoPreviousAction().Result());
    EXPECT_EQ(told, "");
}

TEST_F(Level, TheCellsOfCompletedGroupsPlayTheirAnimationInTurn) {
    game.config.delay_between_success_animations = 0.5f;
    Solve(*level, 1);
    game.Run(60);
    EXPECT_FALSE(level->IsSuccessAnimationInProgress());
    Solve(*level);
    // The cells take turns of half a second: 9 in the row, 8 more in the column and 4 more in the
    // box make 21 turns or 10.5 seconds, between the checks at 10 and 11.
    game.Run(10); // A row, a column and a box have 21 different cells together
    EXPECT_TRUE(level->IsSuccessAnimationInProgress());
    game.Run(1);
    EXPECT_FALSE(level->IsSuccessAnimationInProgress());
}

TEST_F(Level, ThePlayerCanChooseTheNumberBeforeTheCells) {
    level->ChangeEnterNumberFirstState(true);
    EXPECT_FALSE(level->SelectedCell().Value());
    // In this mode no cell is selected at first. The chosen number is the lowest one that is still
    // missing somewhere, which the loop finds in the same way.
    int number = 1;
    while (level->GetNumbersLeftCount(number) == 0) ++number;
    EXPECT_EQ(level->SelectedNumber().Value(), number);

    const std::vector<int> empty = EmptyCells(*level);
    const int cell = *std::ranges::find_if(empty, [&](int one) { return Cell(*level, one).TargetNumber() == number; });
    const auto tap = [&] { Cell(*level, cell).ExternalClick(); };
    const auto shown = [&] {
        return std::vector(Cell(*level, cell).Numbers().begin(), Cell(*level, cell).Numbers().end());
    };
    level->ChangeDraftMode();
    tap();
    // A second tap with the same number must not take the note out again.
    tap();
    EXPECT_TRUE(Cell(*level, cell).IsDraft());
    EXPECT_THAT(shown(), ElementsAre(number));
    level->ChangeDraftMode();
    tap();
    tap();
    EXPECT_FALSE(Cell(*level, cell).IsDraft());
    EXPECT_THAT(shown(), ElementsAre(number));
    // The second tap has selected the filled cell, so the key now takes its number out.
    level->HandleNumberClicked(number);
    EXPECT_TRUE(Cell(*level, cell).IsDraft()) << "the note under the number shows again";
}

TEST_F(Level, ChoosingAnotherNumberChangesNoCell) {
    level->ChangeEnterNumberFirstState(true);
    // The other number is the next one, and 9 is followed by 1.
    const int cell = EmptyCells(*level)[0], number = Cell(*level, cell).TargetNumber(), other = number % 9 + 1;
    for (const bool is_note : {true, false}) {
        level->HandleNumberClicked(number);
        if (level->IsDraft().Value() != is_note) level->ChangeDraftMode();
        Cell(*level, cell).ExternalClick();
        // Turns notes off again, so that the keys below are pressed in the other mode than the one
        // in which the note was made. They still must not turn the note into a number.
        if (is_note) level->ChangeDraftMode();
        level->HandleNumberClicked(other);
        level->HandleNumberClicked(number);
        EXPECT_TRUE(Cell(*level, cell).ContainsNumber(number));
        EXPECT_EQ(Cell(*level, cell).IsDraft(), is_note);
    }
    level->UndoPreviousAction().Detach();
    EXPECT_EQ(level->SelectedNumber().Value(), number) << "an undo keeps the chosen number";
    // The undo selects the cell it has changed, even though the number was chosen first.
    EXPECT_EQ(Selected(), cell);
}

TEST_F(Level, PressingTheKeyBeforeEveryCellTakesNoNumberOut) {
    level->ChangeEnterNumberFirstState(true);
    const int cell = EmptyCells(*level)[0], number = Cell(*level, cell).TargetNumber();
    level->HandleNumberClicked(number);
    for (const bool is_note : {true, false}) {
        // Turns notes on in the first round and off in the second. The four changes in the inner
        // loop cancel out and leave the mode as it was.
        level->ChangeDraftMode();
        Cell(*level, cell).ExternalClick();
        // Before and after the player turns to notes, or back.
        for (int presses = 0; presses < 4; ++presses) {
            // The cell was tapped only once, so the key just chooses the number again. It would
            // take the number out only after a second tap on the cell.
            level->HandleNumberClicked(number);
            level->ChangeDraftMode();
        }
        EXPECT_TRUE(Cell(*level, cell).ContainsNumber(number));
        EXPECT_EQ(Cell(*level, cell).IsDraft(), is_note);
    }
}

TEST_F(Level, AnUndoKeepsTheChosenNumberAlsoWhenNoCellLacksIt) {
    level->ChangeEnterNumberFirstState(true);
    const int last = EmptyCells(*level).back(), number = Cell(*level, last).TargetNumber();
    level->HandleNumberClicked(number);
    // Fills all cells that lack the number, the last one included, so the number is used up and
    // the level could be tempted to choose another one.
    for (const int cell : EmptyCells(*level))
        if (Cell(*level, cell).TargetNumber() == number) Cell(*level, cell).ExternalClick();
    // This second tap selects the filled cell, which lets the key below take the number out.
    Cell(*level, last).ExternalClick();
    level->HandleNumberClicked(number);
    EXPECT_FALSE(Cell(*level, last).IsFilled());
    level->UndoPreviousAction().Detach();
    EXPECT_EQ(level->SelectedNumber().Value(), number);
    // Here the cell was selected by the undo and not by a tap, so the same key must leave the
    // number in.
    level->HandleNumberClicked(number);
    EXPECT_TRUE(Cell(*level, last).IsFilled()) << "the key takes out what the undo has brought back";
}

TEST_F(Level, TwoSwappedNumbersCanBePutRightWithTheNumberChosenFirst) {
    game.SetPuzzle(*level, "1" + std::string(80, '0') + ":" + solution);
    level->RestartGame();
    level->ChangeEnterNumberFirstState(true);
    // The solution has 2 in cell 1 and 3 in cell 2, so the two numbers are swapped. The 2 stays
    // chosen after the loop.
    for (const auto& [number, cell] : {std::pair{3, 1}, {2, 2}}) {
        level->HandleNumberClicked(number);
        Cell(*level, cell).ExternalClick();
    }
    Cell(*level, 1).ExternalClick();
    EXPECT_EQ(Cell(*level, 1).Number(), 3) << "the 2 stands in the same row";
    // The first press changes the choice from 2 to 3, and the second takes the 3 out of the cell
    // tapped before.
    for (int presses = 0; presses < 2; ++presses) level->HandleNumberClicked(3);
    EXPECT_FALSE(Cell(*level, 1).IsFilled());
}

TEST_F(Level, ChoosingTheFirstNumberOfAContinuedLevelChangesNoCell) {
    level->ChangeEnterNumberFirstState(true);
    const int number = level->SelectedNumber().Value();
    // Looks for an open cell with the chosen number as its target; false in the pair means that
    // the cell is not given.
    const auto cell = std::ranges::find(level->SudokuGameLevelView().Cells(), std::pair(number, false),
                                        [](auto* one) { return std::pair(one->TargetNumber(), one->IsPrefilled()); });
    (*cell)->ExternalClick();
    const auto continued = game.NewLevel(level->GridType());
    ASSERT_TRUE(continued->StartGameFromSave(level->Serialize()));
    // The cell filled last comes back with the record. The first key in the continued level may
    // only choose a number and must not take it out of that cell.
    continued->HandleNumberClicked(number);
    EXPECT_TRUE(Cell(*continued, (*cell)->Index()).HoldsNumber());
}

TEST_F(Level, StaysBlockedUntilTheLastHolderReleasesIt) {
    const int window = 0;
    // The address names the holder, and its value does not matter. Pause adds a second holder, so
    // Resume alone does not free the level.
    level->BlockGameLevel(&window);
    level->Pause();
    game.Run(5);
    EXPECT_EQ(TimeLeft(), 600);
    level->Resume();
    EXPECT_TRUE(level->IsPauseToken().Value());
    level->UnblockGameLevel(&window);
    EXPECT_FALSE(level->IsPauseToken().Value());
}

TEST_F(Level, RemovesAllItsSubscriptionsWhenItIsDestroyed) {
    // The board outlives its level, so it can still be asked for leftover marks and listeners
    // after Destroy.
    auto& board = level->SudokuGameLevelView();
    int selections = 0;
    listeners += level->SelectedCell().Changed.Subscribe([&](auto&) { ++selections; });
    level->Destroy();
    EXPECT_EQ(selections, 0) << "the player selected nothing";
    EXPECT_EQ(std::ranges::count_if(board.Cells(), &SudokuPuzzleCellView::IsSelected), 0);
    EXPECT_FALSE(board.CellNumberSet.HasListeners() || board.CellNumberReset.HasListeners());
    EXPECT_FALSE(board.CellClicked.HasListeners() || board.CellStateChanged.HasListeners());
    EXPECT_FALSE(game.module.ColoredCells().Changed.HasListeners());
    EXPECT_FALSE(game.ticks.OneSecondPassed.HasListeners());
}

// --- the countdown ---

struct Countdown : testing::Test {
    Countdown() {
        const auto tell = [this](engine::Event<>& event, const char* name) {
            // The name is captured by value, because the parameter is gone when the event is
            // raised.
            listeners += event.Subscribe([this, name] { told += name; });
        };
        tell(timer->Started, "started ");
        tell(timer->Stopped, "stopped ");
        tell(timer->Paused, "paused ");
        tell(timer->Resumed, "resumed ");
        tell(timer->Expired, "expired ");
    }
    double Left() { return timer->TimeLeftToken().Value().TotalSeconds(); }

    Game game;
    std::unique_ptr<SudokuGameLevelTimerController> timer = game.NewTimer();
    std::string told;
    engine::Subscriptions listeners;
};

TEST_F(Countdown, RaisesEventsForItsDisplay) {
    timer->Start(3);
    // A countdown that already runs ignores another start, so 3 seconds stay and "started" is told
    // once.
    timer->Start(9);
    // Two variables give two different addresses and so two holders. Each pause raises an event,
    // but only the release of the last holder raises "resumed".
    const int window = 0, pause = 0;
    timer->Pause(&window);
    timer->Pause(&pause);
    timer->Resume(&window);
    game.Run(2);
    EXPECT_EQ(Left(), 3);
    timer->Resume(&pause);
    EXPECT_EQ(std::exchange(told, ""), "started paused paused resumed ");
    game.Run(3);
    EXPECT_EQ(std::exchange(told, ""), "expired ");
    EXPECT_FALSE(timer->Interrupted());
    timer->Start(3);
    timer->Stop();
    EXPECT_EQ(told, "started stopped ");
}

TEST_F(Countdown, WaitsForTheTutorial) {
    game.tutorial.Start();
    timer->Start(30);
    game.Run(5);
    EXPECT_EQ(told, "");
    // No time is left to show before the real start, but the total time is known already. Code
    // that saves or rates a waiting level has to tell this from an expired countdown.
    EXPECT_EQ(Left(), 0);
    EXPECT_EQ(timer->TotalTime().TotalSeconds(), 30);
    game.tutorial.Complete();
    game.Run(5);
    EXPECT_EQ(Left(), 25);

    const int window = 0;
    game.tutorial.Start();
    // The pause begins during the tutorial and has to hold on after it, so the end of the tutorial
    // may release only its own hold.
    timer->Pause(&window);
    game.tutorial.Complete();
    game.Run(5);
    EXPECT_EQ(Left(), 25);
    timer->Stop();

    game.tutorial.Start();
    timer->Start(30);
    timer->Stop();
    told.clear();
    game.tutorial.Complete();
    EXPECT_EQ(told, "") << "a wait that was stopped starts nothing";

    // Destroying the timer must also end its listening to the tutorial.
    timer = nullptr;
    EXPECT_FALSE(game.tutorial.ScenarioStarted.HasListeners() || game.tutorial.ScenarioCompleted.HasListeners());
}

TEST_F(Countdown, StandsStillWhileThePlayerIsAway) {
    timer->Start(30);
    game.world.SetFocus(false);
    // Moves the clock on by an hour without the focus. Only the 5 seconds after the return may
    // count, so 25 of 30 are left.
    game.now = game.now + engine::TimeSpan::Hours(1);
    game.world.SetFocus(true);
    game.Run(5);
    EXPECT_EQ(Left(), 25);
}

// --- results ---

TEST(Results, CountTimeAndSolvedCells) {
    Game game;
    auto& board = board::BuildBoard(game.world, Grid9);
    board.GenerateCells();
    const int open = 81 - 40;
    board.ForceComplete();
    // The count goes down only at cells that are not given, because && stops before it otherwise.
    // Exactly two open cells are set again as hinted.
    for (int hints = 2; auto* const cell : board.Cells())
        if (!cell->IsPrefilled() && hints-- > 0) cell->SetNumber(cell->TargetNumber(), board::Hinted::Yes);
    const auto timer = game.NewTimer();
    timer->Start(600);

    const CampaignGameResultsController campaign;
    const DailySudokuGameResultsController daily(game.daily_sudoku);
    struct Case {
        int spent, campaign_stars, daily_stars;
    };
    int passed = 0;
    // Both sides of the limits are listed. Daily games give three stars up to 300 seconds and two
    // up to 450, while campaign games keep three up to 419 and drop to two at 420.
    for (const auto& [spent, campaign_stars, daily_stars] :
         {Case{300, 3, 3}, {301, 3, 2}, {419, 3, 2}, {420, 2, 2}, {450, 2, 2}, {451, 2, 1}, {540, 1, 1}}) {
        // Run adds to the time already passed, so only the difference to the previous case is
        // played. The cases must stay in ascending order.
        game.Run(spent - passed);
        passed = spent;
        const auto result = campaign.CalculateResults(board, *timer, 0);
        EXPECT_EQ(result.stars_count, campaign_stars) << spent;
        EXPECT_EQ(result.time_spent, spent);
        // Hinted cells earn no points: 39 of the 41 open cells make 390.
        EXPECT_EQ(result.score, (open - 2) * 10);
        // Half of the time is left, which gives 41 * 5 = 205, half of the 410 for an unused
        // countdown. Hinted cells count here.
        if (spent == 300) EXPECT_EQ(result.time_bonus, open * 5);
        EXPECT_EQ(daily.CalculateResults(board, *timer, 0).stars_count, daily_stars) << spent;
    }
    // The last argument is the number of time purchases, and a single one removes the bonus.
    EXPECT_EQ(campaign.CalculateResults(board, *timer, 1).time_bonus, 0);
    EXPECT_EQ(daily.CalculateResults(board, *timer, 0).TotalScore(), 0);
}

} // namespace
} // namespace sudoku::level
