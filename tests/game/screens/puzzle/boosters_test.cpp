/*
 * Taps the booster buttons of a level and compares three things: the cells still open, the amount
 * in the storage and what the buttons show. Most tests share a fixture that opens a level at once;
 * Give then sets the stock of a booster, and Use taps its button and waits for the board. Tests in
 * which a tap leads to another window tap the button directly. Two tests open a board larger than
 * the screen, to see whether it moves when a booster or an undo changes a cell.
 */
#include "game/economy/api/boosters.h"

#include <gtest/gtest.h>

#include "engine/ui/canvas.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/sudoku/board/board.h"
#include "tests/game/customer.h"
#include "tests/game/played_level.h"

namespace screens::puzzle {
namespace {

using economy::boosters::BoosterType;

struct BoosterButtons : testing::Test {
    BoosterButtons() { OpenLevel(game, 13); }

    // Afterwards the player owns exactly `count`, whatever he had before, because the storage is
    // reset before the new amount is added. A count of 0 gives a booster that is unlocked but used
    // up, which is not the same as a locked one.
    void Give(BoosterType type, int count) {
        game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(type);
        storage.Reset(type, {});
        storage.Add(type, count, {});
    }
    // Waits until the board is ready again, so it suits taps that stay in the level. Where a tap
    // wins the level or opens a window, the tests call TapOn themselves.
    void Use(const std::string& name) {
        game.TapOn("Game/Boosters/" + name);
        WaitForBoard(game);
    }
    int Open() { return int(UnsolvedCells(game).size()); }
    void EnterRightNumber() {
        const int cell = UnsolvedCells(game).front();
        EnterNumber(game, cell, SolutionOf(game, cell));
    }

