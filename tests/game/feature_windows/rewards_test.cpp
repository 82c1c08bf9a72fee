/*
 * Opens the reward windows one at a time in a running game and checks what each displays, what
 * reaches the balances and when. Most tests build a window model, open it by its scenario type,
 * close it by tap, back button or TakeRewards, and then read currencies, boosters and reported
 * events. A second group leaves debts behind, either as started reward transactions or as store
 * payments cut off by a kill, and checks that they are paid out later. The last test calls the
 * placement function for preview bubbles directly, without a game.
 */
#include "engine/base/text.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/feature_windows/api/reward_windows.h"
#include "game/feature_windows/purchases/selling_scenario.h"
#include "game/feature_windows/reward_previews/bubble_window.h"
#include "game/shop/api/store.h"
#include "tests/game/economy/stuck_chest.h"
#include "tests/game/feature_windows/shopper.h"
#include "tests/game/played_level.h"

namespace feature_windows {
namespace {

using testing::ElementsAre;

// The amounts are picked for their formatting: 1250 needs a thousands gap, which the reward list
// writes as a space tag, 7 stays bare, and a booster gets a multiplication sign, so 3 hints read
// ×3.
const RewardModel coins{"", "profile.coins", 1250}, gems{"", "profile.gems", 7}, hints{"", "booster.hint", 3};
const std::string amounts = "1<space=0.1em>250 7 ×3";

struct RewardWindows : Shopper {
    // With process_rewards set the scenario credits the rewards itself. A model without it only
    // displays them, which other tests use to show that a balance stays at 0.
    static RewardWindowScenarioModel ToGrant(std::vector<RewardModel> rewards) {
        return {.rewards = {std::move(rewards)}, .process_rewards = true};
    }
    bool Flies() { return game.Sees("UiParticlesEffectCanvas"); }
    bool IsBoardDrawn() { return game.Get<render::IGameRenderManager>().LocationCamera().IsEnabled(); }
    // Adds up the stock of every booster type, because a chest draws its boosters and a test can
    // foretell how many come but not which.
    int Boosters() {
        int count = 0;
        for (const auto type : economy::boosters::BoosterUtils::AllBoosterTypes)
            count += game.Get<economy::boosters::IBoosterStorageFacade>().GetAmount(type);
        return count;
    }
    auto& Ungiven() { return game.Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>(); }
    // Starts the payment through the product's first purchase method, so no shop or waiting window
    // takes part and the outcome has to be picked up elsewhere.
    void Order(const std::string& product) {
        game.Get<shop::IStoreFacade>().StoreManager()->Get(product)->PurchaseMethods()[0]->InitiatePurchase({});
    }
    // The store hands the payments out only after the next start.
    void PayAndBeKilled(const std::vector<std::string>& products) {
        // The settings and orders come after the in-app products are ready, and the three seconds
        // before the kill let the orders reach the store. Start does not wait for the store again,
        // so a caller may act before the payments arrive.
        WaitForInApps(game);
        Store() = {.asks_player = false, .outcome = StoreOutcome::AtNextStart};
        for (const std::string& product : products) Order(product);
        game.Run(3);
        game.Kill();
        game.Start();
    }
    // Unlike PayAndBeKilled alone, this returns once the store has started again and had a second
    // to deliver, so the payments can already be read as uncompleted purchases.
    void StartWithPaymentsFor(const std::vector<std::string>& products) {
        PayAndBeKilled(products);
        WaitForInApps(game);
        game.Run(1);
    }
};

TEST_F(RewardWindows, CoinsAndGemsFlyToPanelsThatShowTheNewBalance) {
    game.Open(ScenarioType::Rewards, ToGrant({coins, gems, hints}));
    ExpectWindow(game, "Rewards");
    game.Run(1);
    // The panels cover only coins and gems, and they already hold the final sums before anything
    // flies. Hints have no panel here and are checked in storage at the end.
    EXPECT_EQ(game.TextOf("Rewards/Hud"), "1250 7");
    game.TapOn("Rewards/Shade");
    game.Run(0.3f);
    EXPECT_TRUE(Flies());
    game.Run(1.5f);
    EXPECT_EQ(game.TopWindow(), "");
    EXPECT_EQ(std::tuple(CoinsOf(game), GemsOf(game), Hints()), std::tuple(1250, 7, 3));
}

TEST_F(RewardWindows, ARewardThatIsNotShownIsGrantedAllTheSame) {
    // Only the group "profile" is declared as displayable, so booster.hint drops out of the
    // window's text while its grant must still go through.
    game.Get<economy::rewards::IRewardDependenciesManager>().Initialize({}, {.reward_groups = {"profile"}});
    game.Open(ScenarioType::Rewards, ToGrant({gems, hints}));
    EXPECT_EQ(TakeRewards(game), "7");
    EXPECT_EQ(Hints(), 3);
}

TEST_F(RewardWindows, AnyNumberOfRewardsFindsItsArrangement) {
    // A count without an arrangement of its own takes a larger one: 2 gems are laid out in "Three"
    // and must read "7 7", with no text from the unused place. From 7 on "Many" takes over.
    for (const auto& [count, arrangement] : {std::pair(1, "One"), {2, "Three"}, {4, "Four"}, {6, "Six"}, {7, "Many"}}) {
        game.Open(ScenarioType::Rewards, RewardWindowScenarioModel{.rewards = {std::vector(count, gems)}});
        ExpectWindow(game, "Rewards");
        EXPECT_EQ(game.TextOf(std::string("Rewards/") + arrangement),
                  engine::Joined(std::vector<std::string>(count, "7"), " "));
        game.PressBack();
        game.Settle();
    }
    // None of the five models asked for processing, so the windows may not have credited a single
    // gem.
    EXPECT_EQ(GemsOf(game), 0);
}

TEST_F(RewardWindows, WithoutARewardToShowOnlyTheBackdropOpens) {
    for (const ScenarioType type : {ScenarioType::Rewards, ScenarioType::ChestReward}) {
        // The same empty model serves both types. Two windows open but only one chest event is
        // heard, with the fallback name "unknown" and an empty reason.
        game.Open(type, ChestRewardWindowScenarioModel{});
        game.Run(1);
        EXPECT_EQ(game.TopWindow(), "SuccessfulPurchase");
        game.TapOn("SuccessfulPurchase/Shade");
        EXPECT_EQ(game.TopWindow(), "");
    }
    EXPECT_THAT(Heard(CustomEventTriggerType::LootboxOpenedInternal),
                ElementsAre(R"({"count":1,"reason":"","name":"unknown"})"));
}

TEST_F(RewardWindows, ChestsAreOpenedOnceAndTheBoardIsDrawnAgainAfterThem) {
    auto model = ChestRewardWindowScenarioModel::ToOpen({"daily", "daily"}, {}, "gift");
    model.process_rewards = true;
    game.Open(ScenarioType::ChestReward, model);
    game.Run(1);
    // One second in, both chests have already paid out one booster each, while the report is held
    // back until the window is done.
    EXPECT_EQ(Boosters(), 2);
    EXPECT_FALSE(IsBoardDrawn());
    EXPECT_TRUE(Heard(CustomEventTriggerType::LootboxOpenedInternal).empty());
    TakeRewards(game, "ChestReward");
    EXPECT_TRUE(IsBoardDrawn());
    // Two chests of one name make a single event with a count of 2, not two events.
    EXPECT_THAT(Heard(CustomEventTriggerType::LootboxOpenedInternal),
                ElementsAre(R"({"count":2,"reason":"gift","name":"daily"})"));
}

TEST_F(RewardWindows, AChestThatWasGrantedShowsItsContentsSummedUp) {
    // The 30 coins occur twice and must appear once as 60. The chest entry itself gets no text,
    // and since processing is not requested the coins stay at 0.
    const RewardModel drawn{"profile", "coins", 30};
    game.Open(
        ScenarioType::ChestReward,
        ChestRewardWindowScenarioModel{{.rewards = {{{"chest", "oak", 1}, drawn, {"booster", "hint", 1}, drawn}}}});
    EXPECT_EQ(TakeRewards(game, "ChestReward"), "60 ×1");
    EXPECT_EQ(CoinsOf(game), 0);
}

TEST_F(RewardWindows, AWindowThatClosesByItselfCanBeSkippedOnceItsRewardsHaveAppeared) {
    game.Open(ScenarioType::RewardsAutoFlow, ToGrant({coins, gems, hints}));
    // Pressed straight after opening, before the rewards have appeared, the back button must have
    // no effect; the list is still there on the next line.
    game.PressBack();
    EXPECT_EQ(game.TextOf("RewardsAutoFlow/Rewards"), amounts);
    ASSERT_TRUE(game.RunUntil([&] { return Flies(); }, 3));
    // In this window the panels still show the old balance when the flight starts, unlike the
    // Rewards window, where they show the new one beforehand.
    EXPECT_EQ(game.TextOf("RewardsAutoFlow/Hud"), "0 0");
    EXPECT_TRUE(game.RunUntil([&] { return !game.Sees("RewardsAutoFlow"); }, 3));

    game.Run(2);
    game.Open(ScenarioType::RewardsAutoFlow, ToGrant({gems}));
    // After 0.6 seconds the gems have appeared, so the tap counts as a skip: 0.3 seconds later
    // neither window nor particles remain. The balance is 7 from the first window plus 7 from this
    // one.
    game.Run(0.6f);
    game.TapOn("RewardsAutoFlow/Shade");
    game.Run(0.3f);
    EXPECT_FALSE(game.Sees("RewardsAutoFlow") || Flies());
    EXPECT_EQ(GemsOf(game), 14);
    // Skipping the flight must not leave its rewards parked in the deferred storage.
    EXPECT_TRUE(game.Get<economy::rewards::IRewardDeferredStorage>().IsEmpty());
}

// --- what was won and never given ---

TEST_F(RewardWindows, UngivenChestsAndRewardsComeOneAfterAnotherEachOnce) {
    // Started transactions count as owed until they are completed. The chest is added last but
    // shown first, and the entry with the reason "FacebookInvite" is passed over by this scenario.
    Ungiven().StartRewardTransaction(gems, {}, "first");
    Ungiven().StartRewardTransaction(coins, {}, "FacebookInvite");
    Ungiven().StartRewardTransaction(gems, {}, "second");
    Ungiven().StartChestRewardTransaction("oak", {}, "chest");
    game.Open(ScenarioType::ProcessUngivenRewards);
    // The chest's entry is cleared as soon as its window opens, not when the player closes it, so
    // a kill in between cannot pay it twice. The gems behind it are still untouched.
    EXPECT_TRUE(Ungiven().UngivenChestRewards().empty());
    EXPECT_EQ(GemsOf(game), 0);
    TakeRewards(game, "ChestReward");
    EXPECT_THAT(Boosters(), testing::AnyOf(6, 7));
    // Each reward is credited when its own window opens: the balance is 7 under the first and 14
    // under the second, before either is closed.
    for (const int expected : {7, 14}) {
        EXPECT_EQ(GemsOf(game), expected);
        ExpectWindow(game, "Rewards");
        game.PressBack();
        game.Run(0.5f);
    }
    EXPECT_EQ(game.TopScenario(), "Opener");
    // The entry left over is the coins of "FacebookInvite".
    EXPECT_EQ(Ungiven().UngivenRewards().size(), 1u);
}

TEST_F(RewardWindows, AChestThatFailsToOpenIsNotLost) {
    Ungiven().StartChestRewardTransaction("oak", {}, "chest");
    auto& rewards = game.Get<economy::rewards::IRewardsManager>();
    // The chest that fails is registered under the reward name chest.oak, so granting the owed
    // "oak" chest runs into it and logs the expected error.
    rewards.Register(std::make_shared<economy::rewards::StuckChest>("chest.oak"));
    game.ExpectError("stuck lid");
    game.Open(ScenarioType::ProcessUngivenRewards);
    EXPECT_EQ(game.TopScenario(), "Opener");
    // Another reward is granted successfully after the failure, and the owed chest must still be
    // on the list afterwards.
    rewards.ProcessReward(gems, {});
    EXPECT_EQ(Ungiven().UngivenChestRewards().size(), 1u);
}

TEST_F(RewardWindows, APaymentOfTheLastRunIsShownOnTheMenuOrOnTheWayToTheNextLevel) {
    EnterMenu(4);
    for (const bool plays_at_once : {false, true}) {
        SCOPED_TRACE(plays_at_once);
        PayAndBeKilled({"gems_small"});
        game.TapOn("StartGame/Play");
        ExpectWindow(game, "MainMenu");
        // Guards the setup: the menu has to be reached before the store is ready, otherwise the
        // payment would not arrive late and neither path would be tested.
        EXPECT_FALSE(game.Get<shop::IStoreFacade>().IsInAppsReady());
        if (plays_at_once) {
            game.TapOn("MainMenu/Play");
            game.TapOn("StartLevel/Play");
            SolveLevel(game);
            game.TapOn("WinLevel/Next");
        }
        EXPECT_EQ(TakeRewards(game), "50");
        // The reward window opens on top of what was coming anyway: the menu if the player waited
        // there, the next level's start window if he had gone on playing.
        ExpectWindow(game, plays_at_once ? "StartLevel" : "MainMenu");
    }
}

TEST_F(RewardWindows, APaymentThatComesAfterALateRefusalWaitsOnlyForTheFinger) {
    EnterMenu();
    Store().outcome = StoreOutcome::Failure;
    Store().seconds_to_answer = 200;
    Order("gems_small");
    // The refusal takes 200 seconds, so 210 let it arrive long after the order. Assigning a whole
    // new value to Store() below also drops that delay for the second order.
    game.Run(210);
    Store() = {.asks_player = false, .outcome = StoreOutcome::Deferred};
    Order("gems_medium");
    auto& fingers = game.World().Part<engine::input::Input>();
    // The finger stays down, even after a drag, for 21 seconds in all. The payment is recorded as
    // uncompleted in that time, but its window may open only after the release.
    fingers.Press({540, 900});
    game.Run(1);
    fingers.Move({540, 600});
    game.Run(20);
    EXPECT_EQ(game.TopScenario(), "MainMenu");
    EXPECT_TRUE(Ungiven().HasUncompletedPurchases());
    fingers.Release();
    EXPECT_EQ(TakeRewards(game), "275");
}

TEST_F(RewardWindows, WhatCannotBeGivenIsNotTriedAgainWhileThePlayerStaysInTheMenu) {
    EnterMenu();
    game.Get<economy::rewards::IRewardsManager>().Register(
        std::make_shared<economy::rewards::StuckChest>("profile.gems"));
    game.ExpectError("stuck lid");
    // Every failed grant leaves a log line with this text, so counting the lines counts the
    // attempts.
    const auto tries = [this] {
        return std::ranges::count_if(game.log.Lines(),
                                     [](const auto& line) { return line.text.find("stuck lid") != line.text.npos; });
    };
    Ungiven().StartRewardTransaction(gems, {}, "FacebookInvite");
    Store().outcome = StoreOutcome::Deferred;
    Order("gems_small");
    ASSERT_TRUE(game.RunUntil([&] { return tries() > 0; }, 20));
    game.Run(1);
    // The count is taken a second after the first failure, so attempts for both debts, the owed
    // gems and the payment, can be in it. Five more seconds in the menu may add none.
    const auto tries_before = tries();
    game.Run(5);
    EXPECT_EQ(tries(), tries_before);
}

TEST_F(RewardWindows, APurchaseThatWasCompletedMeanwhileIsPassedOver) {
    StartWithPaymentsFor({"gems_small", "gems_medium"});
    game.Open(ScenarioType::ProcessUngivenRewards);
    // The scenario already runs with both payments when one is completed behind its back. The
    // total of 325 is 50 plus 275, so neither is lost or credited twice.
    Ungiven().ProcessUncompletedPurchase(Ungiven().UncompletedPurchases().at(0));
    TakeRewards(game);
    EXPECT_EQ(game.TopScenario(), "Opener");
    EXPECT_EQ(GemsOf(game), 325);
}

TEST_F(RewardWindows, APurchaseThatCannotBeGivenKeepsNoOtherWaiting) {
    StartWithPaymentsFor({"no_ads", "gems_medium"});
    // The payment for no_ads gets stuck on its own reward name, while the 275 gems of the other
    // payment are still handed out.
    game.Get<economy::rewards::IRewardsManager>().Register(
        std::make_shared<economy::rewards::StuckChest>("Advertisement.ad.disable"));
    game.ExpectError("stuck lid");
    game.Open(ScenarioType::ProcessUngivenRewards);
    EXPECT_EQ(TakeRewards(game), "275");
    EXPECT_EQ(game.TopScenario(), "Opener");
}

TEST_F(RewardWindows, TwoPaymentsThatAreGrantedTogetherAreShownAsTheirSum) {
    WaitForInApps(game);
    const auto product = game.Get<shop::IStoreFacade>().StoreManager()->Get("gems_small");
    const RewardModel once = product->Rewards().rewards.at(0);
    // The purchase result carries the product's 50 gems twice, as when an older payment is settled
    // along with a new one. The window must show one sum, 100, not "50 50".
    const auto [type, model] =
        purchases::RewardScenarioOf({*product, {{once, once}}, *product->PurchaseMethods()[0], true}, {});
    game.Open(type, model);
    EXPECT_EQ(TakeRewards(game), "100");
}

// --- bubbles ---

TEST(BubbleWindow, OpensTowardsTheFreeSideOfTheScreen) {
    using enum economy::rewards::RewardPreviewOrientation;
    using Half = BubbleWindowVerticalOrientationType;
    // Calls the placement with a fixed screen of 900 by 1601, so the cases below differ only in
    // the point and in the two optional wishes.
    const auto at = [](float x, float y, Half half = Half::Undefined, std::optional<bool> is_top = {}) {
        return reward_previews::GetRewardPreviewOrientation({.bubble_vertical_orientation = half, .is_top = is_top},
                                                            {x, y}, {900, 1601});
    };
    // These two points sit on either side of both borders: x 300 still belongs to the left third
    // and 301 to the middle, y 800 gives Top and 799 gives Bottom.
    EXPECT_EQ(at(300, 800), TopLeft);
    EXPECT_EQ(at(301, 799), BottomCenter);
    // A wish outranks the position. At y 1500 the position alone gives Top, but is_top set to
    // false turns it to Bottom; the next two cases do the same with the half.
    EXPECT_EQ(at(601, 1500, Half::Undefined, false), BottomRight);
    EXPECT_EQ(at(601, 100, Half::Top), TopRight);
    EXPECT_EQ(at(100, 1500, Half::Bottom), BottomLeft);
    // Setting is_top to true does not force Top: at y 100 the position still decides for Bottom.
    EXPECT_EQ(at(450, 100, Half::Undefined, true), BottomCenter);
}

} // namespace
} // namespace feature_windows
