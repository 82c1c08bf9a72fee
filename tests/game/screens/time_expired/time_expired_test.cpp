#include <gtest/gtest.h>

#include "game/shop/api/shop_window.h"
#include "tests/game/screens/staged_level.h"
#include "tests/game/screens/staged_services.h"

namespace screens {
namespace {

using window_layer::ScenarioType;
using StagedShop = StagedScenario<ScenarioType::Shop>;

struct TimeExpiredWindow : testing::Test {
    void Open() { game.Open(ScenarioType::TimeExpired, TimerExpiredWindowScenarioModel{staged.RunOutOfTime().level}); }
    std::pair<bool, int> Result() {
        const auto* const result = game.ResultOf<TimerExpiredWindowScenarioResult>();
        if (!result) throw engine::StateError("it has left no result");
        return {result->continue_level, result->additional_time};
    }
    auto& Gems() { return game.Get<game_foundation::user_data::IUserProfileDataProvider>().Gems(); }

    PlayedGame game{[](engine::application::Application& application) {
        WithAds(application);
        application.services.Add<StagedShop>().As<ui_framework::navigation::BaseScenario>();
    }};
    StagedLevel staged{game};
};

TEST_F(TimeExpiredWindow, ThePriceClimbsWithEveryAdditionAndThenStays) {
    for (const int price : {10, 15, 20, 30, 30}) {
        Gems().SetValue(price, {});
        Open();
        EXPECT_EQ(game.TextOf("TimerExpired/TimeForGems"), "+2 min " + engine::ToText(price));
        game.TapOn("TimerExpired/TimeForGems");
        EXPECT_EQ(Result(), std::pair(true, 120));
        EXPECT_EQ(Gems().Value(), 0);
        staged.level->AddTime(120);
        staged.level->Resume();
    }
}

TEST_F(TimeExpiredWindow, TooFewGemsLeadToTheShopAndBack) {
    Gems().SetValue(9, {});
    Open();
    game.TapOn("TimerExpired/TimeForGems");
    auto& shop = game.Get<StagedShop>();
    EXPECT_EQ(shop.Model<shop::ShopWindowScenarioModel>().user_profile_item_type, Gems().ProfileItemType());
    Gems().ChangeValue(40, {});
    shop.CompleteScenario();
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
    advertisement.CompleteScenario(AdvertisementScenarioResult{.ad_id = "daily_spin", .result = true});
    game.TapOn("TimerExpired/TimeForAd");
    advertisement.Watch();
    EXPECT_EQ(Result(), std::pair(true, 60));
}

TEST_F(TimeExpiredWindow, TellsHowFarThePlayerGotAndLetsHimGiveUp) {
    game.Get<StagedAds>().has_units = false;
    staged.Fill(0.5f);
    Open();
    const long percent = std::lround(staged.level->LevelProgress() * 100);
    EXPECT_TRUE(game.TextOf("TimerExpired/Progress/Text").starts_with(std::to_string(percent) + "%"));
    EXPECT_FALSE(game.Sees("TimerExpired/TimeForAd"));
    game.TapOn("TimerExpired/Close");
    EXPECT_EQ(Result(), std::pair(false, 0));
}

} // namespace
} // namespace screens
