/*
 * Checks the helpers a player can use in a level: how long their effects last, what they do to the
 * selected cell, and how they go together with undo and entering numbers. The tests play on a
 * small fixed puzzle, run a booster, continue as a player would and look at the cells. Further
 * tests cover the suggestions shown to an idle player, the removal of subscriptions, and the
 * player's saved options.
 */
#include <gmock/gmock.h>

#include "tests/game/sudoku/level/bare_level.h"

namespace sudoku::boosters {
namespace {

using namespace level;

// The puzzle has one given cell, cell 0, and the solution 1234, 3412, 2143, 4321. A 1 therefore
// belongs in cells 0, 6, 9 and 15, which many tests rely on. The puzzle must be set before the
// game starts.
struct BoostersOfALevel : testing::Test {
    BoostersOfALevel() {
        game.SetPuzzle(*level, "1000000000000000:1234341221434321");
        level->StartGame(0);
    }
    // Starts the booster without waiting for its end. Effects that last are followed by letting
    // the game's time run.
    void Run(BoosterType type) { boosters->RunBooster(type).Detach(); }
    bool IsActive(BoosterType type) { return boosters->TryGetBoosterController(type)->IsActive().Value(); }

    Game game;
    const std::shared_ptr<SudokuGameLevelController> level = game.NewLevel(Grid4);
    const std::shared_ptr<ISudokuGameBoostersController> boosters =
        game.module.CreateSudokuGameBoostersController(level);
};

TEST_F(BoostersOfALevel, TheirEffectsEndWithThePlayersNextMove) {
    using enum BoosterType;
    for (const BoosterType type : {QuickPick, CellCheck}) {
        EXPECT_TRUE(boosters->NeedToPurchaseBooster(type));
        Run(type);
        EXPECT_TRUE(IsActive(type));
        // While the effect lasts, the booster need not be bought again. Once it has ended, the
        // next use has to be paid for.
        EXPECT_FALSE(boosters->NeedToPurchaseBooster(type));
        // Cell 0 is given and cannot be changed, so here the tap alone ends the effect.
        Cell(*level, 0).ExternalClick();
        EXPECT_FALSE(IsActive(type)) << "any tap ends it";
        Run(type);
        Enter(*level, 15, 1);
        level->UndoPreviousAction().Detach();
        EXPECT_FALSE(IsActive(type)) << "a change ends it";
        EXPECT_TRUE(boosters->NeedToPurchaseBooster(type));
    }
    EXPECT_TRUE(boosters->NeedToPurchaseBooster(Hint));
    EXPECT_FALSE(boosters->NeedToPurchaseBooster(None));

    // The second run switches the highlighting off again. The purchase still holds for the rest of
    // the level.
    Run(MagicEye);
    Run(MagicEye);
    EXPECT_FALSE(IsActive(MagicEye));
    EXPECT_FALSE(boosters->NeedToPurchaseBooster(MagicEye)) << "it is paid once a level";
}

TEST_F(BoostersOfALevel, CellCheckShowsItsResultForFiveSeconds) {
    auto& check =
        dynamic_cast<ICellCheckBoosterController&>(*boosters->TryGetBoosterController(BoosterType::CellCheck));
    Run(BoosterType::CellCheck);
    EXPECT_TRUE(check.NoWrongCellsNotificationShowToken().Value());
    game.Run(4.9);
    // A second run after 4.9 seconds does not add time. The effect still ends 5 seconds after the
    // first run, so it is gone at 5.1.
    Run(BoosterType::CellCheck);
    EXPECT_TRUE(IsActive(BoosterType::CellCheck));
    game.Run(0.2);
    EXPECT_FALSE(IsActive(BoosterType::CellCheck));
    EXPECT_FALSE(check.NoWrongCellsNotificationShowToken().Value());

    Enter(*level, 1, 3); // the solution is 2
    Run(BoosterType::CellCheck);
    // The message that nothing is wrong must not appear now, since cell 1 holds a 3 where the
    // solution has a 2.
    EXPECT_FALSE(check.NoWrongCellsNotificationShowToken().Value());
    Run(BoosterType::QuickPick);
    EXPECT_FALSE(IsActive(BoosterType::CellCheck)) << "another booster takes its place";
}

TEST_F(BoostersOfALevel, MagicEyeHighlightsAllCellsWithTheSelectedNumber) {
    // Draws the board as a string with one sign per cell: an exclamation mark for highlighted, a
    // dash for muted and a dot for neither.
    const auto lit = [&] {
        std::string cells;
        for (const auto* const cell : level->SudokuGameLevelView().Cells())
            cells += cell->IsHighlighted() ? '!' : cell->IsMuted() ? '-' : '.';
        return cells;
    };
    Enter(*level, 6, 1);
    Enter(*level, 1, 2);
    Run(BoosterType::MagicEye);
    EXPECT_EQ(lit(), "................");
    // Cell 0 holds a 1, as does cell 6, so both light up and the others are muted.
    Cell(*level, 0).ExternalClick();
    EXPECT_EQ(lit(), "!-----!---------");
    // The selected number is now 2. It stands in cells 1 and 7, and the highlight moves there from
    // the ones.
    Enter(*level, 7, 2);
    EXPECT_EQ(lit(), "-!-----!--------");
    level->UndoPreviousAction().Detach();
    EXPECT_EQ(lit(), "-!--------------");

    // An undo selects the cell that is empty again. It has no number to highlight, so the last one stays.
    level->UndoPreviousAction().Detach();
    level->UndoPreviousAction().Detach();
    // All entered numbers are gone, so no cell holds the 2 that is still selected. Every cell is
    // muted, and none is lit.
    EXPECT_EQ(lit(), "----------------");

    // Undoing a move must not restore the highlights from the time of that move.
    Enter(*level, 9, 1);
    // Magic eye was still on, so this run turns it off. The undo that follows must not turn it on
    // again.
    Run(BoosterType::MagicEye);
    EXPECT_EQ(lit(), "................");
    level->UndoPreviousAction().Detach();
    EXPECT_EQ(lit(), "................");
}

TEST_F(BoostersOfALevel, TheNumberAfterAHintOrALampLandsWhereThePlayerWas) {
    for (const BoosterType type : {BoosterType::Hint, BoosterType::MagicLamp})
        for (int seed = 0; seed < 20; ++seed) {
            // The counter is not passed on. The rounds repeat the random choice, so that cell 6 is
            // sometimes revealed and sometimes not.
            level->RestartGame();
            Cell(*level, 6).ExternalClick();
            Run(type);
            // In a cell that is revealed itself, the number would take the place of the right one.
            EXPECT_NE(Cell(*level, 6).IsSelected(), Cell(*level, 6).IsHinted());
            while (level->CommandsExecutor().HasCommands()) level->UndoPreviousAction().Detach();
            // With all commands undone, the selection must be back where the player had it before
            // the booster ran.
            EXPECT_TRUE(Cell(*level, 6).IsSelected());
        }
}

TEST_F(BoostersOfALevel, TheNumberForACellThatWasTappedInVainMeanwhileHarmsNoOther) {
    for (const BoosterType type : {BoosterType::Hint, BoosterType::MagicLamp}) {
        level->RestartGame();
        Enter(*level, 6, 1);
        Run(type);
        // The player enters the same number again right after the booster. It must not take out
        // the 1 that cell 6 already holds.
        level->HandleNumberClicked(1);
        EXPECT_EQ(Cell(*level, 6).Number(), 1);
    }
}

TEST_F(BoostersOfALevel, GoingOnWithTheNumberOfAHintTakesNoOtherOut) {
    level->ChangeEnterNumberFirstState(true);
    level->HandleNumberClicked(1);
    // In this mode the number is chosen first and a tap places it. Cells 9 and 15 are the other
    // open places for a 1, so the loop below runs until a hint has revealed one.
    Cell(*level, 6).ExternalClick();
    while (!Cell(*level, 9).IsHinted() && !Cell(*level, 15).IsHinted()) Run(BoosterType::Hint);
    // The player picks the 1 again after the hint. That must not be taken as a wish to remove it
    // from cell 6.
    level->HandleNumberClicked(1);
    EXPECT_TRUE(Cell(*level, 6).HoldsNumber());
}

TEST_F(BoostersOfALevel, AnUndoneHintLeavesTheCellThatThePlayerHasChosenSince) {
    Enter(*level, 6, 1);
    Run(BoosterType::Hint);
    const int next = EmptyCells(*level).front();
    // The player chooses another cell between the hint and its undo. The undo must not move the
    // selection away from it, so the next number lands there.
    Cell(*level, next).ExternalClick();
    level->UndoPreviousAction().Detach();
    level->HandleNumberClicked(Cell(*level, next).TargetNumber());
    EXPECT_TRUE(Cell(*level, next).HoldsNumber());
    EXPECT_EQ(Cell(*level, 6).Number(), 1);
}

TEST_F(BoostersOfALevel, TheNumberAfterAnUndoneHintTakesNoOtherOut) {
    level->ChangeEnterNumberFirstState(true);
    level->HandleNumberClicked(1);
    Cell(*level, 6).ExternalClick();
    Run(BoosterType::Hint);
    level->UndoPreviousAction().Detach();
    // The undo may have changed the selection. Choosing the 1 once more must still leave the 1 in
    // cell 6 alone.
    level->HandleNumberClicked(1);
    EXPECT_TRUE(Cell(*level, 6).HoldsNumber());
}

TEST_F(BoostersOfALevel, AnUndoneHintSelectsNoCellWhereNoneWasSelected) {
    Enter(*level, 6, 1);
    // After two hints no cell is selected, and taking one of them back must not make up a
    // selection.
    for (int hints = 0; hints < 2; ++hints) Run(BoosterType::Hint);
    EXPECT_FALSE(level->SelectedCell().Value());
    level->UndoPreviousAction().Detach();
    EXPECT_FALSE(level->SelectedCell().Value());
}

// An undo takes back one cell of the lamp.
TEST_F(BoostersOfALevel, TheNumberAfterAnUndoneLampReplacesNoRevealedOne) {
    for (int seed = 0; seed < 20; ++seed) {
        level->RestartGame();
        Cell(*level, 6).ExternalClick();
        Run(BoosterType::MagicLamp);
        level->UndoPreviousAction().Detach();
        const auto& selected = level->SelectedCell().Value();
        // Either nothing is selected or the selected cell is empty. Otherwise the player's next
        // number would replace one that the lamp has revealed.
        EXPECT_FALSE(selected && selected->HoldsNumber());
    }
}

TEST_F(BoostersOfALevel, TheNumberAfterAQuickPickLandsInTheMarkedCell) {
    Enter(*level, 6, 1);
    Run(BoosterType::QuickPick);
    const auto& marked = level->SelectedCell().Value();
    ASSERT_TRUE(marked);
    // The booster must move the selection to an open cell. If cell 6 stayed selected, the next
    // number would go there.
    EXPECT_NE(marked->Index(), 6);
    level->HandleNumberClicked(marked->TargetNumber());
    EXPECT_FALSE(IsActive(BoosterType::QuickPick));
    EXPECT_TRUE(marked->HoldsNumber() && Cell(*level, 6).HoldsNumber());
}

TEST_F(BoostersOfALevel, HintRemovesAWrongNumberThatBlocksAllCells) {
    // These cells lie in the last two columns, in the second and fourth row. All others are filled
    // with their solution below.
    const auto is_open = [](int cell) { return cell == 6 || cell == 7 || cell == 14 || cell == 15; };
    for (const int cell : EmptyCells(*level))
        if (!is_open(cell)) Enter(*level, cell, Cell(*level, cell).TargetNumber());
    // Both numbers are wrong. Because of them no number fits into the empty cells of the same columns.
    Enter(*level, 14, 1);
    Enter(*level, 15, 2);
    // Cells 6 and 7 need 1 and 2, but the wrong 1 in cell 14 and the wrong 2 in cell 15 stand in
    // their columns. The hint has to clear cell 14 before it can put the 1 into cell 6.
    Run(BoosterType::Hint);
    EXPECT_EQ(Cell(*level, 14).Number(), 0);
    EXPECT_EQ(Cell(*level, 6).Number(), 1);
    EXPECT_TRUE(Cell(*level, 6).IsHinted());
    // Removing the wrong number and revealing the right one count as one move, so a single undo
    // reverses both.
    level->UndoPreviousAction().Detach();
    EXPECT_EQ(Cell(*level, 14).Number(), 1) << "it comes back";
    EXPECT_EQ(Cell(*level, 6).Number(), 0);
}

TEST_F(BoostersOfALevel, MagicLampRevealsACellInEveryBox) {
    Run(BoosterType::MagicLamp);
    // This includes the box with the given cell, where one of the other three is revealed.
    for (const auto& box : level->SudokuGameLevelView().ChessGroups())
        EXPECT_EQ(std::ranges::count_if(box, [](auto* cell) { return cell->IsHinted(); }), 1);
    EXPECT_FALSE(boosters->IsBoosterRunning().Value());
}

TEST_F(BoostersOfALevel, AreSuggestedToAPlayerWhoMakesNoProgress) {
    const auto notifications = game.module.CreateSudokuGameBoosterNotificationsController(level, boosters);
    auto& shown = notifications->ActiveBoosterNotification();
    notifications->Start();
    game.Run(30);
    EXPECT_EQ(shown.Value(), BoosterType::None) << "none is unlocked";

    game.boosters.unlocked = {BoosterType::Hint, BoosterType::QuickPick};
    // A new controller is made after the boosters were unlocked, and the following expectations
    // watch its suggestion.
    const auto others = game.module.CreateSudokuGameBoosterNotificationsController(level, boosters);
    auto& now_shown = others->ActiveBoosterNotification();
    others->Start();
    // Each tap comes after 9 seconds. Together they last much longer than the 10 idle seconds that
    // bring up a suggestion, but each tap starts the count anew.
    for (int taps = 0; taps < 3; ++taps) {
        game.Run(9);
        Cell(*level, taps).ExternalClick();
    }
    game.Run(9);
    Run(BoosterType::CellCheck);
    game.Run(9);
    const core::runtime::Holder pause = &game;
    level->BlockGameLevel(pause);
    // Using a booster restarted the count, and 9 seconds have passed since. The 30 seconds of the
    // pause must not be added to them.
    game.Run(30);
    level->UnblockGameLevel(pause);
    EXPECT_EQ(now_shown.Value(), BoosterType::None) << "a pause is no play";
    // Dragging counts as play too and restarts the count. Without that, the next 9 seconds would
    // make 18 and show a suggestion.
    Cell(*level, 0).TouchDrag.Raise(Cell(*level, 0), {});
    game.Run(9);
    EXPECT_EQ(now_shown.Value(), BoosterType::None) << "who drags the board plays";
    game.Run(1);
    EXPECT_EQ(now_shown.Value(), BoosterType::Hint);
    // After 10 more idle seconds the next unlocked booster takes the place of the first.
    game.Run(10);
    EXPECT_EQ(now_shown.Value(), BoosterType::QuickPick);
    others->Clear();
    EXPECT_EQ(now_shown.Value(), BoosterType::None);
}

TEST_F(BoostersOfALevel, RemoveTheirSubscriptionsWhenTheyAreCleared) {
    Run(BoosterType::QuickPick);
    Run(BoosterType::MagicEye);
    Run(BoosterType::CellCheck);
    // Proves that the running boosters do listen to the level. Without this the last expectation
    // could hold for no reason.
    EXPECT_TRUE(level->GridChanged.HasListeners());
    boosters->Clear();
    EXPECT_FALSE(level->GridChanged.HasListeners());
}

// --- the player's options ---

TEST(Module, SavesThePlayersOptions) {
    Game game;
    auto& module = game.module;
    int changes = 0;
    const auto listener = module.MementoChanged.Subscribe([&](auto&) { ++changes; });
    const auto options = [&] {
        return std::vector<bool>{module.EnterNumbersFirst().Value(), module.AutoRemoveNotes().Value(),
                                 module.ColoredCells().Value()};
    };
    EXPECT_EQ(options(), (std::vector{false, true, true}));
    module.ChangeEnterNumberFirstState(true);
    // Setting the same value again reports no change, so the three calls count as two.
    module.ChangeEnterNumberFirstState(true);
    module.ChangeColoredCellsState(false);
    EXPECT_EQ(changes, 2);
    const auto memento = module.GetMemento();
    EXPECT_EQ(memento.Keys(),
              (std::vector<std::string>{"initialized", "enter_numbers_first", "auto_remove_notes", "colored_cells"}));

    // An empty memento stands for a player without saved options and brings back the defaults.
    module.SetMemento({});
    EXPECT_EQ(options(), (std::vector{false, true, true}));
    module.SetMemento(memento);
    module.Run();
    EXPECT_EQ(options(), (std::vector{true, true, false}));
    // Restoring and running raised no event. Loading options must not look like a change that has
    // to be saved.
    EXPECT_EQ(changes, 2);
}

} // namespace
} // namespace sudoku::boosters
