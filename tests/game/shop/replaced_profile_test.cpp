// What was paid for on this device is in whichever profile the player goes on with.
#include "engine/data/json.h"
#include "game/ads/api/ad_manager.h"
#include "game/sudoku/api/module.h"
#include "library/store_library/transactions/holder.h"
#include "tests/game/customer.h"
#include "tests/game/game_analytics/raisers/heard_events.h"
#include "tests/game/shop/shop_game.h"

namespace shop {
namespace {

using testing::IsEmpty;

// The fixture plays two devices with one profile: a test pays here, then puts another state of the
// profile on the server and lets the game take it over. Payments known to this device must end up
// in that profile once.
struct ReplacedProfile : testing::Test {
    ReplacedProfile() { game.Run(12); }

    void Pay(const std::string& product_id) {
        game.Buy(product_id);
        game.Run(2);
    }
    engine::Dictionary& OnServer() { return game.backend->GetState().Change("profiles").begin()->second.Entries(); }
    std::string ProfileOnServer() {
        // Gives the game time to send its profile, so that the copy contains the purchases just
        // made.
        game.Run(12);
        return engine::WriteJson(OnServer()["document"]);
    }
    // Another device has played further with that profile, and this one finds it out at its next sign-in.
    void ReplaceWith(const std::string& profile) {
        OnServer()["document"] = engine::ReadJson(profile);
        // Each replacement is one level further than the last, 21 and then 22, so the level also
        // shows when the new profile has arrived.
        OnServer()["document"].Entries()["CampaignGameModeFacade"] =
            engine::ReadJson(R"({"completed_levels_count": )" + std::to_string(++levels) + "}");
        OnServer()["token"] = "of another device at " + std::to_string(levels);
        game.backend->ExpireSessions();
        game.Give(1, 0);
        const auto& campaign = game.Get<sudoku::campaign::ICampaignGameModeFacade>();
        // Stops as soon as the new level is seen and gives up after 60 s, which the check below
        // then reports.
        for (int second = 0; second < 60 && campaign.MaxLevelIndex() != levels; ++second) game.Run(1);
        ASSERT_EQ(campaign.MaxLevelIndex(), levels);
        game.TakeNews();
    }
    bool HasAds() { return game.Get<ads::IAdManager>().IsAvailable(); }

    ShopGame game;
    const int gems = game.Gems();
    int levels = 20;
};

TEST_F(ReplacedProfile, GetsWhatItLacksOnceAndTheStatisticsCountNoSecondPayment) {
    Pay("gems_small");
    const std::string with_one_payment = ProfileOnServer();
    Pay("gems_small");
    Pay("no_ads");
    ReplaceWith(with_one_payment);
    // The second payment and no_ads are missing from the older profile, which proves that it has
    // really replaced the current one.
    ASSERT_EQ(game.Gems(), gems + 50);
    ASSERT_TRUE(HasAds());

    game_analytics::raisers::HeardEvents bus;
    bus.ListenTo(game.Get<game_foundation::custom_events::ICustomEventsManager>());
    game.FinishUncompletedPurchases();
    EXPECT_EQ(game.Gems(), gems + 100);
    EXPECT_FALSE(HasAds());
    // Both sales were reported when they were paid, so granting them to another profile raises no
    // event.
    EXPECT_THAT(bus.Take(game_analytics::raisers::Trigger::HardPurchase), IsEmpty());

    game.Run(1);
    game.Restart();
    EXPECT_THAT(game.Manager().UncompletedPurchases(), IsEmpty());
    EXPECT_EQ(game.Gems(), gems + 100);
}

TEST_F(ReplacedProfile, GetsNoAdsInTheMenuAlsoAfterARestart) {
    const std::string without_payments = ProfileOnServer();
    Pay("no_ads");
    ReplaceWith(without_payments);
    game.Run(1);
    game.Restart();
    SkipPresent(game);
    game.TapOn("StartGame/Play");
    // Nothing grants the purchase by hand here: the reward's window has to come up by itself on
    // the way into the game.
    ExpectWindow(game, "NoAdsReward");
    EXPECT_FALSE(HasAds());
}

TEST_F(ReplacedProfile, EndsTheWaitForAPaymentThatItHasAlready) {
    const std::string without_payments = ProfileOnServer();
    Pay("no_ads");
    const std::string with_no_ads = ProfileOnServer();
    ReplaceWith(without_payments);
    // As after a new installation, where the store is quicker than the backend.
    game.Run(1);
    game.Kill();
    // Both the file and its copy go while the game is stopped, so the waiting purchase can only
    // come from the store's own record.
    std::filesystem::remove(store_library::TransactionStorage::Path());
    std::filesystem::remove(store_library::TransactionStorage::PathOfCopy());
    game.Restart();
    ASSERT_EQ(game.Manager().UncompletedPurchases().size(), 1u);

    game.Run(12);
    ReplaceWith(with_no_ads);
    EXPECT_THAT(game.Manager().UncompletedPurchases(), IsEmpty());
    // The profile that arrives has no_ads already, so the wait ends silently, without a second
    // grant.
    EXPECT_THAT(game.TakeNews(), IsEmpty());
    EXPECT_EQ(game.Purchases("no_ads"), 1);
}

TEST_F(ReplacedProfile, OfAPayerWithoutAListOfTransactionsIsTakenToHaveTheGems) {
    Pay("gems_small");
    engine::Value profile = engine::ReadJson(ProfileOnServer());
    // Only the list is emptied; the rest of the profile still shows a payer. The earlier payment
    // must then count as granted, so the sum is 50 + 275 and not 50 + 50 + 275.
    profile.Entries()["StoreFacade"].Entries()["granted_transactions"] = engine::List();
    ReplaceWith(engine::WriteJson(profile));
    Pay("gems_medium");
    game.Restart();
    game.FinishUncompletedPurchases();
    EXPECT_EQ(game.Gems(), gems + 50 + 275);
}

} // namespace
} // namespace shop
