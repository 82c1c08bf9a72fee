/*
 * Tests the queue in which a level runs its commands, and the text from which commands are
 * restored. SlowCommand holds up the queue until the test completes goes_on, and whatever is
 * entered or undone meanwhile waits behind it. Records() shows two lists: the finished commands
 * that can be undone, then the waiting ones, where {0,} is an undo and {1,...} a command. The
 * command that is running appears in neither list.
 */
#include <gmock/gmock.h>

#include "tests/game/sudoku/level/bare_level.h"

namespace sudoku::commands {
namespace {

using namespace level;
using engine::LogChannel;
using testing::HasSubstr;

// A command that waits, like a booster during its animation, and then fills a cell.
class SlowCommand final : public SudokuGameLevelCommand {
public:
    // Copies of a completion share one state, so the fixture releases this command through its own
    // copy.
    SlowCommand(engine::Completion<> goes_on, int cell) : goes_on_(std::move(goes_on)), cell_(cell) {}
    SudokuGameLevelCommandType CommandType() const override { return SudokuGameLevelCommandType::HintBooster; }
    Task<bool> Execute(ISudokuGameLevelController& level) override {
        co_await goes_on_.Task();
        // The level may have been restarted during the wait. Without this check the command would
        // fill a cell of the next puzzle.
        if (IsCancelled()) co_return false;
        Cell(level, cell_).SetNumber(Cell(level, cell_).TargetNumber());
        co_return true;
    }

private:
    engine::Completion<> goes_on_;
    int cell_;
};

struct Commands : testing::Test {
    Commands() { level->StartGame(0); }
    Task<bool> RunSlowly(int cell) {
        return level->CommandsExecutor().ExecuteCommand(std::make_unique<SlowCommand>(goes_on, cell));
    }
    std::string Records() { return level->CommandsExecutor().Serialize(); }

