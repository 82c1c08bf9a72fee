// Purchases for money, from the tap to the reward.
#include "engine/data/json.h"
#include "engine/device/device.h"
#include "engine/files/files.h"
#include "game/ads/api/ad_manager.h"
#include "game/app/api/saving.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/shop/in_apps/in_app_manager.h"
#include "tests/game/economy/stuck_chest.h"
#include "tests/game/game_analytics/raisers/heard_events.h"
#include "tests/game/shop/shop_game.h"

namespace shop {
namespace {

using engine::outside::PurchaseFailureReason;
using stand_ins::store::PaymentState;
using store_library::TransactionStorage;
using testing::ElementsAre;
using testing::IsEmpty;
namespace fs = std::filesystem;

struct Money : testing::Test {
    // Leaves a payment of 50 gems that the game has not heard of yet.
    void PayAndBeKilled() {
        // The outcome has to be set before the tap. The two seconds let the order reach the store,
        // and the answer is held back until the start that Restart brings. After that the payment
        // is found among the uncompleted purchases, with its gems not yet given.
        game.Store().behaviour.outcome = StoreOutcome::AtNextStart;
        game.Buy("gems_small");
        game.Run(2);
        game.Restart();
    }
    static int PaidOnDisk() {
        // A separate storage object reads the file again, so the count shows what has been written
        // and not what the running game holds in memory.
        const auto transactions = TransactionStorage(true, {}).Load();
        return int(std::ranges::count_if(transactions, [](const auto& each) { return each->IsPaid(); }));
    }

