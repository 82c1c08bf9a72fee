// Paying with coins, gems or an advertisement, and taking what is free.
#include "game/economy/api/offers.h"
#include "game/shop/prices/instant_prices.h"
#include "game/shop/store/store_facade.h"
#include "game/window_layer/badges/notifications.h"
#include "library/core/serialize/json.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "tests/game/ads/watching.h"
#include "tests/game/shop/shop_game.h"

namespace shop {
namespace {

using game_foundation::user_data::IUserProfileDataProvider;
using game_foundation::user_data::UserProfileItemType;
using testing::ElementsAre;

// Lets a test write a model as JSON in place, without a backend. The model needs a default
// constructor and DeSerialize.
template <class Model>
Model Read(std::string_view json) {
    Model model;
    model.DeSerialize(core::serialize::DataRepository(engine::ReadJson(json).SharedEntries()));
    return model;
}

TEST(Currencies, TheRewardComesFirstAndThenThePriceIsTaken) {
    ShopGame game;
    // Sets the balance to exactly 0 coins and 19 gems, one gem short of the price of 20.
    game.Give(-game.Coins(), 19 - game.Gems());
    IPriceController& price = game.Price("coins_small");
    EXPECT_EQ(price.GetPriceString(), "<sprite=2> 20");
    EXPECT_FALSE(price.IsEnoughResourcesForPurchase());
    std::vector<std::string> seen;
    engine::Subscriptions listening;
    listening += price.AvailabilityChanged.Subscribe([&] { seen.push_back(std::to_string(game.Gems()) + " gems"); });
    listening += price.Initiated.Subscribe([&] { seen.push_back("initiated"); });
    listening += game.Manager().PurchaseDone.Subscribe([&](auto&) { seen.push_back(std::to_string(game.Coins())); });

    game.Give(0, 1);
    game.Buy("coins_small");
    // The first entry comes from the gem just given. Then the 200 coins are there before the gems
    // fall to 0, and Initiated comes last. A break between the steps thus cannot take the price
    // without giving the reward.
    EXPECT_THAT(seen, ElementsAre("20 gems", "200", "0 gems", "initiated"));
    game.Buy("pack_quickpick");
    EXPECT_EQ(game.Coins(), 115);
    EXPECT_FALSE(game.Facade().IsPayer());
    // Prices in coins and gems enter this average with their plain numbers: 20 gems and 85 coins
    // (200 - 115) give 105 / 2 = 52 in whole numbers.
    EXPECT_EQ(game.Facade().AveragePurchasesInCents(), (20 + 85) / 2);
}

TEST(Currencies, APurchaseIsGrantedOnceEvenWhenAListenerFinishesItAgain) {
    ShopGame game;
    game.Give(0, 20);
    const int coins = game.Coins();
    engine::Subscription listening;
    listening = game.Manager().PurchaseDone.Subscribe([&](auto&) {
        // Ends the subscription first, so that finishing the purchases from inside the event
        // cannot call this listener again.
        listening.End();
        game.FinishUncompletedPurchases();
    });
    game.Buy("coins_small");
    EXPECT_EQ(game.Coins(), coins + 200);
}

TEST(Currencies, ExtraPricesComeFirstAndKeysGrantOnceEach) {
    ShopGame game;
    // Declared before the factory and the manager because the price controllers keep working on
    // this object by reference.
    ProfilePriceController::Currency keys(UserProfileItemType::Energy);
    keys.Reset(3);
    PriceControllersFactory prices;
    prices.Add("keys", [&](const auto& price) { return std::make_shared<ChestKeyPriceController>(price, keys); });
    StoreManager manager(game.Get<economy::rewards::IRewardsManager>(), Read<StoreConfigModel>(R"({"products": [
        {"id": "box", "price": {"price_type": "unknown"}, "extra_price_variants": [{"price_type": "keys"}],
         "rewards": {"rewards": [{"reward": "profile.coins", "amount": 7}]}}]})"));
    manager.Init(prices);
    // The price type "unknown" has no maker in the factory, yet it still yields a method, one that
    // is never ready. The extra variant stands before it although the config names it second.
    const auto& methods = manager.Get("box")->PurchaseMethods();
    ASSERT_EQ(methods.size(), 2u);
    EXPECT_FALSE(methods[1]->IsReadyForPurchase());