    engine::LogCapture log;
    Game game;
    // Built from the game above, and destroyed before it because members go in reverse order.
    const std::shared_ptr<SudokuGameLevelController> level = game.NewLevel(Grid9);
    engine::Completion<> goes_on;
};

TEST_F(Commands, RunOneAfterAnother) {
    const std::vector<int> open = EmptyCells(*level);
    EXPECT_EQ(Records(), "{[],[]}");
    const Task<bool> slow = RunSlowly(open[0]);
    const Task<bool> first_undo = level->UndoPreviousAction();
    Enter(*level, open[1], Cell(*level, open[1]).TargetNumber());
    const Task<bool> second_undo = level->UndoPreviousAction(), third_undo = level->UndoPreviousAction();
    // The waiting entry has no data yet, because a command reads its cell only when it runs.
    EXPECT_EQ(Records(), "{[],[{0,},{1,{SetCellNumber,,}},{0,},{0,}]}");
    EXPECT_EQ(EmptyCells(*level), open);

    // Now the queue runs to its end: the first cell is filled and undone, then the second is
    // filled and undone. The third undo finds nothing left and gives false.
    goes_on.TrySet();
    EXPECT_TRUE(slow.Result());
    EXPECT_TRUE(first_undo.Result());
    EXPECT_TRUE(second_undo.Result());
    EXPECT_FALSE(third_undo.Result());
    EXPECT_EQ(EmptyCells(*level), open);
    EXPECT_EQ(Records(), "{[],[]}");
}

TEST_F(Commands, AWaitingCommandReadsTheCellOnlyWhenItRuns) {
    const auto small = game.NewLevel(Grid4);
    game.SetPuzzle(*small, "1000000000000000:1234341221434321");
    small->StartGame(0);
    // the solution is 1
    const Task<bool> slow = small->CommandsExecutor().ExecuteCommand(std::make_unique<SlowCommand>(goes_on, 15));
    // The solution of cell 10 is 4, and the wrong 2 replaces it. The second entry must see the 4
    // that the first one put there. Had it read the cell while waiting, the 4 would still count as
    // used, and 3 instead of 4 would be left.
    Enter(*small, 10, 4);
    Enter(*small, 10, 2);
    goes_on.TrySet();
    EXPECT_EQ(Cell(*small, 10).Number(), 2);
    EXPECT_EQ(small->GetNumbersLeftCount(4), 4);
    EXPECT_EQ(small->GetNumbersLeftCount(2), 3);
}

TEST_F(Commands, ANumberCanBeEnteredAsAHint) {
    const int cell = EmptyCells(*level)[0], number = Cell(*level, cell).TargetNumber();
    auto& executor = level->CommandsExecutor();
    EXPECT_TRUE(executor.ExecuteCommand(std::make_unique<SetCellNumberCommand>(cell, number, false, board::Hinted::Yes))
                    .Result());
    EXPECT_TRUE(Cell(*level, cell).IsHinted());
    // Undo has to remove the hint mark too, or the same number entered by hand would still count
    // as a hint.
    EXPECT_TRUE(level->UndoPreviousAction().Result());
    Enter(*level, cell, number);
    EXPECT_FALSE(Cell(*level, cell).IsHinted());
}

TEST_F(Commands, ACommandThatIsStillRunningDoesNotChangeTheNextPuzzle) {
    const Task<bool> slow = RunSlowly(0), waiting = level->UndoPreviousAction();
    level->RestartGame();
    // The restart ends a waiting command at once with false, even though the slow one before it is
    // still held up.
    EXPECT_FALSE(waiting.Result());
    // The entry below is undone again, so the board must match this text at the end unless the old
    // command has changed it.
    const std::string board = level->SudokuGameLevelView().Serialize();
    const int cell = EmptyCells(*level)[0];
    Enter(*level, cell, Cell(*level, cell).TargetNumber());
    EXPECT_TRUE(level->CommandsExecutor().HasCommands()) << "the new game does not wait for the old one";
    EXPECT_TRUE(level->UndoPreviousAction().Result());

    goes_on.TrySet();
    EXPECT_FALSE(slow.Result());
    EXPECT_EQ(level->SudokuGameLevelView().Serialize(), board);
    EXPECT_EQ(Records(), "{[],[]}");
}

TEST_F(Commands, ACommandThatThrowsDoesNotBlockTheNextOne) {
    struct BrokenCommand final : SudokuGameLevelCommand {
        SudokuGameLevelCommandType CommandType() const override { return SudokuGameLevelCommandType::HintBooster; }
        // This is no coroutine, so the error leaves the call itself and not a task that it
        // returns.
        Task<bool> Execute(ISudokuGameLevelController&) override { throw engine::StateError("broken"); }
    };
    auto& executor = level->CommandsExecutor();
    EXPECT_THROW(executor.ExecuteCommand(std::make_unique<BrokenCommand>()).Result(), engine::StateError);
    EXPECT_TRUE(executor.ExecuteCommand(std::make_unique<HintBoosterCommand>()).Result());
}

TEST_F(Commands, AreRestoredFromTheirRecords) {
    const int cell = EmptyCells(*level)[0];
    Enter(*level, cell, Cell(*level, cell).TargetNumber());
    // Cuts the single record out of "{[...],[]}": two characters in front and five behind, seven
    // in all.
    const std::string step = Records().substr(2, Records().size() - 7);
    EXPECT_THAT(step, testing::StartsWith("{SetCellNumber,{600000," + engine::ToText(cell) + ",[{["));

    auto& executor = level->CommandsExecutor();
    executor.LoadCommandsData("{[{Unknown,,},{77,,},{Nonsense,,}," + step +
                              "],[{0,},{1,},{1,{Nonsense,,}},{1,{SetCellNumber,,}},{1,{MagicLampBooster,,{99,0.2}}}]}");
    for (const char* problem : {"Can not parse command type from string: Nonsense", "wrapper. String data is invalid.",
                                "wrapper. Command creation failed."})
        EXPECT_GE(log.Count(LogChannel::Error, problem), 1) << problem;
    EXPECT_EQ(log.Count(LogChannel::Error, "Can not create command. Command type is unknown."), 2);
    // Of all the records loaded above only the valid step is left, and it can still be undone.
    EXPECT_EQ(Records(), "{[" + step + "],[]}");
    EXPECT_TRUE(level->UndoPreviousAction().Result());
    EXPECT_FALSE(Cell(*level, cell).IsFilled());

    const int before = int(EmptyCells(*level).size());
    // Commands in the second list run as soon as they are loaded. Together these two fill two
    // cells and then stand in the list of commands that can be undone.
    executor.LoadCommandsData("{[],[{1,{MagicLampBooster,,{3,0.2}}},{1,{HintBooster,,}}]}");
    EXPECT_EQ(int(EmptyCells(*level).size()), before - 2);
    EXPECT_THAT(Records(), HasSubstr(",{3,0.2}},{HintBooster,"));

    // If one step can't be undone, all others are deleted as well.
    executor.LoadCommandsData("{[" + step + ",{SetCellNumber,{1,2},}],[]}");
    // Undo begins with the last record, which has no usable data. The intact step before it is
    // dropped as well.
    EXPECT_FALSE(level->UndoPreviousAction().Result());
    EXPECT_EQ(log.Count(LogChannel::Error, "Can't revert command. Clear queue"), 1);
    EXPECT_FALSE(executor.HasCommands());
}

} // namespace
} // namespace sudoku::commands