    ShopGame game;
    // Must stay below game: members are initialised in the order of their declaration, and this
    // one reads the balance from the finished game before a test buys anything.
    const int gems = game.Gems();
};

TEST_F(Money, ThePlayerBuysGemsOnTheStoresPanelAndIsAPayerFromThenOn) {
    game_analytics::raisers::HeardEvents bus;
    bus.ListenTo(game.Get<game_foundation::custom_events::ICustomEventsManager>());
    game.Store().behaviour.asks_player = true;
    EXPECT_EQ(game.Price("gems_medium").GetPriceString(), "$4.99");

    game.Buy("gems_medium");
    game.TapOn("StandInPanel/Cancel");
    game.Run(1);
    EXPECT_THAT(game.TakeNews(), ElementsAre("started gems_medium", "failed gems_medium"));
    EXPECT_FALSE(game.Facade().IsPayer());
    // Drops what the cancelled attempt has raised, so that the exact match further down sees the
    // events of the successful purchase alone.
    bus.Forget();

    game.Buy("gems_medium");
    // The panel is not there 0.9 s after the tap but is at 1.5 s, so the store takes about a
    // second to respond. Other tests leave at least this much time after a tap.
    game.Run(0.9f);
    EXPECT_FALSE(game.Sees("StandInPanel"));
    game.Run(0.6f);
    EXPECT_EQ(game.TextOf("StandInPanel/Row0/Aside"), "$4.99");
    game.SavePicture("store_panel");
    game.TapOn("StandInPanel/Buy");
    game.Run(1);
    EXPECT_THAT(game.TakeNews(), ElementsAre("started gems_medium", "paid gems_medium"));
    EXPECT_THAT(bus.Take(game_analytics::raisers::Trigger::HardPurchase),
                ElementsAre(R"({"id":"gems_medium","price":"4.99","price_currency":"USD","price_number":"4.99",)"
                            R"("sku":"numbergrove_gems_medium","type":"Gems","result":true,"is_test_purchase":false,)"
                            R"("is_store_fault":false,"store_page":"None"})"));

    // The checks after the restart read loaded state: 275 gems for this product, and 499 cents,
    // which is the $4.99 of the panel. The cancelled attempt adds nothing to either.
    game.Restart();
    EXPECT_EQ(game.Gems(), gems + 275);
    EXPECT_TRUE(game.Facade().IsPayer());
    EXPECT_EQ(game.Facade().TotalPurchasesInCents(), 499);
    EXPECT_THAT(game.Manager().UncompletedPurchases(), IsEmpty());
}

TEST_F(Money, TheStoresPricesAreThoseOfTheConfig) {
    // With an empty list the loop below would pass without having compared a single price.
    ASSERT_THAT(game.Get<InAppManager>().AvailableProducts(), testing::Not(IsEmpty()));
    for (const InAppProductWithMetaModel& each : game.Get<InAppManager>().AvailableProducts())
        EXPECT_EQ(std::lround(each.NumericPrice() * 100), each.product.base_price_in_cents) << each.product.sku;
}

TEST_F(Money, EveryFailureIsReportedWithItsKindAndBlocksNothing) {
    // TakeNews hands over what has gathered since the last call, so each use sees one attempt
    // only. The match is exact: a missing "started" or a second "failed" breaks it, and a purchase
    // left waiting breaks the last check.
    const auto expect_failure = [&](const char* kind) {
        EXPECT_THAT(game.TakeNews(), ElementsAre("started gems_small", "failed gems_small")) << kind;
        EXPECT_EQ(game.FailureOf("gems_small"), kind);
        EXPECT_THAT(game.Manager().UncompletedPurchases(), IsEmpty());
    };
    game.Store().behaviour.outcome = StoreOutcome::Failure;
    // Goes through the enum values 0 to 7 with the same product, so each round also proves that
    // the failure before it does not block a new attempt. Only a purchase that is still pending
    // gets the extra word purchase_deferred.
    for (int reason = 0; reason < 8; ++reason) {
        game.Store().behaviour.failure_reason = PurchaseFailureReason(reason);
        game.Buy("gems_small");
        game.Run(1.5f);
        const bool is_pending = game.Store().behaviour.failure_reason == PurchaseFailureReason::ExistingPurchasePending;
        expect_failure(is_pending ? "purchase_result purchase_deferred" : "purchase_result");
    }

    engine::device::SetReachability(engine::device::Reachability::None);
    // No time passes between the tap and the check, so without a connection the attempt has to
    // fail within the call itself.
    game.Buy("gems_small");
    expect_failure("network_result");
    EXPECT_EQ(game.Price("gems_small").LastError(), "Please check your internet connection");
    // Ends the forced state. If it stayed, the attempts below would end as network failures before
    // they reached the store.
    engine::device::SetReachability(std::nullopt);

    game.Store().behaviour.outcome = StoreOutcome::NeverAnswers;
    game.Buy("gems_small");
    game.Run(2);
    // Brackets the time limit: after 2 + 170 = 172 s the attempt is still in progress, and after
    // 10 s more, at 182 s, it has failed with purchase_timeout.
    game.World().Step(170);
    EXPECT_EQ(game.Price("gems_small").State(), PurchaseStates::InProgress);
    game.Run(10);
    expect_failure("purchase_result purchase_timeout");

    game.Store().behaviour.outcome = StoreOutcome::Success;
    game.Buy("gems_small");
    game.Run(1.5f);
    EXPECT_EQ(game.Gems(), gems + 50);
    // A success also clears the failure kept for the product, which was purchase_timeout until
    // now.
    EXPECT_EQ(game.FailureOf("gems_small"), "");
}

TEST_F(Money, APurchaseOfAnEarlierRunWaitsAndIsGrantedForItsReason) {
    PayAndBeKilled();
    auto& ungiven = game.Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>();
    EXPECT_TRUE(ungiven.HasUncompletedPurchases());
    EXPECT_EQ(game.Gems(), gems);

    // Held as a value, because processing it takes it off the list it was read from and it is
    // still used afterwards.
    const UncompletedPurchaseData purchase = ungiven.UncompletedPurchases().at(0);
    ungiven.ProcessUncompletedPurchase(purchase);
    // The same purchase goes through the manager after the facade has already processed it. The
    // balance has to rise by 50 and not by 100, so a purchase that is done must be recognised on
    // either route.
    game.Manager().ProcessUncompletedPurchase(purchase);
    EXPECT_EQ(game.Gems(), gems + 50);
    EXPECT_EQ(purchase.method->RewardsMeta()->description, "gems_small");
    EXPECT_FALSE(ungiven.HasAnyRewards());
    EXPECT_THAT(ungiven.UncompletedPurchasesUserData(), IsEmpty());
}

TEST_F(Money, BuyingWhatStillWaitsToBeGrantedDoesNotUseThePaymentUp) {
    PayAndBeKilled();
    game.ExpectError("Previous transaction is in progress");
    game.Buy("gems_small");
    // The refusal comes before the attempt begins, so there is a "failed" without a "started". The
    // older payment must stay untouched, since its 50 gems are collected below.
    EXPECT_THAT(game.TakeNews(), ElementsAre("failed gems_small"));
    EXPECT_EQ(game.FailureOf("gems_small"), "server_result");

    game.FinishUncompletedPurchases();
    EXPECT_EQ(game.Gems(), gems + 50);
}

TEST_F(Money, TwoPaymentsThatWaitTogetherAreBothGranted) {
    game.ExpectError("Previous transaction is in progress");
    // The taps come at 0, 1.5 and 3 s, all before the first answer, which takes at least 5 s. One
    // of the three is refused with the expected error, two reach the store, and both are granted:
    // 2 * 50 = 100 gems.
    game.Store().behaviour.seconds_to_answer = 5;
    for (int tap = 0; tap < 3; ++tap) {
        game.Buy("gems_small");
        game.Run(1.5f);
    }
    game.Run(10);
    ASSERT_EQ(game.Store().Payments().size(), 2u);
    EXPECT_EQ(game.Gems(), gems + 100);
}

TEST_F(Money, TwoPaymentsThatAreGrantedTogetherAreTwoSales) {
    game.Store().behaviour.outcome = StoreOutcome::AtNextStart;
    for (int purchase = 0; purchase < 2; ++purchase) {
        game.Buy("gems_small");
        game.Run(2);
        // Together with the 2 s before, this is 183 s and so beyond the time limit that another
        // test finds between 172 and 182 s. The first attempt is over by then and does not stand
        // in the way of the second.
        game.World().Step(181);
    }
    game.Restart();
    game_analytics::raisers::HeardEvents bus;
    // The listener is attached after the restart, so it hears the events of the run in which both
    // payments are granted.
    bus.ListenTo(game.Get<game_foundation::custom_events::ICustomEventsManager>());
    game.ExpectError("meta not found");
    game.FinishUncompletedPurchases();
    EXPECT_EQ(game.Gems(), gems + 100);
    // The two grants of one product are told to the player's side as a single piece of news, while
    // the statistics and the purchase count must show both. News from before the restart is not in
    // the list either.
    EXPECT_THAT(game.TakeNews(), ElementsAre("paid gems_small"));
    EXPECT_EQ(bus.Take(game_analytics::raisers::Trigger::HardPurchase).size(), 2u);
    EXPECT_EQ(game.Purchases("gems_small"), 2);

    game.Run(10);
    game.Buy("no_ads");
    game.Run(2);
    // Take has emptied the list above, so an event raised late for the gems would show up here
    // beside the one for no_ads.
    EXPECT_EQ(bus.Take(game_analytics::raisers::Trigger::HardPurchase).size(), 1u) << "the backend has been asked";
}

TEST_F(Money, ADeferredPurchaseIsGrantedWhenItIsPaidAlsoAfterARestart) {
    game.Store().behaviour.outcome = StoreOutcome::Deferred;
    game.Buy("gems_small");
    // After 5 s the order is still unpaid: it counts as failed with purchase_deferred, and nothing
    // waits to be granted. At 5 + 7 = 12 s the payment is there and gives its gems.
    game.Run(5);
    EXPECT_EQ(game.Gems(), gems);
    EXPECT_EQ(game.FailureOf("gems_small"), "purchase_result purchase_deferred");
    EXPECT_THAT(game.Manager().UncompletedPurchases(), IsEmpty());
    game.Run(7);
    game.FinishUncompletedPurchases();
    EXPECT_EQ(game.Gems(), gems + 50);

    game.Buy("gems_small");
    game.Run(5);
    // This time the restart falls between the order and its payment, so the new run has to accept
    // a payment for an order it did not place itself.
    game.Restart();
    EXPECT_THAT(game.Manager().UncompletedPurchases(), IsEmpty());
    game.Run(12);
    game.FinishUncompletedPurchases();
    EXPECT_EQ(game.Gems(), gems + 100);
}

TEST_F(Money, ADeferredPurchaseIsOneSaleAlsoWhenItWasOrderedAgainBeforeItWasPaid) {
    game_analytics::raisers::HeardEvents bus;
    bus.ListenTo(game.Get<game_foundation::custom_events::ICustomEventsManager>());
    game.Store().behaviour.outcome = StoreOutcome::Deferred;
    for (int time = 0; time < 2; ++time) {
        game.Buy("no_ads");
        game.Run(2);
        EXPECT_EQ(game.FailureOf("no_ads"), "purchase_result purchase_deferred");
    }
    // Removes the events of the two deferred attempts, so that only what the payment itself raises
    // is counted.
    bus.Forget();
    game.Run(10);
    game.FinishUncompletedPurchases();
    EXPECT_EQ(bus.Take(game_analytics::raisers::Trigger::HardPurchase).size(), 1u);
    // The second order must not become a second payment in the store, or the player would be
    // charged twice for one product.
    EXPECT_EQ(game.Store().Payments().size(), 1u);
}

TEST_F(Money, APaymentArrivesAlthoughItsProductHasLeftTheShopMeanwhile) {
    // Refers into the backend's state, which outlives the restarts. The shop's config is changed
    // through it once more below, and each change is followed by a Restart so that the game loads
    // it.
    engine::Value& config = game.backend->GetState().Change("base_configs")["store_config"];
    config = engine::ReadJson(R"({"products": [{"id": "gems_of_may", "price": {"price_type": "iap.gems_medium"},
                                                "rewards": {"rewards": [{"reward": "profile.gems", "amount": 77}]}}]})");
    game.Restart();
    game.Store().behaviour.outcome = StoreOutcome::Deferred;
    game.Buy("gems_of_may");
    game.Run(2);

    config = engine::ReadJson(R"({"products": []})");
    game.Restart();
    game.Run(12);
    // The product is gone from the shop, so the 77 gems cannot come from the present config. They
    // have to come from what was kept about the purchase when it was ordered.
    EXPECT_EQ(game.Manager().Get("gems_of_may"), nullptr);
    game.FinishUncompletedPurchases();
    EXPECT_EQ(game.Gems(), gems + 77);
    EXPECT_THAT(game.TakeNews(), ElementsAre("paid gems_of_may"));
    EXPECT_FALSE(game.Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>().HasAnyRewards());
    game.Restart();
    game.FinishUncompletedPurchases();
    EXPECT_EQ(game.Gems(), gems + 77);
}

