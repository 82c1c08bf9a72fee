#include "game/economy/api/offers.h"

#include "engine/data/json.h"
#include "engine/device/device.h"
#include "game/app/api/choose_progress.h"
#include "game/economy/api/laddered_offer.h"
#include "game/feature_windows/api/buy_booster.h"
#include "game/screens/api/offer.h"
#include "game/shop/api/store.h"
#include "game/shop/api/store_manager.h"
#include "game/sudoku/api/campaign.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/ads/watching.h"
#include "tests/game/feature_windows/shopper.h"
#include "tests/game/played_level.h"

namespace feature_windows {
namespace {

using economy::boosters::BoosterType;
using testing::Contains;
using testing::HasSubstr;

// Every test of this fixture starts with the starter offer already open. Level 27 is past level
// 26, at which the last booster of that offer opens.
struct OfferWindow : Shopper {
    OfferWindow() {
        EnterMenu(27);
        game.TapOn("MainMenu/Offers/starter");
        ExpectWindow(game, "Offer");
    }
};

TEST_F(OfferWindow, SellsItsOfferAndThenCloses) {
    EXPECT_EQ(game.TextOf("Offer/Rewards"), "x120 400 ×5 ×2");
    EXPECT_THAT(game.TextOf("Offer/Buy"), HasSubstr("1.99"));
    EXPECT_THAT(Heard(CustomEventTriggerType::WindowActivated),
                Contains(R"({"scene_name":"starter","scene_from":"Offer","window_type":"popup"})"));
    game.TapOn("Offer/Buy");
    TakeRewards(game);
    EXPECT_EQ(game.TopScenario(), "MainMenu");
    // The menu shows coins before gems, so the 400 and 120 stand the other way round than in the
    // offer.
    EXPECT_EQ(game.TextOf("MainMenu/Hud"), "400 120");
    EXPECT_FALSE(game.Sees("MainMenu/Offers/starter"));
}

TEST_F(OfferWindow, HasNoIconWhenTheServerHasTakenItsProductOutOfTheShop) {
    game.PressBack();
    // The product is removed on the server, so the game has to be killed and started again to read
    // the changed configuration.
    game.Get<stand_ins::backend::Backend>().GetState().Change("base_configs")["store_config"] =
        engine::ReadJson(R"({"products": []})");
    game.Run(1);
    game.Kill();
    game.Start();
    game.TapOn("StartGame/Play");
    ExpectWindow(game, "MainMenu");
    // The offer itself must still be running; otherwise the missing icon would prove nothing about
    // the missing product.
    ASSERT_TRUE(game.Get<economy::offers::IOffersFacade>().IsOfferActive("starter"));
    EXPECT_FALSE(game.Sees("MainMenu/Offers/starter"));
}

TEST_F(OfferWindow, RepeatsThePurchaseWhenTheNetworkIsBack) {
    engine::device::SetReachability(engine::device::Reachability::None);
    game.TapOn("Offer/Buy");
    ExpectWindow(game, "ConnectionLost");
    // Takes the forced state of the network away again, so the retry can reach the store.
    engine::device::SetReachability(std::nullopt);
    game.Run(6);
    game.TapOn("ConnectionLost/Retry");
    TakeRewards(game);
    EXPECT_EQ(GemsOf(game), 120);
}

TEST_F(OfferWindow, ShowsRewardsThatCameMeanwhileBeforeItRepeatsThePurchase) {
    engine::device::SetReachability(engine::device::Reachability::None);
    game.TapOn("Offer/Buy");
    ExpectWindow(game, "ConnectionLost");
    engine::device::SetReachability(std::nullopt);
    // Another purchase is started past the window while the offer waits for its retry. Its 50 gems
    // must be handed out on their own and first, not mixed with the offer's rewards.
    game.Get<shop::IStoreFacade>().StoreManager()->Get("gems_small")->PurchaseMethods()[0]->InitiatePurchase({});
    game.Run(6);
    game.TapOn("ConnectionLost/Retry");
    EXPECT_EQ(TakeRewards(game), "50");
    EXPECT_EQ(TakeRewards(game), "120 400 ×5 ×2");
    EXPECT_EQ(game.TopScenario(), "MainMenu");
}

TEST_F(OfferWindow, HandsOutAPaymentThatCameAfterTheTimeOutWhenItIsBoughtAgain) {
    // The store answers so late that the window for the time-out appears first. The payment
    // arrives in the 30 seconds after that window is closed.
    Store().seconds_to_answer = 200;
    game.TapOn("Offer/Buy");
    game.RunUntil([&] { return game.Sees("StoreTimeout"); }, 200);
    game.PressBack();
    game.Run(30);
    game.TapOn("Offer/Buy");
    EXPECT_EQ(TakeRewards(game), "120 400 ×5 ×2");
    EXPECT_EQ(game.TopScenario(), "MainMenu");
    // There is one payment for two taps on Buy: the second tap hands out what was already paid and
    // does not charge again.
    EXPECT_EQ(game.Get<stand_ins::store::Store>().Payments().size(), 1u);
}

TEST_F(OfferWindow, StaysOpenWhenItsOfferExpires) {
    game.LeaveFor(engine::TimeSpan::Days(4));
    game.Run(2);
    // Makes sure that the offer has really run out, so the open window is not just one whose time
    // is left.
    ASSERT_FALSE(game.Get<economy::offers::IOffersFacade>().IsOfferActive("starter"));
    EXPECT_EQ(game.TopWindow(), "Offer");
}

TEST_F(OfferWindow, ATappedRewardSaysWhatItIsGoodFor) {
    game.TapOn("Offer/Few/Tap");
    game.Run(0.5f);
    EXPECT_EQ(game.TextOf("Offer/Description"), "Fills in one cell in every box.");
    // The tap that closes the preview buys nothing.
    game.TapOn("Offer/Buy");
    game.Run(0.5f);
    EXPECT_FALSE(game.Sees("Offer/Description"));
    EXPECT_EQ(game.TopWindow(), "Offer");
}

TEST_F(OfferWindow, DoesNotOpenForAnOfferThatIsNotKnown) {
    game.PressBack();
    game.Settle();
    game.ExpectError("no_such_offer");
    // The scenario ends without a window and leaves the one that opened it on top.
    game.Open(ScenarioType::Offer, screens::OfferWindowScenarioModel{"no_such_offer"});
    EXPECT_EQ(game.TopScenario(), "Opener");
}

TEST_F(Shopper, AnOfferOfOneRewardOpensWithItsPrice) {
    EnterMenu(27);
    const auto product = game.Get<shop::IStoreFacade>().StoreManager()->Get("offer_starter");
    // Cuts the rewards of the store's own product down to the first, before the window reads them.
    // The purchase uses the same list, so just the 120 gems are given below.
    const_cast<economy::rewards::RewardsModel&>(product->Rewards()).rewards.resize(1);
    // A count of one is reported as an error, yet the window must open, show its price and sell.
    game.ExpectError("Invalid rewards count");
    game.TapOn("MainMenu/Offers/starter");
    ExpectWindow(game, "Offer");
    game.Run(1);
    game.SavePicture("offer_of_one_reward");
    EXPECT_THAT(game.TextOf("Offer/Buy"), HasSubstr("1.99"));
    game.TapOn("Offer/Buy");
    EXPECT_EQ(TakeRewards(game), "120");
}

TEST_F(Shopper, FastTapsOnAFreeOfferTakeItOnce) {
    EnterMenu(10); // two harvests are due
    const auto tap_fast = [&](const std::string& button) {
        // The place is read once, so the taps go on at the same point after the button has gone.
        // Thirty taps at a tenth of a second last three seconds and run into whatever comes next.
        const engine::Vector2 place = game.PlaceOf(*game.Find(button));
        for (int tap = 0; tap < 30; ++tap) {
            game.Tap(place);
            game.Run(0.1f);
        }
        game.Run(3);
    };
    game.TapOn("MainMenu/Offers/harvest");
    ExpectWindow(game, "Offer");
    tap_fast("Offer/Buy");
    // One harvest is worth 100 coins, so a second one taken by the later taps would show as 200.
    EXPECT_EQ(CoinsOf(game), 100);
    EXPECT_EQ(game.TopScenario(), "MainMenu");

    // The second harvest is not offered at once. After ten minutes it is activated and then taken
    // in the shop, where the same fast taps must again bring 100 and no more.
    game.LeaveFor(engine::TimeSpan::Minutes(10));
    game.Get<economy::offers::IOffersFacade>().TryActivateOffers();
    game.Run(1.1f);
    game.TapOn("MainMenu/Gems");
    FindInShop(game, "Offers", "harvest");
    tap_fast("Shop/harvest/Buy");
    EXPECT_EQ(CoinsOf(game), 200);
}

struct LadderWindow : Shopper {
    // Of each step from the first: Received, Current or Unavailable.
    std::string States() {
        std::string letters;
        for (int step = 1; step <= 5; ++step)
            for (const std::string state : {"Received", "Current", "Unavailable"})
                if (game.Sees("LadderedOffer/Step" + engine::ToText(step) + "/" + state)) letters += state[0];
        return letters;
    }
};

TEST_F(LadderWindow, IsClimbedByAdvertisementsAndBeginsAgainTheNextDay) {
    EnterMenu(15);
    game.TapOn("MainMenu/LadderedOffer");
    // A smaller y is lower on the screen, so the ladder is climbed from the bottom up.
    EXPECT_LT(game.PlaceOf(*game.Find("Step1")).y, game.PlaceOf(*game.Find("Step5")).y);
    game.TapOn("LadderedOffer/Watch");
    // Leaving the advertisement early earns nothing, which is why the first state in the loop is
    // still CUUUU.
    game.TapOn("StandInPanel/Leave");
    game.Run(2);
    // Each state is the one before the next advertisement, and a watched one moves the current
    // step up by one.
    for (const char* states : {"CUUUU", "RCUUU", "RRCUU", "RRRCU", "RRRRC"}) {
        EXPECT_EQ(States(), states);
        game.TapOn("LadderedOffer/Watch");
        ads::WatchAd(game);
        game.Run(2);
    }
    EXPECT_EQ(States(), "RRRRR");
    EXPECT_EQ(game.TextOf("MainMenu/Hud"), "75 5");
    EXPECT_TRUE(game.Sees("LadderedOffer/Timer") && !game.Sees("LadderedOffer/Watch"));

    game.LeaveFor(engine::TimeSpan::Days(1));
    game.Run(2);
    EXPECT_EQ(States(), "CUUUU");
}

TEST_F(LadderWindow, AChestAsAPrizeShowsWhatItMayHold) {
    auto& ladder = game.Get<economy::gifts::ILadderedOfferFacade>();
    // The condition is never true, so the only step stays unavailable. Its chest must show its
    // content even so.
    ladder.Initialize({.availability_condition = {"false"}, .rewards = {{.reward_model = {"chest", "oak", 1}}}});
    game.Open(ScenarioType::LadderedOffer);
    EXPECT_EQ(States(), "U");
    game.TapOn("LadderedOffer/Step1");
    game.Run(0.5f);
    EXPECT_EQ(game.TextOf("LadderedOffer/Chest"), "100 ×3 ×3 ×3 ×3 ×1");
    game.SavePicture("chest_preview");
}

TEST_F(Shopper, APrizeOnTheWheelSaysWhatItIs) {
    EnterMenu(40);
    game.TapOn("MainMenu/DailySpin");
    // A tap on a sector describes the prize and needs no turn of the wheel.
    game.TapOn("DailySpin/Sector1/Tap");
    game.Run(0.5f);
    EXPECT_NE(game.TextOf("DailySpin/Description"), "");
    game.SavePicture("wheel_preview");
}

struct BuyBoosterWindow : Shopper {
    void WantHintInLevel() {
        OpenLevel(game, 13);
        game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(BoosterType::Hint);
        // The hints are emptied after the unlocking, so the tap on the button finds none and opens
        // the window instead of using one.
        game.Get<economy::boosters::IBoosterStorageFacade>().Reset(BoosterType::Hint, {});
        game.TapOn("Game/Boosters/Hint");
        ExpectWindow(game, "BuyBooster");
    }
};

TEST_F(BuyBoosterWindow, TakesGemsForALampAndRemembersNotToAsk) {
    // Exactly the price of one lamp in gems. Afterwards there are 0 gems and still 500 coins,
    // which shows that the right purse has paid.
    SetMoney(game, 500, 12);
    auto& boosters = game.Get<economy::boosters::IBoosterStorageFacade>();
    game.Open(ScenarioType::BuyBooster, BuyBoosterWindowScenarioModel{BoosterType::MagicLamp});
    game.TapOn("BuyBooster/DoNotAsk");
    game.TapOn("BuyBooster/BuyForGems");
    EXPECT_TRUE(game.ResultOf<BuyBoosterWindowScenarioResult>()->bought);
    EXPECT_EQ(std::tuple(CoinsOf(game), GemsOf(game), boosters.GetAmount(BoosterType::MagicLamp)),
              std::tuple(500, 0, 1));
    EXPECT_TRUE(boosters.DoNotAskBeforeBuyBooster(BoosterType::MagicLamp));

    game.Open(ScenarioType::BuyBooster, BuyBoosterWindowScenarioModel{BoosterType::Hint});
    game.PressBack();
    EXPECT_FALSE(game.ResultOf<BuyBoosterWindowScenarioResult>()->bought);
    // The tick belongs to one kind of booster: it was set for the lamp, so the hint must still
    // ask.
    EXPECT_FALSE(boosters.DoNotAskBeforeBuyBooster(BoosterType::Hint));
}

TEST_F(BuyBoosterWindow, AsksAgainWhenThePlayerHasTakenBackHisTick) {
    SetMoney(game, 500, 0);
    WantHintInLevel();
    // The first tap sets the tick and the second removes it, so closing the window must leave the
    // question switched on.
    for (int taps = 0; taps < 2; ++taps) game.TapOn("BuyBooster/DoNotAsk");
    game.TapOn("BuyBooster/Close");
    ExpectWindow(game, "Game");
    game.TapOn("Game/Boosters/Hint");
    ExpectWindow(game, "BuyBooster");
    // The coins would have paid for a hint, so an unchanged purse shows that none was bought
    // without asking.
    EXPECT_EQ(CoinsOf(game), 500);
}

TEST_F(BuyBoosterWindow, SellsNoneToAPlayerWhoComesBackWithSomeFromTheShop) {
    // There are no coins, so the button for coins leads to the shop, where the gems pay for the
    // coins and these for a pack of hints.
    SetMoney(game, 0, 50);
    WantHintInLevel();
    game.TapOn("BuyBooster/BuyForCoins");
    TapBuy(game, "Coins", "coins_large");
    TakeRewards(game);
    TapBuy(game, "Boosters", "pack_hint");
    TakeRewards(game);
    game.TapOn("Shop/Close");
    ExpectWindow(game, "Game");
    // On the way back the first purchase is not made up for: the player has hints now, and 380
    // coins stay untouched.
    EXPECT_EQ(std::pair(Hints(), CoinsOf(game)), std::pair(5, 380));

    const auto cells = UnsolvedCells(game).size();
    game.TapOn("Game/Boosters/Hint");
    WaitForBoard(game);
    // The hint fills one cell and comes from the stock: 5 become 4, and the coins do not change.
    EXPECT_EQ(std::tuple(UnsolvedCells(game).size(), Hints(), CoinsOf(game)), std::tuple(cells - 1, 4, 380));
}

TEST_F(Shopper, TheHelpDeskOpensOverATimeOutAndOverTheChoiceOfProgress) {
    for (const auto& [scenario, window] :
         {std::pair(ScenarioType::PurchaseTimeout, "StoreTimeout"), {ScenarioType::ChooseProgress, "ChooseProgress"}}) {
        game.Open(scenario);
        game.TapOn(std::string(window) + "/Support");
        EXPECT_TRUE(game.RunUntil([&] { return game.Sees("StandInPanel"); }, 2)) << window;
        game.PressBack();
        game.Run(1);
        EXPECT_FALSE(game.Sees("StandInPanel"));
        // The help desk lies over the window, and Back closes just the help desk.
        EXPECT_EQ(game.TopWindow(), window);
        game.PressBack();
        game.Settle();
    }
}

// Each parameter pairs the button to tap with the level that the reward's text must name
// afterwards.
struct ProgressWindows : Shopper, testing::WithParamInterface<std::tuple<const char*, const char*>> {};

TEST_P(ProgressWindows, NeedAChoiceAndRewardIt) {
    const auto [button, level] = GetParam();
    // ResetToLevel(3) is shown to the player as level 4, which is the text expected for the
    // current progress.
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(3);
    game.Get<app::choose_progress::IChooseProgressModuleFacade>().Reset();
    SetEarlierProgress(game, 400);
    game.TapOn("StartGame/Play");
    ExpectWindow(game, "ChooseProgress");
    EXPECT_EQ(game.TextOf("ChooseProgress/Earlier/Label"), "Level 300");
    // Back must not get around the choice: the window stays and its buttons still work.
    game.PressBack();
    game.TapOn(std::string("ChooseProgress/") + button);
    ExpectWindow(game, "ChooseProgressReward");
    EXPECT_THAT(game.TextOf("ChooseProgressReward/Text"), HasSubstr(level));
    game.TapOn("ChooseProgressReward/Take");
    game.Run(2);
    EXPECT_EQ(game.TextOf("MainMenu/Coins"), "200");
    // The attempt to go back must not count as a second showing, and one tap is one click.
    EXPECT_EQ(Heard(CustomEventTriggerType::ChooseProgressWindowShown).size(), 1u);
    EXPECT_EQ(Heard(CustomEventTriggerType::ChooseProgressWindowButtonClicked).size(), 1u);
}
// The campaign ends before the level of the earlier edition.
INSTANTIATE_TEST_SUITE_P(Each, ProgressWindows,
                         testing::Values(std::tuple("Current", "level 4."), std::tuple("Earlier", "level 300.")));

} // namespace
} // namespace feature_windows
