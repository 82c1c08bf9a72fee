// All that a player meets, in one game and by tapping alone. Only the gems are a gift.
#include <gtest/gtest.h>

#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/sound/api/sound_manager.h"
#include "tests/game/played_level.h"

namespace screens {
namespace {

// All stages share one game, and each starts from the board, the settings and the gems that the
// one before has left. Changing their order breaks the taps as well as the checks that look back
// at an earlier stage.
struct Walk : testing::Test {
    // --- the stages, in their order ---
    void WinTheFirstThreeLevels() {
        game.TapOn("StartGame/Play");
        // The first three levels follow one another directly, without Begin; only after the third
        // win is the main menu there.
        for (const std::string title : {"Level 1", "Level 2", "Level 3"}) {
            WaitForBoard(game);
            EXPECT_EQ(game.TextOf("Game/Title"), title);
            WinAndGoOn();
        }
        EXPECT_TRUE(game.Sees("MainMenu"));
    }

    void TakeNotesUndoAndSwitchColours() {
        const int cell = UnsolvedCells(game).front();
        game.TapOn("Game/Notes");
        // In notes mode even the right number is only pencilled in, so the cell still counts as
        // unsolved and its text stays empty after Undo.
        EnterNumber(game, cell, SolutionOf(game, cell));
        EXPECT_TRUE(game.Sees(NameOf(cell) + "/Notes"));
        // Notes mode has to be left here, or `MakeAMove` in the later stages would write notes
        // instead of filling cells.
        game.TapOn("Game/Notes");
        game.TapOn("Game/Undo");
        EXPECT_EQ(game.TextOf(NameOf(cell)), "");

        game.TapOn("Game/Colours");
        // The colours stay off from here on; the stage of the next day checks that this outlives
        // closing the game.
        EXPECT_FALSE(game.Sees("Cell 0/Colored"));
    }

    void SwitchTheMusicOffAndRestart() {
        // Counted before the move, so the equal count after Restart shows that the move was taken
        // back.
        const int open = Open();
        MakeAMove();
        game.TapOn("Game/Settings");
        game.TapOn("SettingsGame/Music");
        game.TapOn("SettingsGame/Restart");
        WaitForBoard(game);
        EXPECT_EQ(Open(), open);
    }

    void BuyTimeThenLose() {
        game.Get<game_foundation::user_data::IUserProfileDataProvider>().Gems().SetValue(100, {});
        const int cell = MakeAMove();
        LetTheTimeRunOut();
        game.TapOn("TimerExpired/TimeForGems");
        WaitForBoard(game);
        EXPECT_LT(std::stoi(game.TextOf("Game/Gems")), 100);
        // The move made before the time ran out must still be on the board after the purchase.
        EXPECT_NE(game.TextOf(NameOf(cell)), "");

        LetTheTimeRunOut();
        // Back in the window for more time means giving up, which leads on to the lost level and
        // its Restart.
        game.PressBack();
        game.TapOn("LoseLevel/Restart");
        WaitForBoard(game);
        EXPECT_EQ(LevelOnScreen(game).LevelProgress(), 0);
    }

    void CloseAndGoOnTheNextDay() {
        const int cell = MakeAMove();
        // Remembered as shown on the screen, to be compared once the game has been started again.
        const std::string number = game.TextOf(NameOf(cell)), gems = game.TextOf("Game/Gems");
        game.Close();
        // The clock moves by 24 * 3600 seconds, one day, while the game is closed, so the game
        // meets the new date only at its start.
        game.SetTime(engine::Clock::UtcNow() + engine::TimeSpan::Seconds(24 * 3600));
        game.Start();
        game.TapOn("StartGame/Continue");
        WaitForBoard(game);
        EXPECT_EQ(game.TextOf("Game/Title"), "Level 4");
        EXPECT_EQ(game.TextOf(NameOf(cell)), number);
        EXPECT_EQ(game.TextOf("Game/Gems"), gems);
        EXPECT_FALSE(game.Sees("Cell 0/Colored"));
        EXPECT_FALSE(game.Get<sound::ISoundManager>().IsMusicEnabled());
    }

    void GiveUpAndComeBack() {
        game.TapOn("Game/Settings");
        game.TapOn("SettingsGame/Home");
        game.TapOn("MainMenu/Play");
        Begin();
        // Going home gives the level up: unlike closing the game, it does not keep the moves.
        EXPECT_EQ(LevelOnScreen(game).LevelProgress(), 0);
    }

    // Each comes with its level.
    void UseEveryBooster() {
        for (const std::string booster : {"Hint", "CellCheck", "QuickPick", "MagicEye", "MagicLamp"}) {
            const std::string button = "Game/Boosters/" + booster;
            // Wins levels until the booster is unlocked. The limit of 10 keeps a booster that
            // never unlocks from looping forever; the steps below then fail instead.
            for (int levels = 0; levels < 10 && game.Sees(button + "/Locked"); ++levels) {
                WinAndGoOn();
                Begin();
            }
            MakeAMove();
            // Both are read right before the tap, after the move, so the differences below are due
            // to the booster alone.
            const int count = std::stoi(game.TextOf(button + "/Count")), open = Open();
            game.TapOn(button);
            WaitForBoard(game);
            EXPECT_EQ(game.TextOf(button + "/Count"), engine::ToText(count - 1)) << booster;
            // Compares two truths, so it checks both directions: Hint and MagicLamp must fill at
            // least one cell, while for CellCheck, say, fewer open cells would be a failure.
            EXPECT_EQ(Open() < open, booster == "Hint" || booster == "MagicLamp") << booster;
        }
        WinAndGoOn();
    }

    // --- steps ---
    void Begin() {
        game.TapOn("StartLevel/Play");
        // Appears only on a level where a booster is due, so it can't be expected each time.
        if (game.TopWindow() == "BoosterUnlock") game.TapOn("BoosterUnlock/Continue");
        WaitForBoard(game);
    }
    void WinAndGoOn() {
        SolveLevel(game);
        game.TapOn("WinLevel/Next");
        // Leaves a second for a panel that may cover the next screen; it has to be closed before
        // the next tap.
        game.Run(1);
        if (game.Sees("StandInPanel")) game.TapOn("StandInPanel/Close");
    }
    int MakeAMove() {
        const int cell = UnsolvedCells(game).front();
        // Enters the correct number, so the move is progress and not a mistake. The index is
        // returned so that the caller can look at the same cell later.
        EnterNumber(game, cell, SolutionOf(game, cell));
        return cell;
    }
    void LetTheTimeRunOut() {
        // Runs the game until the level stops being in progress. With the limit, a timer that
        // never ends fails the test instead of hanging it.
        EXPECT_TRUE(game.RunUntil([&] { return !LevelOnScreen(game).HasProgress(); }, 600));
        EXPECT_EQ(game.TopWindow(), "TimerExpired");
    }
    int Open() { return int(UnsolvedCells(game).size()); }
    static std::string NameOf(int cell) { return "Cell " + engine::ToText(cell); }

    PlayedGame game;
};

TEST_F(Walk, FromANewPlayerToTheLastBooster) {
    WinTheFirstThreeLevels();
    // The third win has led to the start window of level 4, which the following stages play until
    // the boosters are reached.
    Begin();
    TakeNotesUndoAndSwitchColours();
    SwitchTheMusicOffAndRestart();
    BuyTimeThenLose();
    CloseAndGoOnTheNextDay();
    GiveUpAndComeBack();
    UseEveryBooster();
}

} // namespace
} // namespace screens