TEST_F(Money, AChestThatFailsToOpenIsGivenAtTheNextTryAndLeavesNobodyWaiting) {
    game.backend->GetState().Change("base_configs")["store_config"] =
        engine::ReadJson(R"({"products": [{"id": "box", "price": {"price_type": "iap.gems_medium"},
                             "rewards": {"rewards": [{"reward_tag": "chest", "reward": "oak", "amount": 1}]}}]})");
    game.Restart();
    // Registered after the restart, because it has to be in the rewards manager of the run that
    // makes the purchase.
    game.Get<economy::rewards::IRewardsManager>().Register(std::make_shared<economy::rewards::StuckChest>("chest.oak"));
    game.ExpectError("stuck lid");
    game.ExpectError("meta not found");
    game.Buy("box");
    game.Run(2);
    // The money is paid but the reward throws, so the purchase is reported as failed and the
    // payment is kept. The next run grants it, with "paid" and no new "started".
    EXPECT_THAT(game.TakeNews(), ElementsAre("started box", "failed box"));
    game.Restart();
    game.FinishUncompletedPurchases();
    EXPECT_THAT(game.TakeNews(), ElementsAre("paid box"));
    EXPECT_THAT(game.Manager().UncompletedPurchases(), IsEmpty());
}

TEST_F(Money, AnOldAnswerThatComesAgainGrantsNothingAndLeavesNobodyWaiting) {
    game.Store().behaviour.outcome = StoreOutcome::AnswersTwice;
    game.Store().behaviour.seconds_to_answer = 3;
    game.Buy("gems_small");
    game.Run(4.5f);
    // The new attempt gets no answer of its own, and 5 s is far below the time limit. Only the
    // repeated answer to the first one can bring the price back to WaitStart, and it must do so
    // without giving another 50 gems.
    game.Store().behaviour.outcome = StoreOutcome::NeverAnswers;
    game.Buy("gems_small");
    game.Run(5);
    EXPECT_EQ(game.Gems(), gems + 50);
    EXPECT_EQ(game.Price("gems_small").State(), PurchaseStates::WaitStart);
}