    const int coins = game.Coins();
    methods[0]->InitiatePurchase({});
    // One purchase uses up all the keys and grants the reward for each of them: 3 * 7 = 21 coins.
    EXPECT_EQ(game.Coins(), coins + 21);
    EXPECT_EQ(keys.Value(), 0);
    // Product ids are compared with regard to case.
    EXPECT_FALSE(manager.Get("Box"));
}

TEST(AdPrices, OnlyAWatchedAdPaysAndTheBadgeGoesWithTheLastView) {
    ShopGame game;
    const auto is_marked = [&] {
        return game.Get<window_layer::badges::INotificationsManager>().HasNotification("store_category.coins");
    };
    // The free chest marks this category, too.
    game.Buy("chest_daily");
    game.TakeNews();
    game.EnterCounter();
    game.Run(2);
    game.Buy("coins_for_ad");
    // Leaving the ad early fails the purchase and uses up no view, which is why the loop below
    // still starts at 5/5.
    game.TapOn("StandInPanel/Leave");
    game.Run(10);
    EXPECT_THAT(game.TakeNews(), ElementsAre("started coins_for_ad", "failed coins_for_ad"));

    const int coins = game.Coins();
    // The text counts down from 5/5 to 1/5, and the badge has to be there before each view. Five
    // views at 40 coins make 200.
    for (int left = 5; left > 0; --left) {
        EXPECT_TRUE(is_marked());
        EXPECT_EQ(game.Price("coins_for_ad").GetPriceString(), "<sprite=3> " + std::to_string(left) + "/5");
        game.Buy("coins_for_ad");
        ads::WatchAd(game);
        game.Run(10);
    }
    EXPECT_EQ(game.Coins(), coins + 5 * 40);
    EXPECT_FALSE(is_marked());
    EXPECT_FALSE(game.Price("coins_for_ad").IsEnoughResourcesForPurchase());
    EXPECT_THAT(game.Price("coins_for_ad").GetPriceString(), testing::StartsWith("<sprite=3> 23"));
}

TEST(AdPrices, AnAdThatRunsWhileThePricesAreMadeAnewStillPays) {
    ShopGame game(ShopGame::Opening::DoNotWait, {.behaviour = {.failing_starts = -1}});
    game.EnterCounter();
    // Waits for the advertisement's price alone, as the game was opened without waiting for the
    // store.
    ASSERT_TRUE(game.RunUntil([&] { return game.Price("coins_for_ad").IsReadyForPurchase(); }));
    game.Run(2);
    const int coins = game.Coins();
    game.Buy("coins_for_ad");
    ASSERT_TRUE(ads::AnAdComes(game));
    // Makes all prices anew while the ad is on the screen. The purchase began with a controller
    // from before, and its reward must still arrive. The cast throws if the manager is of another
    // type.
    dynamic_cast<StoreManager&>(game.Manager()).Init(game.Get<PriceKinds>().MakeFactory());
    ads::WatchAd(game);
    game.Run(1);
    EXPECT_EQ(game.Coins(), coins + 40);
    EXPECT_THAT(game.Manager().UncompletedPurchases(), testing::IsEmpty());
}

TEST(AdPrices, AnAdvertisementThatEndsWithoutAResultFailsThePurchase) {
    ShopGame game;
    game.EnterCounter();
    game.Run(2);
    game.Buy("coins_for_ad");
    ASSERT_TRUE(ads::AnAdComes(game));
    // Closes the ad's screen with an empty result, which must count as not watched; otherwise the
    // purchase would stay open or pay out.
    ui_framework::navigation::NavigationManager::Current().CompleteCurrentScenario({});
    game.Run(1);
    EXPECT_THAT(game.TakeNews(), ElementsAre("started coins_for_ad", "failed coins_for_ad"));
}

TEST(FreeProducts, DisappearWithTheirBadgeWhenTakenAndComeBackAfterThePause) {
    ShopGame game;
    const auto is_marked = [&] {
        return game.Get<window_layer::badges::INotificationsManager>().HasNotification(
            "store_product.chest_daily.free");
    };
    EXPECT_TRUE(is_marked());
    EXPECT_TRUE(game.Get<window_layer::badges::INotificationsManager>().HasNotification("store"));
    EXPECT_EQ(game.Price("chest_daily").GetPriceString(), "Free");
    game.Buy("chest_daily");
    EXPECT_FALSE(is_marked());
    game.Buy("chest_daily");
    // The second tap finds nothing to take and fails before it starts, so it adds "failed" alone.
    EXPECT_THAT(game.TakeNews(), ElementsAre("started chest_daily", "paid chest_daily", "failed chest_daily"));

    game.Step();
    game.Restart();
    game.LeaveFor(engine::TimeSpan::Hours(19));
    game.Run(2);
    const auto* chest = game.Get<IFreeProductsModuleFacade>().GetFreeProductController("free_daily_chest");
    // With 19 hours gone and 60 minutes left, the pause is 20 hours. The tolerance of a minute
    // covers the seconds the test itself has run.
    EXPECT_NEAR(chest->GetTimeToNextFreeProduct().TotalMinutes(), 60, 1);
    EXPECT_FALSE(is_marked());
    game.LeaveFor(engine::TimeSpan::Hours(1));
    game.Run(2);
    EXPECT_TRUE(game.Price("chest_daily").IsReadyForPurchase());
    EXPECT_TRUE(is_marked());
}

TEST(FreeProducts, ComeBackAfterOnePauseWhenTheClockWasAYearAhead) {
    ShopGame game;
    game.LeaveFor(engine::TimeSpan::Days(365));
    game.Buy("chest_daily");
    ASSERT_FALSE(game.Price("chest_daily").IsReadyForPurchase());
    // The chest was taken by a clock a year ahead. Turning it back must neither give the chest at
    // once nor make the player wait the year as well: one pause of 20 hours from now is enough.
    game.LeaveFor(engine::TimeSpan::Days(-365));
    game.Run(2);
    EXPECT_FALSE(game.Price("chest_daily").IsReadyForPurchase());
    game.LeaveFor(engine::TimeSpan::Hours(20));
    game.Run(2);
    EXPECT_TRUE(game.Price("chest_daily").IsReadyForPurchase());
}

TEST(FreeProducts, FollowAProfileThatComesFromAnotherDevice) {
    ShopGame game;
    auto& free = game.Get<IFreeProductsModuleFacade>();
    // The state is exchanged only while the module is stopped, and Run then starts it on the new
    // one.
    const auto load = [&](const core::serialize::DataRepository& memento) {
        free.Stop();
        free.SetMemento(memento);
        free.Run();
    };
    load({});
    game.Buy("chest_daily");
    const auto taken = free.GetMemento();
    // An empty state knows of no chest taken, so the chest is ready. The state saved after taking
    // it blocks it again until the pause of 20 hours has passed.
    load({});
    EXPECT_TRUE(game.Price("chest_daily").IsReadyForPurchase());

    load(taken);
    EXPECT_FALSE(game.Price("chest_daily").IsReadyForPurchase());
    game.LeaveFor(engine::TimeSpan::Hours(21));
    game.Run(2);
    EXPECT_TRUE(game.Price("chest_daily").IsReadyForPurchase());
}

TEST(OffersInTheShop, APaidOfferCountsAsBoughtAndAFailedOneDoesNot) {
    ShopGame game;
    // Failure has to come first, as the count adds up: after a success it would already be 1.
    for (const StoreOutcome outcome : {StoreOutcome::Failure, StoreOutcome::Success}) {
        game.Store().behaviour.outcome = outcome;
        game.Buy("offer_starter");
        game.Run(2);
        EXPECT_EQ(game.Get<economy::offers::IOffersFacade>().GetOfferPurchasedCount("starter"),
                  outcome == StoreOutcome::Success ? 1 : 0);
    }
}

TEST(StoreLayout, OfTwoRelationsTheLaterCounts) {
    const StoreLayoutProvider layout(Read<StoreLayoutModel>(R"({
        "price_to_tab_relations": [{"price_type": "profile.gems", "tab_id": "a"},
                                   {"price_type": "profile.gems", "tab_id": "b"}],
        "price_to_profile_item_relations": [{"profile_item": "Coins", "tab_id": "c"}]})"));
    // Both relations name the same price type, and the second one replaces the first.
    EXPECT_EQ(layout.GetTabAccordingToPriceType("profile.gems"), "b");
    EXPECT_EQ(layout.GetTabAccordingToProfileItemType(StoreNamesHelper::GetProfileItemType("product.coins")), "c");
    EXPECT_FALSE(layout.GetTabAccordingToProfileItemType(StoreNamesHelper::GetProfileItemType("")));
    // The JSON has no such value, and the model then gives 0.
    EXPECT_EQ(layout.ResponseTimeMax(), 0);
}

} // namespace
} // namespace shop
