#include "engine/data/json.h"
#include "engine/device/device.h"
#include "engine/ui/control.h"
#include "engine/ui/image.h"
#include "game/ads/api/ad_manager.h"
#include "game/app/api/server_configs.h"
#include "game/economy/api/offers.h"
#include "game/feature_windows/api/buy_booster.h"
#include "game/feature_windows/api/not_enough_currency.h"
#include "game/render/api/render_manager.h"
#include "game/shop/api/shop_window.h"
#include "game/shop/api/store.h"
#include "game/shop/api/store_layout.h"
#include "game/shop/api/store_manager.h"
#include "game/shop/store/store_facade.h"
#include "game/sudoku/api/campaign.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/ads/watching.h"
#include "tests/game/economy/stuck_chest.h"
#include "tests/game/feature_windows/shopper.h"
#include "tests/game/played_level.h"

namespace feature_windows {
namespace {

using engine::device::Reachability;
using engine::device::SetReachability;
using testing::ElementsAre;
using testing::HasSubstr;
using ui_framework::navigation::NavigationManager;

// Gives write access to the backend's base configs. It is used in the setup callback of
// PlayedGame, so that the game reads the changed values when it loads its configs.
auto& ServerConfigs(engine::application::Application& program) {
    return program.services.Get<stand_ins::backend::Backend>().GetState().Change("base_configs");
}

struct ShopWindow : Shopper {
    // The card must be on screen: Find gives null for a missing one, and the result is used
    // unchecked. Wait for the card or open its tab first.
    bool CanBuy(const std::string& product) {
        return game.Find("Shop/" + product + "/Buy")->Get<engine::ui::Button>()->IsInteractable();
    }
    // Returns the provider's own list, not a copy, so a tab added here appears in a shop opened
    // afterwards.
    auto& Tabs() {
        return const_cast<std::vector<shop::StoreTabModel>&>(
            game.Get<shop::IStoreFacade>().StoreLayoutProvider()->Tabs());
    }
};

TEST_F(ShopWindow, ANewPlayerTakesThePresentAndTheFreeChestAndBuysHintsUntilHisCoinsRunOut) {
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(5);
    game.TapOn("StartGame/Play");
    ExpectWindow(game, "OneTimeReward");
    EXPECT_EQ(game.TextOf("OneTimeReward/Amount"), "+40");
    game.TapOn("OneTimeReward/Take");
    game.Run(2);
    EXPECT_EQ(game.TextOf("MainMenu/Gems"), "40");

    game.TapOn("MainMenu/Coins");
    game.TapOn("Shop/chest_daily/Buy");
    EXPECT_THAT(TakeRewards(game, "ChestReward"), testing::StartsWith("×1 "));
    EXPECT_FALSE(CanBuy("chest_daily"));
    // The chest may hold coins, so the panel is compared with the actual balance instead of a
    // fixed number.
    EXPECT_EQ(game.TextOf("Shop/Top/Coins"), engine::ToText(CoinsOf(game)));
    EXPECT_THAT(Heard(CustomEventTriggerType::LootboxOpened),
                ElementsAre(R"({"count":1,"reason":"free_daily_chest","name":"daily"})"));
    game.TapOn("Shop/Close");

    game.TapOn("MainMenu/Play");
    game.TapOn("StartLevel/Play");
    // The unlock window may or may not come at this level, so it is given two seconds and closed
    // only if it appeared.
    if (game.RunUntil([&] { return game.Sees("BoosterUnlock"); }, 2)) game.TapOn("BoosterUnlock/Continue");
    WaitForBoard(game);
    auto& boosters = game.Get<economy::boosters::IBoosterStorageFacade>();
    // The hint has to be unlocked and its stock emptied, since the chest above may have held some.
    // Only with none left does the button lead to the purchase window.
    game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(economy::boosters::BoosterType::Hint);
    boosters.Reset(economy::boosters::BoosterType::Hint, {});
    // With 45 coins the first hint at 40 can be paid and leaves 5, which makes the second attempt
    // fail for lack of coins.
    SetMoney(game, 45, 40);
    const auto open_cells = UnsolvedCells(game).size();
    game.TapOn("Game/Boosters/Hint");
    EXPECT_EQ(game.TextOf("BuyBooster/BuyForCoins"), "Buy for 40");
    EXPECT_FALSE(game.Sees("BuyBooster/BuyForGems"));
    game.TapOn("BuyBooster/BuyForCoins");
    game.Run(3);
    // The bought hint is used at once, without a second tap on the booster: exactly one cell has
    // been filled.
    EXPECT_EQ(UnsolvedCells(game).size(), open_cells - 1);
    EXPECT_EQ(game.TextOf("Game/Coins"), "5");

    game.TapOn("Game/Boosters/Hint");
    // Board and clock are noted before the detour through the shop. The 30 seconds spent there
    // must not run off the level's timer or change a cell.
    const auto board = UnsolvedCells(game);
    const std::string clock = game.TextOf("Game/Timer");
    game.TapOn("BuyBooster/BuyForCoins");
    game.TapOn("Shop/coins_small/Buy");
    EXPECT_EQ(TakeRewards(game), "200");
    game.Run(30);
    game.TapOn("Shop/Close");
    game.TapOn("BuyBooster/Close");
    ExpectWindow(game, "Game");
    EXPECT_EQ(game.TextOf("Game/Timer"), clock);
    EXPECT_EQ(UnsolvedCells(game), board);
    // The 5 coins left plus 200 bought make 205, and the pack cost 20 of the 40 gems. The second
    // hint was never bought, because its window was closed.
    EXPECT_EQ(game.TextOf("Game/Money"), "205 20");
}

TEST_F(ShopWindow, EverythingButInactiveOffersIsFoundOnACardWithItsOwnPicture) {
    EnterShop();
    std::map<std::string, const void*> pictures;
    const auto& products = game.Get<shop::IStoreFacade>().StoreManager()->AvailableProducts();
    for (const std::string category : {"Offers", "Chests", "Boosters", "Coins", "Gems"}) {
        game.TapOn("Shop/Tabs/" + category);
        // A card can be found only while its category is open, so all products are looked up again
        // under each tab and the hits are collected.
        for (const auto& product : products)
            if (const auto* const icon = game.Find("Shop/" + product->Id() + "/Picture/Icon"))
                pictures[product->Id()] = icon->Get<engine::ui::Image>()->Sprite().get();
    }
    std::set<const void*> different;
    for (const auto& product : products) {
        // Products of the card type Offer must have no card for this new player, and all others
        // must have one.
        const bool is_offer = product->Meta().card_type == shop::ShopCardType::Offer;
        EXPECT_EQ(pictures.contains(product->Id()), !is_offer) << product->Id();
        // Pictures are compared by sprite address. The insertion fails when two products share one
        // sprite, which would mean that a card shows another's picture.
        if (!is_offer) EXPECT_TRUE(different.insert(pictures[product->Id()]).second) << product->Id();
    }
}

TEST_F(ShopWindow, SellsGemsAndTheEndOfAdvertisementsForMoney) {
    Store().asks_player = true;
    EnterShop();
    EXPECT_THAT(Heard(CustomEventTriggerType::StoreOpened), ElementsAre(R"({"location_from":"MainMenu"})"));
    game.TapOn("Shop/gems_medium/Buy");
    ExpectWindow(game, "WaitingTransaction");
    // The back button must not close the waiting window, since the payment is still open.
    game.PressBack();
    EXPECT_EQ(game.TopWindow(), "WaitingTransaction");
    game.TapOn("StandInPanel/Buy");
    EXPECT_EQ(TakeRewards(game), "275");
    EXPECT_EQ(game.TextOf("Shop/Top/Gems"), "275");

    TapBuy(game, "Offers", "no_ads");
    game.TapOn("StandInPanel/Buy");
    // The end of advertisements has a window of its own instead of the usual reward list. The card
    // stays in the shop afterwards but shows that it is owned in place of a price.
    ExpectWindow(game, "NoAdsReward");
    game.TapOn("NoAdsReward/Continue");
    EXPECT_EQ(game.TopWindow(), "Shop");
    EXPECT_TRUE(game.Get<ads::IAdManager>().IsDisabled());
    EXPECT_TRUE(game.Sees("Shop/no_ads/Owned") && !game.Sees("Shop/no_ads/Buy"));
}

TEST_F(ShopWindow, SellsCoinsForAnAdvertisement) {
    EnterShop();
    FindInShop(game, "Coins", "coins_for_ad");
    // The button becomes active only some time after the card appears, so the test waits for it
    // before reading the count.
    game.RunUntil([&] { return CanBuy("coins_for_ad"); });
    EXPECT_EQ(game.TextOf("Shop/coins_for_ad/Buy"), "5/5");
    game.TapOn("Shop/coins_for_ad/Buy");
    ads::WatchAd(game);
    EXPECT_EQ(TakeRewards(game), "40");
    // One view uses up one of the five, and only after the reward has been taken is the new count
    // read.
    EXPECT_EQ(game.TextOf("Shop/coins_for_ad/Buy"), "4/5");
}

TEST_F(ShopWindow, ATakenFreeChestTellsWhenTheNextOneComes) {
    EnterShop();
    TapBuy(game, "Chests", "chest_daily");
    TakeRewards(game, "ChestReward");
    // The wait is 20 hours, and opening the chest has already used some seconds of it, hence 19h
    // 59m.
    EXPECT_EQ(game.TextOf("Shop/chest_daily/Buy"), "19h 59m");
    // Time away from the game counts too. After 19 hours 30 the rest is just under half an hour
    // and is shown in minutes and seconds; only the minutes are checked, as the seconds depend on
    // the run. Another 30 minutes end the wait.
    game.LeaveFor(engine::TimeSpan::Minutes(19 * 60 + 30));
    game.Run(2);
    EXPECT_THAT(game.TextOf("Shop/chest_daily/Buy"), testing::StartsWith("29:"));
    game.LeaveFor(engine::TimeSpan::Minutes(30));
    game.Run(2);
    EXPECT_EQ(game.TextOf("Shop/chest_daily/Buy"), "Free");
    EXPECT_TRUE(CanBuy("chest_daily"));
}

TEST_F(ShopWindow, AChestShowsWhatItMayHoldAndCountsDownToItsPromise) {
    EnterShop();
    // The chest costs 25 gems, so 30 are enough for one and leave the 5 that the last line
    // expects.
    SetMoney(game, 0, 30);
    FindInShop(game, "Chests", "chest_oak");
    game.TapOn("Shop/chest_oak/Info");
    EXPECT_EQ(game.TopWindow(), "Bubble");
    // Lists what the chest can hold, not what it will give, so the text is the same on every run.
    EXPECT_EQ(game.TextOf("Bubble/Rewards"), "100 ×3 ×3 ×3 ×3 ×1");
    game.TapOn("Bubble/Outside");

    // Each opened chest brings the promise one step nearer: 5 more before the purchase, 4 after
    // it.
    EXPECT_THAT(game.TextOf("Shop/chest_oak/Pity"), HasSubstr("open 5 more"));
    game.TapOn("Shop/chest_oak/Buy");
    TakeRewards(game, "ChestReward");
    EXPECT_THAT(game.TextOf("Shop/chest_oak/Pity"), HasSubstr("open 4 more"));
    EXPECT_FALSE(game.Sees("Shop/chest_golden/Pity"));
    EXPECT_EQ(GemsOf(game), 5);
}

TEST_F(ShopWindow, TooFewCoinsOrGemsOpenAWindowThatLeadsBackToTheShop) {
    EnterShop();
    for (const std::string pack : {"pack_hint", "pack_magiclamp"}) {
        TapBuy(game, "Boosters", pack);
        EXPECT_EQ(game.TopWindow(), "NotEnoughGems");
        // The window was opened from the shop, so its button only has to lead back there. The case
        // in which no shop is open has its own test below.
        game.TapOn("NotEnoughGems/Shop");
        EXPECT_EQ(game.TopScenario(), "Shop");
    }
    EXPECT_EQ(CoinsOf(game) + GemsOf(game), 0);
}

TEST_F(ShopWindow, BoostersAndTimeAreDeliveredAlthoughAListenerOfTheWalletFails) {
    OpenLevel(game, 13);
    SetMoney(game, 100, 100);
    const auto cells = UnsolvedCells(game).size();
    engine::Subscriptions listeners;
    // Each currency gets a listener that throws on any change, so both payments below hit a
    // failing listener right after the money is taken. The goods must still arrive.
    for (auto* const currency : game.Get<game_foundation::user_data::IUserProfileDataProvider>().GetAllItems())
        listeners += currency->Updated.Subscribe([](const auto&) { throw engine::StateError("a listener fails"); });
    game.ExpectError("a listener fails");
    // Opens the purchase window directly, so the test does not depend on the hint stock or on the
    // booster's button.
    NavigationManager::Current().AddScenario("BuyBooster",
                                             BuyBoosterWindowScenarioModel{economy::boosters::BoosterType::Hint});
    ExpectWindow(game, "BuyBooster");
    game.TapOn("BuyBooster/BuyForCoins");
    ExpectWindow(game, "Game");
    WaitForBoard(game);
    EXPECT_EQ(UnsolvedCells(game).size(), cells - 1);
    RunOutOfTime(game);
    // Repeats the check with the other kind of goods, extra time paid for in gems, while the same
    // listeners still fail.
    game.TapOn("TimerExpired/TimeForGems");
    ExpectWindow(game, "Game");
}

TEST_F(ShopWindow, TheWindowsForTooFewCoinsOrGemsOpenTheShopFromAnywhereElse) {
    EnterMenu();
    // Pairs each window with a card that must be in view once its button has opened the shop, so
    // the shop has to open at a fitting place.
    for (const auto& [scenario, card] :
         {std::pair(ScenarioType::NotEnoughCoins, "coins_small"), {ScenarioType::NotEnoughGems, "no_ads"}}) {
        NavigationManager::Current().AddScenario(engine::ToText(scenario), NotEnoughCurrencyModel{"Game"});
        game.TapOn(engine::ToText(scenario) + "/Shop");
        ExpectWindow(game, "Shop");
        EXPECT_TRUE(game.Sees(card)) << card;
        // The location comes from the model handed to the window, not from the scenario below it:
        // the report says "Game" although the player stands in the menu.
        EXPECT_EQ(Heard(CustomEventTriggerType::StoreOpened).back(), R"({"location_from":"Game"})");
        game.PressBack();
        EXPECT_EQ(game.TopScenario(), "MainMenu");
    }
}

TEST_F(ShopWindow, EveryFailedPaymentEndsInItsWindowAndGivesNothing) {
    EnterShop();
    // Closes the expected window and checks that the shop lies directly beneath, so no waiting
    // window is left over, and that no gems were credited.
    const auto expect = [&](const std::string& window) {
        ExpectWindow(game, window);
        game.PressBack();
        EXPECT_EQ(game.TopWindow(), "Shop") << window;
        EXPECT_EQ(GemsOf(game), 0) << window;
    };
    Store().outcome = StoreOutcome::Failure;
    game.TapOn("Shop/gems_small/Buy");
    expect("UnsuccessfulPurchase");

    // The network goes in the second before the store is asked.
    game.TapOn("Shop/gems_small/Buy");
    // Here the tap happens while the network is still up and the loss is noticed afterwards. On
    // the next tap it is already down, so the waiting window must not appear at all.
    SetReachability(Reachability::None);
    expect("ConnectionLost");
    game.TapOn("Shop/gems_small/Buy");
    EXPECT_FALSE(game.Sees("WaitingTransaction"));
    expect("ConnectionLost");
    // Withdraws the override, so that the next purchase gets past the network check and reaches
    // the store.
    SetReachability(std::nullopt);

    Store().outcome = StoreOutcome::NeverAnswers;
    game.TapOn("Shop/gems_small/Buy");
    // Nothing else ends the waiting window, so this must not take half an hour.
    game.RunUntil([&] { return game.Sees("StoreTimeout"); }, 200);
    expect("StoreTimeout");
}

TEST_F(ShopWindow, WhoeverReadsTheStoresDialogForLongBeforeHePaysGetsHisGemsAtOnce) {
    Store().asks_player = true;
    EnterShop();
    game.TapOn("Shop/gems_small/Buy");
    game.RunUntil([&] { return game.Sees("StandInPanel"); }, 5);
    // Ten minutes pass in steps of 60 seconds while the store's panel is open. The time-out must
    // not count the time the player takes to decide.
    for (int minutes = 0; minutes < 10; ++minutes) game.World().Step(60);
    EXPECT_EQ(game.TopWindow(), "WaitingTransaction");
    game.TapOn("StandInPanel/Buy");
    EXPECT_EQ(TakeRewards(game), "50");

    // The other half of the rule: once the player has confirmed and the store stays silent, the
    // time-out does come, within 200 seconds.
    Store().outcome = StoreOutcome::NeverAnswers;
    game.TapOn("Shop/gems_small/Buy");
    game.TapOn("StandInPanel/Buy");
    EXPECT_TRUE(game.RunUntil([&] { return game.Sees("StoreTimeout"); }, 200));
}

TEST_F(ShopWindow, APaymentThatTheStoreConfirmsAfterTheTimeOutIsGrantedInTheMenuOnce) {
    Store().outcome = StoreOutcome::AnswersTwice;
    // The answer takes longer than the waiting window lasts, so the time-out window comes first.
    // The 30 seconds run below carry the game past the answer.
    Store().seconds_to_answer = 200;
    EnterShop();
    game.TapOn("Shop/gems_small/Buy");
    game.RunUntil([&] { return game.Sees("StoreTimeout"); }, 200);
    game.PressBack();
    game.Run(30);
    // The late payment does not burst into the open shop. It is kept until the player is back in
    // the menu.
    EXPECT_EQ(game.TopWindow(), "Shop");
    game.PressBack();
    EXPECT_EQ(TakeRewards(game), "50");
    // Leaves room for the store's repeated answer to do harm: the gems must stay at 50 and no
    // second reward window may open.
    game.Run(3);
    EXPECT_EQ(game.TopScenario(), "MainMenu");
    EXPECT_EQ(game.TextOf("MainMenu/Gems"), "50");
}

TEST_F(ShopWindow, BuyingAgainHandsOutAPaymentThatCameAfterTheTimeOutAndAsksForNoOther) {
    Store().seconds_to_answer = 200;
    EnterShop();
    // Goes through one purchase that times out and waits until the store's late answer is in. What
    // that answer was depends on the outcome set before.
    const auto buy_in_vain = [&] {
        game.TapOn("Shop/gems_small/Buy");
        game.RunUntil([&] { return game.Sees("StoreTimeout"); }, 200);
        game.PressBack();
        game.Run(30);
        EXPECT_EQ(game.TopWindow(), "Shop");
    };
    buy_in_vain();
    game.TapOn("Shop/gems_small/Buy");
    EXPECT_EQ(TakeRewards(game), "50");
    // The second tap found the payment of the first and handed it out, so the store was charged
    // once for two taps.
    EXPECT_EQ(game.Get<stand_ins::store::Store>().Payments().size(), 1u);

    // A refusal that came as late stands in nobody's way.
    Store().outcome = StoreOutcome::Failure;
    buy_in_vain();
    // Resets the delay and the outcome, so this purchase is answered normally. It makes the total
    // 100: 50 from the late payment and 50 from this one.
    Store() = {.asks_player = false};
    game.TapOn("Shop/gems_small/Buy");
    EXPECT_EQ(TakeRewards(game), "50");
    EXPECT_EQ(GemsOf(game), 100);
}

TEST_F(ShopWindow, WhoeverPaysLaterIsToldSoAtOnceAndAgainAndGetsHisGemsWhenHeHasPaid) {
    Store().outcome = StoreOutcome::Deferred;
    Store().seconds_deferred = 600;
    EnterShop();
    // The second round taps while the first payment is still pending and must get the same message
    // again, without a new order.
    for (int time = 0; time < 2; ++time) {
        game.TapOn("Shop/gems_small/Buy");
        ExpectWindow(game, "PurchaseDeferred");
        game.TapOn("PurchaseDeferred/Ok");
        game.Settle();
        EXPECT_EQ(game.TopWindow(), "Shop");
    }
    // Half of the 600 seconds pass with nothing shown, neither a time-out nor a reward. The other
    // half brings the payment and its window while the shop is open.
    game.World().Step(300);
    game.Run(1);
    EXPECT_EQ(game.TopWindow(), "Shop") << "no time-out comes after it";
    game.World().Step(300);
    EXPECT_EQ(TakeRewards(game), "50");

    game.TapOn("Shop/gems_small/Buy");
    ExpectWindow(game, "PurchaseDeferred");
    // This time the player leaves for the menu before the payment comes through, so the reward
    // must find him there.
    game.PressBack();
    game.PressBack();
    game.World().Step(600);
    EXPECT_EQ(TakeRewards(game), "50");
    EXPECT_EQ(game.TopScenario(), "MainMenu");
    // Three taps led to two payments, because the repeated tap during the first wait did not order
    // again.
    EXPECT_EQ(game.Get<stand_ins::store::Store>().Payments().size(), 2u);
}

TEST_F(ShopWindow, WhoeverHasPaidForWhatCannotBeGivenYetIsToldThatItWillCome) {
    EnterShop();
    // The payment succeeds but granting the gems fails, so the player sees the time-out window and
    // not the one for a failed purchase, which would suggest he had not paid.
    game.Get<economy::rewards::IRewardsManager>().Register(
        std::make_shared<economy::rewards::StuckChest>("profile.gems"));
    game.ExpectError("stuck lid");
    game.TapOn("Shop/gems_small/Buy");
    ExpectWindow(game, "StoreTimeout");
}

TEST_F(ShopWindow, WhatCannotBeGivenWhenItIsPaidForLaterWaitsForAnotherTry) {
    Store().outcome = StoreOutcome::Deferred;
    Store().seconds_deferred = 60;
    EnterShop();
    game.TapOn("Shop/gems_small/Buy");
    ExpectWindow(game, "PurchaseDeferred");
    game.TapOn("PurchaseDeferred/Ok");
    auto& rewards = game.Get<economy::rewards::IRewardsManager>();
    // The failing reward is registered only after the order, so the purchase itself runs normally
    // and the trouble starts when the deferred payment arrives.
    rewards.Register(std::make_shared<economy::rewards::StuckChest>("profile.gems"));
    game.ExpectError("stuck lid");
    game.World().Step(60);
    game.Run(1);
    // The failed grant opens no window, and the payment stays on the list of uncompleted
    // purchases.
    EXPECT_EQ(game.TopWindow(), "Shop");
    EXPECT_EQ(game.Get<shop::IStoreFacade>().StoreManager()->UncompletedPurchases().size(), 1u);
    game.TapOn("Shop/gems_small/Buy");
    ExpectWindow(game, "ServerConnectionProblems");
    // Buying again retries the owed payment instead of ordering a new one. That fails as well, so
    // the list still holds one entry, not two.
    EXPECT_EQ(game.Get<shop::IStoreFacade>().StoreManager()->UncompletedPurchases().size(), 1u);
}

TEST_F(ShopWindow, TheWaitingWindowEndsOnlyWithTheOutcomeOfItsOwnProduct) {
    EnterShop();
    Store().seconds_to_answer = 30;
    game.TapOn("Shop/gems_small/Buy");
    game.Run(5);
    // The new delay applies to later orders only: the first keeps its 30 seconds, so the other
    // product is answered while the first is still open.
    Store().seconds_to_answer = 0;
    const auto other = game.Get<shop::IStoreFacade>().StoreManager()->Get("gems_medium");
    for (const auto outcome : {StoreOutcome::Failure, StoreOutcome::Success}) {
        Store().outcome = outcome;
        // Ordered past the shop, so both a refusal and a success of another product arrive under
        // the waiting window. Neither may close it.
        other->PurchaseMethods()[0]->InitiatePurchase({});
        game.Run(5);
        EXPECT_EQ(game.TopWindow(), "WaitingTransaction");
    }
    // With the 15 seconds already run this makes 35, past the 30 of the first order. Its reward is
    // shown first, then the one for the other product that arrived earlier.
    game.Run(20);
    EXPECT_EQ(TakeRewards(game), "50");
    EXPECT_EQ(TakeRewards(game), "275");
    EXPECT_EQ(game.TopWindow(), "Shop");
}

TEST_F(ShopWindow, AWindowOverTheWaitingOneDoesNotTakeTheOutcome) {
    EnterShop();
    game.TapOn("Shop/gems_small/Buy");
    ExpectWindow(game, "WaitingTransaction");
    // Five seconds are enough for the answer to arrive while another window is on top. The outcome
    // must be kept until the waiting window is on top again.
    NavigationManager::Current().AddScenario("QuitGame");
    game.Run(5);
    EXPECT_EQ(game.TopWindow(), "QuitGame");
    game.PressBack();
    EXPECT_EQ(TakeRewards(game), "50");
    EXPECT_EQ(game.TopWindow(), "Shop");
}

TEST_F(ShopWindow, BuyingAgainAfterTheWaitingWindowHasGoneTooEarlyPaysOnlyOnce) {
    EnterShop();
    game.TapOn("Shop/gems_small/Buy");
    // Ends the waiting window from outside with no result while the payment is still on its way,
    // so the next tap meets an order that is not settled.
    NavigationManager::Current().CompleteCurrentScenario(nullptr);
    game.TapOn("Shop/gems_small/Buy");
    EXPECT_EQ(TakeRewards(game), "50");
    EXPECT_EQ(game.Get<stand_ins::store::Store>().Payments().size(), 1u);
}

TEST_F(ShopWindow, APurchaseThatEndsWhileAChestIsOpenIsShownAfterIt) {
    EnterShop();
    // Orders past the shop's button, so no waiting window blocks the screen and the chest can be
    // opened while the answer is due.
    game.Get<shop::IStoreFacade>().StoreManager()->Get("gems_small")->PurchaseMethods()[0]->InitiatePurchase({});
    TapBuy(game, "Chests", "chest_daily");
    TakeRewards(game, "ChestReward");
    EXPECT_EQ(TakeRewards(game), "50");
    EXPECT_EQ(game.TopWindow(), "Shop");
}

TEST_F(ShopWindow, TheMapIsNotDrawnWhileTheShopCoversIt) {
    EnterShop();
    const auto& camera = game.Get<render::IGameRenderManager>().LocationCamera();
    EXPECT_FALSE(camera.IsEnabled());
    TapBuy(game, "Chests", "chest_daily");
    TakeRewards(game, "ChestReward");
    // A closing chest window switches the drawing of the board back on, but here the shop still
    // covers it, so the camera must stay off until the shop itself is closed.
    EXPECT_FALSE(camera.IsEnabled());
    game.PressBack();
    EXPECT_TRUE(camera.IsEnabled());
}

TEST_F(ShopWindow, APurchaseThatAKillInterruptsIsGrantedInTheMenuOnce) {
    Store().outcome = StoreOutcome::AtNextStart;
    EnterShop();
    game.TapOn("Shop/gems_large/Buy");
    game.Run(3);
    // The first restart delivers the payment and the second must not deliver it again. The balance
    // reads 600 both times, which also shows that the grant was saved before the second kill.
    for (const bool is_owed : {true, false}) {
        game.Kill();
        game.Start();
        WaitForInApps(game);
        game.Run(1);
        game.TapOn("StartGame/Play");
        if (is_owed) EXPECT_EQ(TakeRewards(game), "600");
        game.Run(2);
        EXPECT_EQ(game.TopScenario(), "MainMenu");
        EXPECT_EQ(game.TextOf("MainMenu/Gems"), "600");
    }
}

TEST_F(ShopWindow, PricesInMoneyComeWhenTheStoreHasStarted) {
    // The shop has to be opened before the store is ready, or the state without prices would never
    // be seen.
    ASSERT_FALSE(game.Get<shop::IStoreFacade>().IsInAppsReady());
    NavigationManager::Current().AddScenario(
        "Shop", shop::ShopWindowScenarioModel{"Test", game_foundation::user_data::UserProfileItemType::Gems});
    game.RunUntil([&] { return game.Sees("Shop/gems_small"); });
    // The card is already there but cannot be bought. The price appears in the open shop once the
    // store has started, without reopening it.
    EXPECT_FALSE(CanBuy("gems_small"));
    WaitForInApps(game);
    game.Run(1);
    EXPECT_THAT(game.TextOf("Shop/gems_small/Buy"), HasSubstr("0.99"));
    game.TapOn("Shop/gems_small/Buy");
    EXPECT_EQ(TakeRewards(game), "50");
}

TEST(EarlyShopWindow, IsEmptyUntilTheStoreIsReadyAndThenSells) {
    PlayedGame game([](auto& program) {
        // The only product list is for a platform named "elsewhere", so this game finds none for
        // itself and the store does not become ready on its own.
        ServerConfigs(program)[shop::InAppConfigModel::config_name] =
            engine::ReadJson(R"({"platforms": [{"platform": "elsewhere", "products": []}]})");
    });
    game.ExpectError("Fill in_app_config");
    auto& store = game.Get<shop::StoreFacade>();
    ASSERT_FALSE(store.IsStoreReady());
    NavigationManager::Current().AddScenario("Shop", shop::ShopWindowScenarioModel{"Test"});
    ExpectWindow(game, "Shop");
    EXPECT_FALSE(game.Sees("Shop/Tabs/Offers"));

    const auto& configs = game.Get<app::server_configs::IServerConfigsManager>();
    // Starts the store by hand while the shop is already open. The empty window has to fill itself
    // with tabs and cards and be able to sell right away.
    store.InitializeStore({}, configs.GetConfig<shop::StoreConfigModel>("store_config"),
                          configs.GetConfig<shop::StoreLayoutModel>("store_layout_config"));
    game.Run(1);
    TapBuy(game, "Chests", "chest_daily");
    EXPECT_NE(TakeRewards(game, "ChestReward"), "");
}

TEST(ShopWindowWithSeveralPrices, ShowsAndTakesTheFirstThatCanBePaidOrElseTheLast) {
    // Replaces the whole product list with one box that has two prices, tried in order: first the
    // extra variant of 100 coins, then the regular price of 7 gems.
    PlayedGame game([](auto& program) {
        ServerConfigs(program)["store_config"] = engine::ReadJson(R"({"products": [{"id": "box",
            "extra_price_variants": [{"price_type": "profile.coins", "amount": 100}],
            "price": {"price_type": "profile.gems", "amount": 7},
            "rewards": {"rewards": [{"reward": "booster.hint", "amount": 1}]},
            "meta": {"card_type": "Pack", "visual_id": "default", "localization_group": "Boosters", "caption": "Hint"}}]})");
    });
    // The box needs a place in the layout to get a card, so the tabs are replaced by a single one
    // that holds it.
    const_cast<std::vector<shop::StoreTabModel>&>(game.Get<shop::IStoreFacade>().StoreLayoutProvider()->Tabs()) = {
        {.id = "main", .categories = {{.id = "offers", .products = {{.id = "box"}}}}}};
    SetMoney(game, 0, 0);
    NavigationManager::Current().AddScenario("Shop", shop::ShopWindowScenarioModel{"Test"});
    ExpectWindow(game, "Shop");
    // With nothing in the wallet no price can be paid, so the last one is shown.
    EXPECT_EQ(game.TextOf("Shop/box/Buy"), "7");

    SetMoney(game, 150, 10);
    // With 150 coins and 10 gems the first purchase takes 100 coins. The remaining 50 no longer
    // cover that price, so the card moves on to 7 gems and leaves 3.
    for (const auto& [price, coins, gems] : {std::tuple("100", 50, 10), {"7", 50, 3}}) {
        // Gives the card a moment to take up the price that fits the changed balance.
        game.Run(0.1f);
        EXPECT_EQ(game.TextOf("Shop/box/Buy"), price);
        game.TapOn("Shop/box/Buy");
        EXPECT_EQ(TakeRewards(game), "×1");
        EXPECT_EQ(std::pair(CoinsOf(game), GemsOf(game)), std::pair(coins, gems));
    }
    // 50 coins and 3 gems cover neither price, so the card is back at the last one and the tap
    // reports too few gems.
    game.TapOn("Shop/box/Buy");
    EXPECT_EQ(game.TopWindow(), "NotEnoughGems");
}