TEST_F(Money, ALateAnswerThatEndsANewAttemptKeepsTheStoreFromAskingForMoneyAgain) {
    game.Store().behaviour.seconds_to_answer = 1810;
    game.Buy("gems_small");
    game.Run(1.25f);
    // The clock now stands at 1.25 + 1809 = 1810.25 s. The attempt has long timed out, but the
    // answer is still to come, as its 1810 s start only when the order reaches the store.
    game.World().Step(1809);
    ASSERT_EQ(game.FailureOf("gems_small"), "purchase_result purchase_timeout");

    game.Run(0.25f);
    game.Store().behaviour.seconds_to_answer = 0;
    // This tap comes at 1810.5 s, shortly before the late answer is due. That answer ends the new
    // attempt and pays for it, so the store must hold one payment, not two.
    game.Buy("gems_small");
    game.Run(3);
    EXPECT_EQ(game.Gems(), gems + 50);
    EXPECT_EQ(game.Store().Payments().size(), 1u);
}

TEST_F(Money, APaymentIsConsumedOnlyWhenItsRewardIsOnTheDisk) {
    const app::saving::ITransactionHolder nothing_is_saved;
    // The transaction is left open, so the profile is not written while the gems are already added
    // in memory. The payment must then stay on the disk as paid, or a restart would lose both the
    // reward and the proof of payment.
    game.Get<app::saving::ITransactionsStorage>().StartTransaction(&nothing_is_saved);
    game.Buy("gems_small");
    game.Run(3);
    EXPECT_EQ(game.Gems(), gems + 50);
    EXPECT_EQ(PaidOnDisk(), 1);

    game.Restart();
    // Shows that the first grant was really lost with the unsaved profile. The 50 gems that follow
    // therefore come from the payment that was kept.
    ASSERT_EQ(game.Gems(), gems);
    game.ExpectError("meta not found");
    game.FinishUncompletedPurchases();
    game.Run(1);
    EXPECT_EQ(game.Gems(), gems + 50);
    EXPECT_EQ(PaidOnDisk(), 0);
}

