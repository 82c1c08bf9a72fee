#include <gtest/gtest.h>

#include "engine/ui/control.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/events/api/daily_sudoku.h"
#include "game/game_foundation/user_data/currencies.h"
#include "tests/game/customer.h"
#include "tests/game/played_level.h"
#include "tests/game/screens/all_windows/steps.h"
#include "tests/game/screens/staged_level.h"
#include "tests/game/staged_ads.h"

namespace screens {
namespace {

struct DailyWinWindow : testing::Test {
    DailyWinWindow() { PayCoins(0.5f); }
    // 150, 100 and 50 of them, all for those who need at most this part of the time.
    void PayCoins(float threshold) {
        events::daily_sudoku::DailySudokuConfigModel config;
        for (const int coins : {150, 100, 50})
            config.rewards.rewards.push_back(
                {.time_multiplier_threshold = threshold, .reward = {"profile", "coins", coins}});
        Puzzle().Initialize(config);
    }
    events::daily_sudoku::IDailySudokuFacade& Puzzle() { return game.Get<events::daily_sudoku::IDailySudokuFacade>(); }
    void Open() {
        const auto won = StagedLevel(game, 13, StagedLevel::Mode::DailySudoku).Win();
        game.Open(window_layer::ScenarioType::WinLevel, won.WinModel());
    }
    int Coins() { return game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins().Value(); }

    PlayedGame game{WithAds};
};

TEST_F(DailyWinWindow, ShowsTheRewardOfItsStarsWhichComeAtOnce) {
    Open();
    EXPECT_EQ(game.TextOf("DailySudokuWinLevel/Reward"), "150");
    EXPECT_TRUE(game.Sees("DailySudokuWinLevel/First/Star"));
    game.Run(1);
    EXPECT_TRUE(game.Sees("DailySudokuWinLevel/Third/Star"));
    game.TapOn("DailySudokuWinLevel/Collect");
    EXPECT_FALSE(game.ResultOf<WinLevelResultModel>()->play_next_level);

    // Nobody is fast enough.
    PayCoins(-1);
    Open();
    game.Run(2);
    EXPECT_EQ(game.TextOf("DailySudokuWinLevel/Reward"), "50");
    EXPECT_FALSE(game.Sees("DailySudokuWinLevel/Second/Star"));
}

TEST(DailyWin, AnAdvertisementDoublesTheRewardOnlyWhenItIsWatchedToTheEnd) {
    PlayedGame game;
    const auto won = StagedLevel(game, 13, StagedLevel::Mode::DailySudoku).Win();
    game.Open(window_layer::ScenarioType::WinLevel, won.WinModel());
    game.Run(2);
    const int gems = GemsOf(game), reward = std::stoi(game.TextOf("DailySudokuWinLevel/Reward"));
    for (const bool is_watched : {false, true}) {
        game.TapOn("DailySudokuWinLevel/Double");
        game.TapOn(is_watched ? "StandInPanel/Close" : "StandInPanel/Leave");
        game.Run(2);
        EXPECT_EQ(GemsOf(game), gems + (is_watched ? reward : 0));
    }
}

TEST(DailyWin, AThumbThatGoesOnTappingTheNumbersForgoesNoSecondReward) {
    PlayedGame game;
    steps::PlayDailyPuzzle()(game);
    const engine::Vector2 upper_half_of_key = game.PlaceOf(*game.Find("Game/Tray/5")) + engine::Vector2{0, 40};
    SolveLevel(game);
    for (int taps = 0; taps < 20; ++taps) {
        game.Tap(upper_half_of_key);
        game.Run(0.3f);
    }
    EXPECT_TRUE(game.Sees("DailySudokuWinLevel/Double"));
}

TEST_F(DailyWinWindow, AnAdvertisementDoublesTheRewardOnce) {
    Open();
    const int coins = Coins();
    auto& advertisement = game.Get<StagedAdvertisement>();
    game.TapOn("DailySudokuWinLevel/Double");
    advertisement.Skip();
    EXPECT_EQ(Coins(), coins);

    game.TapOn("DailySudokuWinLevel/Double");
    const engine::Ref button(*game.Find("DailySudokuWinLevel/Double")->Get<engine::ui::Button>());
    advertisement.Watch();
    game.Settle();
    EXPECT_EQ(Coins(), coins + 150);
    EXPECT_EQ(game.TextOf("DailySudokuWinLevel/Reward"), "300");
    EXPECT_FALSE(game.Sees("DailySudokuWinLevel/Double"));
    EXPECT_TRUE(game.Sees("DailySudokuWinLevel/Doubled"));

    // As a script can, though it is hidden.
    button->onClick.Raise();
    EXPECT_FALSE(advertisement.IsRunning());

    auto& held_back = game.Get<economy::rewards::IRewardDeferredStorage>();
    EXPECT_FALSE(held_back.IsEmpty());
    game.PressBack();
    game.Settle();
    EXPECT_TRUE(held_back.IsEmpty());
}

TEST_F(DailyWinWindow, TheReminderIsSwitchedAtOnce) {
    Open();
    game.TapOn("DailySudokuWinLevel/Reminder");
    EXPECT_FALSE(Puzzle().IsNotificationsEnabled());
    game.TapOn("DailySudokuWinLevel/Reminder");
    EXPECT_TRUE(Puzzle().IsNotificationsEnabled());
}

} // namespace
} // namespace screens