TEST_F(ShopWindow, AnOfferHasItsCardUntilItIsBought) {
    EnterShop(27);
    FindInShop(game, "Offers", "offer_starter");
    EXPECT_EQ(game.TextOf("Shop/offer_starter/Rewards"), "400 120 ×5 ×2");
    game.TapOn("Shop/offer_starter/Buy");
    // The same four rewards as on the card, but the reward window lists gems before coins.
    EXPECT_EQ(TakeRewards(game), "120 400 ×5 ×2");
    EXPECT_FALSE(game.Sees("Shop/offer_starter"));
}

TEST_F(ShopWindow, AnExpiredOfferStaysUntilTheNextPurchase) {
    EnterShop(27);
    game.TapOn("Shop/Tabs/Offers");
    game.LeaveFor(engine::TimeSpan::Days(4));
    game.Run(2);
    // Makes sure the four days really ended the offer; otherwise the card still being there would
    // prove nothing.
    ASSERT_FALSE(game.Get<economy::offers::IOffersFacade>().IsOfferActive("starter"));
    // An open shop does not take a card away when its offer runs out. The next completed purchase,
    // even of something else, brings the cards up to date.
    EXPECT_TRUE(game.Sees("Shop/offer_starter"));
    game.TapOn("Shop/chest_daily/Buy");
    TakeRewards(game, "ChestReward");
    EXPECT_FALSE(game.Sees("Shop/offer_starter"));
}

TEST_F(ShopWindow, ASecondTabIsReachedByTheCardForMoreOffers) {
    EnterMenu();
    // The tab is added before the shop opens. With a second tab present the first one gets a card
    // that leads to it.
    Tabs().push_back({.id = "more", .categories = {{.id = "extra", .products = {{.id = "pack_hint"}}}}});
    game.TapOn("MainMenu/Gems");
    game.TapOn("Shop/MoreOffers");
    EXPECT_TRUE(game.Sees("Shop/pack_hint"));
    for (const char* gone : {"Shop/gems_small", "Shop/MoreOffers", "Shop/Tabs/Gems"})
        EXPECT_FALSE(game.Sees(gone)) << gone;
    // Going to the second tab is reported as another opening of the store, so two events are
    // expected for one visit.
    EXPECT_EQ(Heard(CustomEventTriggerType::StoreOpened).size(), 2u);
}

} // namespace
} // namespace feature_windows