TEST_F(Money, APaymentWhoseRewardIsInTheProfileIsConsumedWithoutAnother) {
    game.Buy("gems_small");
    // Stops at the moment the gems arrive, while the payment is still marked as paid in the file.
    // That state is kept and put back after the payment has been consumed, as if the game had
    // ended between the two writes.
    ASSERT_TRUE(game.RunUntil([&] { return game.Gems() > gems; }));
    ASSERT_EQ(PaidOnDisk(), 1);
    const std::string before_it_was_consumed = engine::files::ReadFile(TransactionStorage::Path()).value();
    game.Run(1);
    engine::files::WriteFile(TransactionStorage::Path(), before_it_was_consumed);
    // The copy may hold the newer state, so it is removed to leave the old file as the only source
    // at the next start.
    fs::remove(TransactionStorage::PathOfCopy());

    game.Restart();
    game.Run(1);
    EXPECT_THAT(game.Manager().UncompletedPurchases(), IsEmpty());
    EXPECT_EQ(game.Gems(), gems + 50);
    EXPECT_EQ(PaidOnDisk(), 0);
}

TEST_F(Money, TheStoreKeepsAPaymentThatCouldNotBeWritten) {
    const fs::path in_the_way = TransactionStorage::Path().string() + ".new";
    // A directory with the name of the storage's ".new" file makes the write fail. The store may
    // not be told that the purchase is complete then, so its payment stays Paid and can be
    // delivered again after the restart.
    fs::create_directory(in_the_way);
    game.ExpectError("can't write");
    game.Buy("gems_small");
    game.Run(2);
    EXPECT_EQ(game.Store().Payments().at(0).state, PaymentState::Paid);

    // Works because the directory is empty; the storage can write again from here on.
    fs::remove(in_the_way);
    game.Restart();
    game.FinishUncompletedPurchases();
    EXPECT_EQ(game.Store().Payments().at(0).state, PaymentState::Completed);
    EXPECT_EQ(game.Gems(), gems + 50);
}

TEST_F(Money, AnOfferIsGrantedWholeAndOnceWhateverTheListenersThrow) {
    // Takes any arguments, so the same function can be subscribed to events with different
    // signatures.
    const auto fail = [](const auto&...) { throw engine::StateError("a listener fails"); };
    engine::Subscriptions listening;
    listening += game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins().Updated.Subscribe(fail);
    listening += game.Get<economy::rewards::IRewardsManager>().RewardsProceed.Subscribe(fail);
    listening += game.Manager().PurchaseStarted.Subscribe(fail);
    listening += game.Manager().PurchaseDone.Subscribe(fail);
    game.ExpectError("a listener fails");
    const int coins = game.Coins();
    game.Buy("offer_starter");
    game.Run(2);
    listening.EndAll();
    // The first round checks the purchase itself and the second what a restart has loaded, with
    // the same sums: nothing may be missing because a listener threw, and nothing may be given
    // twice.
    for (int start = 0; start < 2; ++start) {
        EXPECT_EQ(game.Gems(), gems + 120);
        EXPECT_EQ(game.Coins(), coins + 400);
        EXPECT_EQ(game.Purchases("offer_starter"), 1);
        game.Restart();
        game.FinishUncompletedPurchases();
    }
}

