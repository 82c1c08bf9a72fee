/*
 * Plays through the window that offers more time when a level's clock has run out. The fixture
 * binds a staged level to the game; `Open` lets that level run out of time and hands it to the
 * window, and `Result` returns whether to go on and with how many seconds. Gems and advertisements
 * are set up by each test, since they decide what can be bought.
 */
#include <gmock/gmock.h>

#include "game/game_foundation/user_data/currencies.h"
#include "tests/game/customer.h"
#include "tests/game/played_level.h"
#include "tests/game/screens/staged_level.h"
#include "tests/game/staged_ads.h"

namespace screens {
namespace {

using window_layer::ScenarioType;

struct TimeExpiredWindow : testing::Test {
    void Open() { game.Open(ScenarioType::TimeExpired, TimerExpiredWindowScenarioModel{staged.RunOutOfTime().level}); }
    std::pair<bool, int> Result() {
        const auto* const result = game.ResultOf<TimerExpiredWindowScenarioResult>();
        if (!result) throw engine::StateError("it has left no result");
        return {result->continue_level, result->additional_time};
    }
    auto& Gems() { return game.Get<game_foundation::user_data::IUserProfileDataProvider>().Gems(); }

    PlayedGame game{WithAds};
    StagedLevel staged{game};
};

TEST_F(TimeExpiredWindow, ThePriceClimbsWithEveryAdditionAndThenStays) {
    // The gems are set to exactly the expected price, so a balance of 0 afterwards proves how much
    // was taken. The repeated 30 shows that the price has stopped climbing.
    for (const int price : {10, 15, 20, 30, 30}) {
        Gems().SetValue(price, {});
        Open();
        EXPECT_EQ(game.TextOf("TimerExpired/TimeForGems"), "+2 min " + engine::ToText(price));
        game.TapOn("TimerExpired/TimeForGems");
        EXPECT_EQ(Result(), std::pair(true, 120));
        EXPECT_EQ(Gems().Value(), 0);
        // The next pass runs the same level out of time again, so it has to be going first.
        staged.level->Resume();
    }
}

TEST_F(TimeExpiredWindow, TooFewGemsLeadToTheShopAndBack) {
    // One gem short of the first price of 10. With 40 more the window must show 49, and the
    // purchase leaves 39.
    Gems().SetValue(9, {});
    Open();
    game.TapOn("TimerExpired/TimeForGems");
    ExpectWindow(game, "Shop");
    EXPECT_TRUE(game.Sees("Shop/gems_small"));
    Gems().ChangeValue(40, {});
    game.PressBack();
    game.Settle();
    EXPECT_EQ(game.TextOf("TimerExpired/Gems"), "49");
    game.TapOn("TimerExpired/TimeForGems");
    EXPECT_EQ(Result(), std::pair(true, 120));
    EXPECT_EQ(Gems().Value(), 39);
}

TEST_F(TimeExpiredWindow, OnlyItsOwnAdvertisementWatchedGivesTime) {
    auto& advertisement = game.Get<StagedAdvertisement>();
    Open();
    game.TapOn("TimerExpired/TimeForAd");
    advertisement.Skip();
    game.TapOn("TimerExpired/TimeForAd");
    // A success reported under another `ad_id` must not count: the window stays open and its
    // button can be tapped once more.
    advertisement.CompleteScenario(AdvertisementScenarioResult{.ad_id = "daily_spin", .result = true});
    game.TapOn("TimerExpired/TimeForAd");
    advertisement.Watch();
    EXPECT_EQ(Result(), std::pair(true, 60));
}

TEST_F(TimeExpiredWindow, TellsHowFarThePlayerGotAndLetsHimGiveUp) {
    game.Get<StagedAds>().has_units = false;
    staged.Fill(0.5f);
    Open();
    // The expected figure comes from the level itself, as filling to a half need not give exactly
    // 50 percent. The space before it keeps a 5 from matching inside "15% ".
    const long percent = std::lround(staged.level->LevelProgress() * 100);
    EXPECT_THAT(game.TextOf("TimerExpired/Progress/Text"), testing::HasSubstr(" " + std::to_string(percent) + "% "));
    EXPECT_FALSE(game.Sees("TimerExpired/TimeForAd"));
    game.TapOn("TimerExpired/Close");
    EXPECT_EQ(Result(), std::pair(false, 0));
}

} // namespace
} // namespace screens