    PlayedGame game;
    // Must stay below `game`, since members are initialised in the order of their declaration and
    // this reference is taken from the running game.
    economy::boosters::IBoosterStorageFacade& storage = game.Get<economy::boosters::IBoosterStorageFacade>();
};

TEST_F(BoosterButtons, EveryBoosterWorksAndShowsItsPriceWhenItIsUsedUp) {
    for (const BoosterType type : economy::boosters::BoosterUtils::AllBoosterTypes) Give(type, 2);
    const int open = Open();
    Use("Hint");
    EXPECT_EQ(Open(), open - 1);
    EXPECT_EQ(game.TextOf("Hint/Count"), "1");
    EXPECT_FALSE(game.Sees("Hint/Price"));
    Use("Hint");
    EXPECT_EQ(game.TextOf("Hint/Price"), "40");
    EXPECT_FALSE(game.Sees("Hint/Count"));

    Use("MagicLamp");
    // The two hints have already solved two cells, so the lamp must solve at least five more to
    // bring the number below open - 6.
    EXPECT_LT(Open(), open - 6);
    Use("QuickPick");
    EXPECT_TRUE(game.Sees("QuickPick/Tint"));
    EXPECT_EQ(game.TextOf("Boosters/QuickPick/Count"), "1");

    // Gives the cell check a number of the player's to look at; without one it answers for free.
    EnterRightNumber();
    Use("MagicEye");
    Use("CellCheck");
    EXPECT_TRUE(game.Sees("MagicEye/Open"));
    EXPECT_TRUE(game.Sees("CellCheck/AllRight"));
    game.TapOn("Game/Notes");
    game.SavePicture("puzzle_boosters");
    game.Run(6);
    EXPECT_FALSE(game.Sees("CellCheck/AllRight"));

    // The eye is paid for once a level.
    Use("MagicEye");
    EXPECT_FALSE(game.Sees("MagicEye/Open"));
    // Two were given and the eye was tapped twice, but the second tap merely closed it, so one is
    // left.
    EXPECT_EQ(game.TextOf("MagicEye/Count"), "1");
}

TEST_F(BoosterButtons, ARestartEndsTheEffectsOfBoostersAndTheyWorkAgain) {
    Give(BoosterType::MagicEye, 3);
    Use("MagicEye");
    // The back button then leaves the offer of more time and leads to the lose window with its
    // restart.
    RunOutOfTime(game);
    game.PressBack();
    game.TapOn("LoseLevel/Restart");
    WaitForBoard(game);
    EXPECT_FALSE(game.Sees("MagicEye/Open"));
    Use("MagicEye");
    EXPECT_TRUE(game.Sees("MagicEye/Open"));
    // One of three was spent before the restart and one after it. The restart ended the first
    // effect, so opening the eye again is paid for again.
    EXPECT_EQ(game.TextOf("MagicEye/Count"), "1");
}

TEST_F(BoosterButtons, AQuickPickCostsNothingWhenItHasNoCellToMark) {
    Give(BoosterType::QuickPick, 2);
    SolveLevel(game, 1);
    const int last = UnsolvedCells(game).front();
    game.TapOn("Game/Notes");
    // Notes are switched on, so this writes the solution as a note into the only open cell. The
    // quick pick then finds nothing left to mark. The undo below takes the note away, and the same
    // tap costs one.
    EnterNumber(game, last, SolutionOf(game, last));
    Use("QuickPick");
    EXPECT_EQ(storage.GetAmount(BoosterType::QuickPick), 2);

    game.TapOn("Game/Undo");
    Use("QuickPick");
    EXPECT_TRUE(game.Sees("QuickPick/Tint"));
    EXPECT_EQ(storage.GetAmount(BoosterType::QuickPick), 1);
}

TEST_F(BoosterButtons, ACellCheckAnswersForFreeBeforeThePlayerHasEnteredANumber) {
    Give(BoosterType::Hint, 1);
    Give(BoosterType::CellCheck, 2);
    // Uses the check, expects a good answer, and returns how many are left, so each call below
    // shows whether it was paid for.
    const auto check = [&] {
        Use("CellCheck");
        EXPECT_TRUE(game.Sees("CellCheck/AllRight"));
        return storage.GetAmount(BoosterType::CellCheck);
    };
    EXPECT_EQ(check(), 2);
    Use("Hint");
    // The hint has filled a cell, but that is no number of the player's, so the check stays free.
    EXPECT_EQ(check(), 2);
    EnterRightNumber();
    EXPECT_EQ(check(), 1);
}

TEST(BoostersOnADraggedBoard, AnUndoneHintLeavesTheBoardInItsPlaceWhileNoCellIsSelected) {
    PlayedGame game;
    game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(BoosterType::Hint);
    game.Get<economy::boosters::IBoosterStorageFacade>().Add(BoosterType::Hint, 2, {});
    OpenLevel(game, 93);
    LevelOnScreen(game).ChangeEnterNumberFirstState(true);
    const int last = UnsolvedCells(game).back();
    TapCell(game, last);
    game.TapOn("Game/Boosters/Hint");
    WaitForBoard(game);
    game.TapOn("Game/Boosters/Hint");
    WaitForBoard(game);
    // Puts the last cell on the screen first. The place is measured half a second later, when the
    // board has come to rest, so any difference after the undo is the undo's doing.
    LevelOnScreen(game).SudokuGameLevelView().BringIntoView(*LevelOnScreen(game).SudokuGameLevelView().Cells()[last]);
    game.Run(0.5f);
    const engine::Vector2 place = PlaceOfCell(game, last);
    game.TapOn("Game/Undo");
    game.Run(0.5f);
    EXPECT_EQ(PlaceOfCell(game, last), place);
}

TEST(BoostersOnADraggedBoard, TheCellOfAHintOrAPickComesIntoView) {
    for (const auto& [type, name] : {std::pair{BoosterType::Hint, "Hint"}, {BoosterType::QuickPick, "QuickPick"}}) {
        PlayedGame game;
        game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(type);
        game.Get<economy::boosters::IBoosterStorageFacade>().Add(type, 1, {});
        OpenLevel(game, 93);
        // Only cells of the two last rows, far below the screen, are left.
        const auto& board = LevelOnScreen(game).SudokuGameLevelView();
        for (const int cell : UnsolvedCells(game))
            if (cell < int(board.Cells().size()) - 18) board.Cells()[cell]->SetNumber(SolutionOf(game, cell));
        const engine::Rectangle room = board.GridView().FreeArea();
        const auto is_seen = [&](int cell) { return room.Contains(board.Cells()[cell]->GetObject().Position().XY()); };
        // Without this the test would prove nothing, for a cell that is in view already needs no
        // movement of the board.
        ASSERT_TRUE(std::ranges::none_of(UnsolvedCells(game), is_seen));

        game.TapOn(std::string("Game/Boosters/") + name);
        game.Run(1);
        // A hint marks its cell as hinted, while a quick pick switches on a child object of the
        // cell. The search accepts either, so both boosters share the checks below.
        const auto chosen = std::ranges::find_if(board.Cells(), [](const auto* cell) {
            return cell->IsHinted() || cell->GetObject().FindChild("QuickPick")->IsActive();
        });
        ASSERT_NE(chosen, board.Cells().end()) << name;
        EXPECT_TRUE(is_seen((*chosen)->Index())) << name;
        // The middle of the last cell lies half a cell above the lower end of the free area, so
        // its lower side just touches that end.
        EXPECT_NEAR(board.GridView().LastCell().Position().y, room.y + sudoku::board::cell_size / 2, 0.01)
            << name << ": no farther than a finger drags it";
    }
}

TEST_F(BoosterButtons, AHintMayWinTheLevel) {
    Give(BoosterType::Hint, 1);
    SolveLevel(game, 1);
    // One cell was left open, so this hint solves the level; the next tap needs the win window to
    // come by itself.
    game.TapOn("Game/Boosters/Hint");
    game.TapOn("WinLevel/Next");
}

TEST_F(BoosterButtons, ALockedBoosterTellsAtWhichLevelItUnlocks) {
    EXPECT_TRUE(game.Sees("Hint/Locked"));
    Use("Hint");
    EXPECT_EQ(game.TextOf("Hint/Bubble"), "Opens at level 4");
    // Tapping another locked booster takes the first bubble away, and tapping the same one a
    // second time closes its own.
    Use("MagicLamp");
    EXPECT_FALSE(game.Sees("Hint/Bubble"));
    EXPECT_EQ(game.TextOf("MagicLamp/Bubble"), "Opens at level 26");
    game.SavePicture("puzzle_locked");
    Use("MagicLamp");
    EXPECT_FALSE(game.Sees("MagicLamp/Bubble"));

    // The bubble also goes by itself within three seconds. The second round shows that the next
    // tap opens it again and is not taken for the tap that closes it.
    for (int time = 0; time < 2; ++time) {
        Use("MagicLamp");
        EXPECT_TRUE(game.Sees("MagicLamp/Bubble"));
        game.Run(3);
        EXPECT_FALSE(game.Sees("MagicLamp/Bubble"));
    }
    Give(BoosterType::Hint, 1);
    EXPECT_FALSE(game.Sees("Hint/Locked"));
}

TEST_F(BoosterButtons, APlayerWhoIsStuckIsOfferedABooster) {
    for (const BoosterType type : economy::boosters::BoosterUtils::AllBoosterTypes) Give(type, 2);
    RunOutOfTime(game);
    game.PressBack();
    game.TapOn("LoseLevel/Restart");
    EXPECT_TRUE(game.RunUntil([&] { return game.Sees("Stuck/Bubble"); }, 12));
    game.Run(5);
    EXPECT_FALSE(game.Sees("Stuck/Bubble"));
}

TEST_F(BoosterButtons, TheCountersOfMoneyTakeATapAnywhere) {
    for (const std::string counter : {"Coins", "Gems"})
        for (const char* const half : {"Icon", "Amount"}) {
            // Icon and amount are tapped separately, at their own places, because either half has
            // to lead to the shop.
            game.Tap(game.PlaceOf(*game.Find("Game/Money/" + counter)->FindChild(half)));
            ExpectWindow(game, "Shop");
            game.PressBack();
            game.Settle();
            WaitForBoard(game);
        }
}

TEST_F(BoosterButtons, ABoosterThatIsUsedUpIsOfferedForSaleAndRunsWhenItIsBought) {
    Give(BoosterType::Hint, 0);
    const int open = Open();
    game.TapOn("Game/Boosters/Hint");
    ASSERT_EQ(game.TopScenario(), "BuyBooster");
    EXPECT_EQ(game.TextOf("BuyBooster/Title"), "Need a hint?");
    // While the offer is open, the game's own buttons below it must not react to taps.
    EXPECT_FALSE(game.Find("Game")->FindInParents<engine::ui::GraphicRaycaster>()->IsEnabled());

    // Exactly the price. The booster bought is used at once, so a cell is solved and the stock is
    // still 0.
    SetMoney(game, 40, 0);
    game.TapOn("BuyBooster/BuyForCoins");
    game.Settle();
    WaitForBoard(game);
    EXPECT_EQ(Open(), open - 1);
    EXPECT_EQ(storage.GetAmount(BoosterType::Hint), 0);
}

TEST_F(BoosterButtons, APlayerWhoWantsNoQuestionPaysAtOnceOrComesToTheShop) {
    auto& coins = game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins();
    Give(BoosterType::Hint, 0);
    storage.ChangeDoNotAskBeforeBuyBooster(BoosterType::Hint);
    coins.SetValue(70, {});
    const int open = Open();
    Use("Hint");
    // 70 coins less the price of 40. The 30 that remain are too few for a second hint, so the next
    // tap leads to the shop, fills no cell and takes no coins.
    EXPECT_EQ(game.TextOf("Game/Coins"), "30");

    game.TapOn("Game/Boosters/Hint");
    ASSERT_EQ(game.TopScenario(), "Shop");
    EXPECT_TRUE(game.Sees("Shop/coins_small"));
    game.PressBack();
    WaitForBoard(game);
    EXPECT_EQ(Open(), open - 1);
    EXPECT_EQ(coins.Value(), 30);
}

} // namespace
} // namespace screens::puzzle