TEST_F(Money, RestoringInAStoreThatCannotEndsAtOnce) {
    std::vector<bool> answers;
    auto& in_apps = game.Get<IInAppManager>();
    const auto listening = in_apps.RestoreTransactionsCompleted.Subscribe([&](bool done) { answers.push_back(done); });
    game.ExpectError("Restore can't proceed");
    in_apps.RestoreTransactions();
    // No time is run, so the answer false has to arrive during the call.
    EXPECT_THAT(answers, ElementsAre(false));
    EXPECT_TRUE(in_apps.IsReady());
}

TEST(MoneyWithoutABackend, NoAdsIsBoughtOnceAndComesBackWhenOnlyTheStoreRemembers) {
    ShopSurroundings alone;
    // Set before the game is built, so that even its first start finds no backend.
    alone.backend->SetTrouble({.fault = stand_ins::backend::Fault::Absent});
    ShopGame game(ShopGame::Opening::WaitForInApps, alone);
    game_analytics::raisers::HeardEvents bus;
    // Takes the events gathered so far and counts those whose result is true, so a failed sale
    // does not count and a second call sees only newer events.
    const auto successful_sales = [&] {
        const auto sales = bus.TakeValues(game_analytics::raisers::Trigger::HardPurchase);
        return std::ranges::count_if(sales, [](const auto& sale) { return sale.Member("result") == true; });
    };
    bus.ListenTo(game.Get<game_foundation::custom_events::ICustomEventsManager>());
    for (int time = 0; time < 2; ++time) {
        game.Buy("no_ads");
        game.Run(2);
    }
    EXPECT_EQ(successful_sales(), 1);
    EXPECT_THAT(game.TakeNews(), ElementsAre("started no_ads", "paid no_ads", "started no_ads", "failed no_ads"));
    game.Restart();
    EXPECT_THAT(game.Manager().UncompletedPurchases(), IsEmpty());

    // The game must be stopped before its folder is emptied, or it could write its own files
    // again. The store's payments are read first and put back afterwards, since the folder is
    // deleted whole.
    game.Kill();
    const fs::path stores_file = stand_ins::FolderOf("Store") / "state.json";
    const std::string payments = engine::files::ReadFile(stores_file).value();
    fs::remove_all(engine::files::DataFolder());
    fs::create_directories(stores_file.parent_path());
    engine::files::WriteFile(stores_file, payments);
    game.Restart();
    // The library's file does not tell that it was restored.
    game.Restart();
    ASSERT_EQ(game.Purchases("no_ads"), 0);
    game.ExpectError("meta not found");
    bus.ListenTo(game.Get<game_foundation::custom_events::ICustomEventsManager>());
    game.FinishUncompletedPurchases();
    // The player gets the product back and is a payer again, but the sale was reported when it was
    // made and must not be counted a second time.
    EXPECT_EQ(successful_sales(), 0);
    EXPECT_EQ(game.Purchases("no_ads"), 1);
    EXPECT_TRUE(game.Facade().IsPayer());
    EXPECT_FALSE(game.Get<ads::IAdManager>().IsAvailable());
}

TEST(MoneyFromALateStore, CoinsWorkMeanwhileAndMoneyOnceTheStoreHasStarted) {
    ShopGame game(ShopGame::Opening::DoNotWait, {.behaviour = {.asks_player = false, .failing_starts = 3}});
    game.Run(5);
    EXPECT_EQ(game.Get<IInAppManager>().State(), InAppStateTypes::Failed);
    EXPECT_FALSE(game.Price("gems_small").IsReadyForPurchase());
    game.ExpectError("Can not use empty price controller");
    game.Buy("gems_small");
    // This reference is taken while the store is still failing and used after it has started, so
    // the late start may not replace or disable the controllers of prices that need no store.
    IPriceController& early_price = game.Price("pack_hint");

    game.WaitForInApps();
    EXPECT_TRUE(game.Price("gems_small").IsReadyForPurchase());
    game.Give(170, 0);
    early_price.InitiatePurchase({});
    // The early tap on gems_small has left no news, neither a start nor a failure.
    EXPECT_THAT(game.TakeNews(), ElementsAre("started pack_hint", "paid pack_hint"));
}

} // namespace
} // namespace shop
