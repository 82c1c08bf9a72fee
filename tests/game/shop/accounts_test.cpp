// What was paid for stays with the player, whichever of his devices and accounts he goes on with, and with nobody else.
#include <random>

#include "engine/data/json.h"
#include "engine/device/device.h"
#include "game/ads/api/ad_manager.h"
#include "game/app/api/library_modules.h"
#include "game/app/api/saving.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/shop/api/payments.h"
#include "game/shop/store/purchase_record.h"
#include "game/social/api/facebook.h"
#include "game/sudoku/api/module.h"
#include "library/store_library/store_service.h"
#include "library/store_library/transactions/holder.h"
#include "tests/first_seed.h"
#include "tests/game/logged_in.h"
#include "tests/game/other_profile.h"
#include "tests/game/power_supply.h"
#include "tests/game/shop/shop_game.h"

namespace shop {
namespace {

using engine::Dictionary;
using stand_ins::people::SocialNetwork;
using FailureReason = stand_ins::store::Store::FailureReason;

struct Accounts : testing::Test {
    Accounts() { game.Run(12); }

    auto& State() { return game.backend->GetState(); }
    auto& Campaign() { return game.Get<sudoku::campaign::ICampaignGameModeFacade>(); }
    auto& Social() { return game.Get<social::facebook::IFacebookWrapperManager>(); }

    // The next login is his.
    void BeginLoginAs(const std::string& person) {
        if (Social().IsLoggedIn()) Social().Logout();
        State().Change("accounts")["facebook:" + stand_ins::backend::Fingerprint(SocialNetwork::Token())] = person;
    }
    // Whoever has the account has won so many levels on another device before he logs in on this one.
    void LogInAs(const std::string& person, int levels, const char* purchases = "{}") {
        BeginLoginAs(person);
        engine::Value& profile = State().Change("profiles")[person];
        if (profile.IsNull())
            profile = Dictionary{{"document", Dictionary{{"FacebookWrapper", Dictionary{{"is_ever_logged_in", true},
                                                                                        {"is_logged_in", true}}},
                                                         {"StoreFacade", engine::ReadJson(purchases)}}}};
        profile.Entries()["token"] = "of another device";
        profile.Entries()["document"].Entries()["CampaignGameModeFacade"] =
            Dictionary{{"completed_levels_count", levels}};
        before_login_ = engine::WriteJson(profile);
        LogIn(game);
        game.Run(12);
        ASSERT_EQ(Campaign().MaxLevelIndex(), levels);
    }
    int LevelsOnServer(const std::string& person) {
        const engine::Value document = State().Find("profiles", person).Member("document");
        return int(document.Member("CampaignGameModeFacade").Member("completed_levels_count").ToInt64());
    }
    void Win(int levels) {
        while (levels-- > 0) Campaign().CompleteCurrentLevel(500, 2, 60);
    }
    // The player's two devices have their own files, and the backend in common.
    void ChangeDevice() {
        game.Kill();
        const Disk files = std::exchange(other_device_, ReadDisk());
        RestoreDisk(game, files);
        game.Restart();
    }
    void Pay(const std::string& product_id) {
        game.Buy(product_id);
        game.Run(2);
    }
    // The store takes the money, but tells so only at the next start.
    void PayAndTimeOut() {
        game.Store().behaviour.outcome = StoreOutcome::AtNextStart;
        Pay("gems_small");
        game.Run(200);
    }
    void FailToBuyUntilThePaymentOfMaraComes() {
        game.Store().behaviour.outcome = StoreOutcome::Failure;
        game.Store().behaviour.failure_reason = FailureReason::Unknown;
        for (int attempt = 0; attempt < 2; ++attempt) Pay("gems_small");
        game.Run(12);
        game.Restart();
        EXPECT_EQ(GemsThatWait(), 0);
        game.Run(12);
        LogInAs("mara", 40);
        EXPECT_EQ(GemsThatWait(), 50);
    }
    // The store answers with an error, but has taken the money all the same, and tells so only at the next start.
    void PayDespiteAnError() {
        game.Store().behaviour = {
            .asks_player = false, .outcome = StoreOutcome::Failure, .failure_reason = FailureReason::Unknown};
        Pay("gems_small");
        game.Store().behaviour.outcome = StoreOutcome::AtNextStart;
        app::library_modules::FindModule<store_library::IStoreService>(
            game.Get<app::library_modules::IMasterModuleController>())
            ->GetProduct("numbergrove_gems_small")
            ->InitiatePurchase();
        game.Run(12);
    }
    // How many gems the windows of the main menu hand out.
    int GemsThatWait() {
        const int before = game.Gems();
        game.FinishUncompletedPurchases();
        auto& ungiven = game.Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>();
        while (!ungiven.UngivenRewards().empty())
            GrantUngivenRewards(ungiven, game.Get<economy::rewards::IRewardsManager>(),
                                std::string(ungiven.UngivenRewards().front().transaction_id));
        game.Run(1);
        return game.Gems() - before;
    }

    ShopGame game;
    // What the backend had of the person who has logged in last.
    std::string before_login_;

private:
    Disk other_device_;
};

TEST_F(Accounts, TheFirstOneGetsWhatWasBoughtBeforeTheLoginAndNoOtherDoes) {
    Pay("gems_small");
    LogInAs("robin", 20);
    EXPECT_EQ(GemsThatWait(), 50);
    LogInAs("mara", 30);
    EXPECT_EQ(GemsThatWait(), 0);
    LogInAs("teo", 40);
    EXPECT_EQ(GemsThatWait(), 0);
    LogInAs("robin", 50);
    EXPECT_EQ(GemsThatWait(), 0);
}

TEST_F(Accounts, OneThatWasMadeOnThisDeviceSharesNoAdsButNotItsGems) {
    Pay("gems_small");
    Pay("no_ads");
    LogIn(game);
    game.Run(12);
    LogInAs("mara", 30);
    EXPECT_TRUE(game.Get<ads::IAdManager>().IsAvailable());
    EXPECT_EQ(GemsThatWait(), 0);
    EXPECT_FALSE(game.Get<ads::IAdManager>().IsAvailable());
}

TEST_F(Accounts, GetNothingOfAnOtherWhoHasPaidMoreOftenThanAProfileNotes) {
    LogInAs("robin", 20);
    using store_library::ProductTransaction, store_library::TransactionState;
    store_library::Transactions on_device;
    auto& purchases = game.Get<PurchaseRecord>();
    for (int i = 0; i < 320; ++i) {
        on_device.push_back(std::make_shared<ProductTransaction>(ProductTransaction{
            "here " + std::to_string(i), "numbergrove_gems_small", "", TransactionState::Consumed, true, i}));
        purchases.AddGranted({.transaction_id = on_device.back()->id});
    }
    for (int i = 0; i < 400; ++i) purchases.AddGranted({.transaction_id = "elsewhere " + std::to_string(i)});
    game.Run(12);
    game.Kill();
    store_library::TransactionStorage(true, {}).Save(on_device);
    game.Restart();
    game.Run(12);
    EXPECT_EQ(GemsThatWait(), 0);
    for (const char* person : {"mara", "teo", "mara"}) {
        LogInAs(person, 30);
        EXPECT_EQ(GemsThatWait(), 0) << person;
    }
}

TEST_F(Accounts, OneGetsWhatTheStoreConfirmsAfterHeHasLoggedOut) {
    LogInAs("robin", 20);
    game.Store().behaviour.outcome = StoreOutcome::Deferred;
    game.Store().behaviour.seconds_deferred = 300;
    Pay("gems_small");
    LogInAs("mara", 30);
    game.World().Step(200);
    game.Run(100);
    ASSERT_EQ(game.Store().Payments().at(0).state, stand_ins::store::PaymentState::Completed);
    EXPECT_EQ(GemsThatWait(), 0);
    game.Store().behaviour.outcome = StoreOutcome::Success;
    const int gems = game.Gems();
    Pay("gems_small");
    game.Restart();
    EXPECT_EQ(game.Gems(), gems + 50);
    EXPECT_EQ(GemsThatWait(), 0);
    game.Run(12);
    LogInAs("robin", 50);
    EXPECT_EQ(GemsThatWait(), 50);
    game.Run(12);
    LogInAs("mara", 60);
    EXPECT_EQ(GemsThatWait(), 0);
}

TEST_F(Accounts, OneGetsWhatTheStoreConfirmsWhileTheNextOnesProfileArrives) {
    LogInAs("robin", 20);
    game.Store().behaviour.outcome = StoreOutcome::Deferred;
    game.Store().behaviour.seconds_deferred = 300;
    Pay("gems_small");
    LogInAs("mara", 30);
    const auto profile_of_mara = CopyOfProfile(game);
    {
        // Nothing is saved meanwhile.
        const app::saving::ITransactionHolder arrival;
        auto& transactions = game.Get<app::saving::ITransactionsStorage>();
        transactions.StartTransaction(&arrival);
        game.World().Step(200);
        game.Run(100);
        ReplaceProfile(game, profile_of_mara);
        transactions.StopTransaction(&arrival);
    }
    game.Run(12);
    EXPECT_EQ(GemsThatWait(), 0);
    game.Run(12);
    LogInAs("robin", 50);
    EXPECT_EQ(GemsThatWait(), 50);
}

TEST_F(Accounts, NobodyPaysForWhatAnotherHasTappedASecondBeforeHisProfileArrives) {
    LogInAs("robin", 20);
    game.TakeNews();
    game.Buy("gems_small");
    LogInAs("mara", 30);
    EXPECT_THAT(game.TakeNews(), testing::ElementsAre("started gems_small", "failed gems_small"));
    EXPECT_THAT(game.Store().Payments(), testing::IsEmpty());
    Pay("gems_small");
    EXPECT_EQ(game.Gems(), 50);
}

TEST_F(Accounts, OneGetsALatePaymentAlthoughTheNextHasBegunTheSameElsewhere) {
    LogInAs("june", 20);
    game.Store().behaviour.outcome = StoreOutcome::NeverAnswers;
    Pay("gems_small");
    game.Run(12);
    ChangeDevice();
    game.Run(12);
    LogInAs("teo", 30);
    game.Store().behaviour.outcome = StoreOutcome::AtNextStart;
    Pay("gems_small");
    game.Run(12);
    LogInAs("june", 40);
    game.Restart();
    game.Run(12);
    EXPECT_EQ(GemsThatWait(), 0);
    game.Run(12);
    LogInAs("teo", 50);
    EXPECT_EQ(GemsThatWait(), 50);
}

TEST_F(Accounts, OneGetsWhatTheBackendDidNotHearOfWhenItsOwnerComesBack) {
    LogInAs("robin", 20);
    const int gems = game.Gems();
    game.backend->SetTrouble({.fault = stand_ins::backend::Fault::Absent, .only = "in.profile_game_data"});
    Pay("gems_small");
    game.Kill();
    game.backend->SetTrouble({});
    game.Restart();
    LogInAs("mara", 30);
    EXPECT_EQ(GemsThatWait(), 0);
    LogInAs("teo", 40);
    EXPECT_EQ(GemsThatWait(), 0);
    LogInAs("robin", 50);
    GemsThatWait();
    EXPECT_EQ(game.Gems(), gems + 50);
}

TEST_F(Accounts, OneGetsWhatHeHasPaidForBeforeTheNextIsSignedIn) {
    LogInAs("robin", 20);
    const int gems = game.Gems();
    game.Store().behaviour.outcome = StoreOutcome::AtNextStart;
    Pay("gems_small");
    game.Restart();
    ASSERT_EQ(game.Gems(), gems);
    LogInAs("mara", 30);
    EXPECT_EQ(GemsThatWait(), 0);
    LogInAs("robin", 50);
    EXPECT_EQ(game.Gems(), gems + 50);
}

TEST_F(Accounts, OneGetsAPaymentThatComesLateThoughHeHasBoughtAgainMeanwhile) {
    LogInAs("robin", 20);
    PayAndTimeOut();
    ASSERT_EQ(game.FailureOf("gems_small"), "purchase_result purchase_timeout");
    game.Store().behaviour.outcome = StoreOutcome::Success;
    for (int again = 0; again < 2; ++again) Pay("gems_small");
    game.Run(12);
    LogInAs("mara", 30);
    game.Restart();
    EXPECT_EQ(GemsThatWait(), 0);
    game.Run(12);
    LogInAs("robin", 50);
    EXPECT_EQ(GemsThatWait(), 50);
}

TEST_F(Accounts, OneGetsALatePaymentThoughTheOtherWasOnceKilledUnderTheStoresDialog) {
    LogInAs("robin", 20);
    game.Store().behaviour.outcome = StoreOutcome::NeverAnswers;
    Pay("gems_small");
    game.Restart();
    Pay("gems_small");
    game.Run(12);
    LogInAs("mara", 30);
    game.Store().behaviour.outcome = StoreOutcome::AtNextStart;
    Pay("gems_small");
    game.Run(12);
    LogInAs("robin", 50);
    game.Restart();
    EXPECT_EQ(GemsThatWait(), 0);
    game.Run(12);
    LogInAs("mara", 60);
    EXPECT_EQ(GemsThatWait(), 50);
}

TEST_F(Accounts, OneGetsWhatHeHasOrderedThoughTheNextWasRefusedTheSameMeanwhile) {
    LogInAs("robin", 20);
    game.Store().behaviour.outcome = StoreOutcome::Deferred;
    game.Store().behaviour.seconds_deferred = 300;
    Pay("gems_small");
    LogInAs("mara", 30);
    Pay("gems_small");
    ASSERT_EQ(game.Store().Payments().size(), 1);
    game.World().Step(200);
    game.Run(100);
    EXPECT_EQ(GemsThatWait(), 0);
    game.Run(12);
    LogInAs("robin", 50);
    EXPECT_EQ(GemsThatWait(), 50);
}

TEST_F(Accounts, OneGetsWhatHeHasOrderedThoughHeIsBackWhenTheNextIsRefusedTheSame) {
    LogInAs("robin", 20);
    game.Store().behaviour.outcome = StoreOutcome::Deferred;
    game.Store().behaviour.seconds_deferred = 300;
    Pay("gems_small");
    LogInAs("mara", 30);
    game.Store().behaviour.seconds_to_answer = 60;
    Pay("gems_small");
    LogInAs("robin", 50);
    game.Run(60);
    game.World().Step(200);
    game.Run(100);
    EXPECT_EQ(GemsThatWait(), 50);
    game.Run(12);
    LogInAs("mara", 60);
    EXPECT_EQ(GemsThatWait(), 0);
}

TEST_F(Accounts, OneGetsALatePaymentThoughTheNextHasFailedToBuyTheSame) {
    LogInAs("mara", 20);
    PayAndTimeOut();
    LogInAs("robin", 30);
    FailToBuyUntilThePaymentOfMaraComes();
}

TEST_F(Accounts, OneGetsALatePaymentThoughTheNextHasJustBeenGivenHisOwnAndFailsToBuyTheSame) {
    LogInAs("robin", 10);
    game.Store().behaviour.outcome = StoreOutcome::AtNextStart;
    Pay("gems_small");
    game.Run(12);
    LogInAs("mara", 20);
    game.Restart();
    PayAndTimeOut();
    LogInAs("robin", 30);
    EXPECT_EQ(GemsThatWait(), 50);
    FailToBuyUntilThePaymentOfMaraComes();
}

TEST_F(Accounts, OneGetsWhatIsPaidForAfterAnErrorThoughTheStoreWasLateBefore) {
    LogInAs("robin", 20);
    game.Store().behaviour.seconds_to_answer = 200;
    Pay("gems_small");
    game.Run(220);
    EXPECT_EQ(GemsThatWait(), 50);
    PayDespiteAnError();
    LogInAs("mara", 30);
    game.Restart();
    EXPECT_EQ(GemsThatWait(), 0);
    game.Run(12);
    LogInAs("robin", 40);
    EXPECT_EQ(GemsThatWait(), 50);
}

TEST_F(Accounts, OneGetsWhatIsPaidForAfterAnErrorThoughTheStoreWasLateBeforeAndTheOtherOnceCutOff) {
    LogInAs("mara", 20);
    game.Store().behaviour.outcome = StoreOutcome::NeverAnswers;
    Pay("gems_small");
    game.Restart();
    game.Run(12);
    LogInAs("robin", 30);
    for (const StoreOutcome late_answer : {StoreOutcome::Failure, StoreOutcome::Success}) {
        SCOPED_TRACE(engine::ToText(late_answer));
        game.Store().behaviour.outcome = late_answer;
        game.Store().behaviour.seconds_to_answer = 200;
        Pay("gems_small");
        game.Run(220);
        EXPECT_EQ(GemsThatWait(), late_answer == StoreOutcome::Success ? 50 : 0);
        PayDespiteAnError();
        game.Restart();
        EXPECT_EQ(GemsThatWait(), 50);
        game.Run(12);
    }
}

TEST_F(Accounts, OneGetsBothLatePaymentsThoughTheNextHasFailedToBuyTheSameInBetween) {
    LogInAs("mara", 20);
    game.Store().behaviour.seconds_to_answer = 250;
    Pay("gems_small");
    game.Run(190);
    LogInAs("robin", 30);
    game.Store().behaviour = {
        .asks_player = false, .outcome = StoreOutcome::Failure, .failure_reason = FailureReason::Unknown};
    Pay("gems_small");
    game.Run(60);
    // Nobody pays for this one either.
    Pay("gems_small");
    game.Run(12);
    LogInAs("mara", 40);
    EXPECT_EQ(GemsThatWait(), 50);
    game.Store().behaviour.outcome = StoreOutcome::AtNextStart;
    Pay("gems_small");
    game.Run(12);
    LogInAs("robin", 50);
    game.Restart();
    EXPECT_EQ(GemsThatWait(), 0);
    game.Run(12);
    LogInAs("mara", 60);
    EXPECT_EQ(GemsThatWait(), 50);
}

TEST_F(Accounts, OneGetsALatePaymentThoughHeIsBackWhenTheNextIsDeclined) {
    LogInAs("mara", 20);
    PayAndTimeOut();
    LogInAs("robin", 30);
    game.Store().behaviour.outcome = StoreOutcome::Failure;
    game.Store().behaviour.seconds_to_answer = 60;
    Pay("gems_small");
    LogInAs("mara", 40);
    game.Run(60);
    LogInAs("robin", 50);
    game.Restart();
    EXPECT_EQ(GemsThatWait(), 0);
    game.Run(12);
    LogInAs("mara", 60);
    EXPECT_EQ(GemsThatWait(), 50);
}

TEST_F(Accounts, OneGetsWhatHeHasOrderedThoughHisProfileOnTheServerHasTheOrdersInAnotherOrder) {
    LogInAs("robin", 20);
    PayAndTimeOut();
    LogInAs("mara", 30);
    game.Store().behaviour.outcome = StoreOutcome::Deferred;
    game.Store().behaviour.seconds_deferred = game.behaviour.seconds_deferred = 400;
    Pay("gems_small");
    game.Run(12);
    LogInAs("june", 40);
    game.Restart();
    game.Run(12);
    LogInAs("robin", 40);
    EXPECT_EQ(GemsThatWait(), 50);
    game.Store().behaviour.seconds_to_answer = 60;
    Pay("gems_small");
    LogInAs("mara", 50);
    game.Run(60);
    game.World().Step(300);
    game.Run(200);
    EXPECT_EQ(GemsThatWait(), 50);
}

TEST_F(Accounts, EachGetHisOwnWhereTheStoreConfirmsOnePaymentAfterTheOther) {
    LogInAs("robin", 20);
    PayAndTimeOut();
    LogInAs("mara", 30);
    game.Store().behaviour.outcome = StoreOutcome::Deferred;
    Pay("gems_small");
    game.Restart();
    game.Run(20);
    EXPECT_EQ(GemsThatWait(), 50);
    game.Run(12);
    LogInAs("robin", 50);
    EXPECT_EQ(GemsThatWait(), 50);
}

// His payment stays on the device until he comes back.
TEST_F(Accounts, AreOpenToTheNextOneAlthoughTheStoreNeverStartsToHandOutWhatTheLastOneHasPaidFor) {
    LogInAs("robin", 20);
    const int gems = game.Gems();
    game.Store().behaviour.outcome = StoreOutcome::AtNextStart;
    Pay("gems_small");
    game.Restart();
    game.behaviour.failing_starts = -1;
    game.Restart(ShopGame::Opening::DoNotWait);
    BeginLoginAs("mara");
    LogIn(game);
    EXPECT_EQ(Social().LoginState().Value(), social::facebook::LoginStatus::Logged);
    game.Run(12);
    EXPECT_EQ(Campaign().MaxLevelIndex(), 0);

    game.behaviour.failing_starts = 0;
    game.Restart();
    EXPECT_EQ(GemsThatWait(), 0);
    game.Run(12);
    LogInAs("robin", 50);
    GemsThatWait();
    EXPECT_EQ(game.Gems(), gems + 50);
}

TEST_F(Accounts, OneIsStillOwedWhatAReplacedProfileHeldThoughAnotherLogsInBeforeTheStoreStarts) {
    LogInAs("robin", 20);
    Pay("gems_small");
    game.Run(12);
    // Another of his devices has played further, without hearing of the payment.
    State().Change("profiles")["robin"] = engine::ReadJson(before_login_);
    State().Change("profiles")["robin"].Entries()["document"].Entries()["CampaignGameModeFacade"] =
        Dictionary{{"completed_levels_count", 25}};
    game.behaviour.failing_starts = -1;
    game.Restart(ShopGame::Opening::DoNotWait);
    game.Run(12);
    ASSERT_EQ(Campaign().MaxLevelIndex(), 25);
    LogInAs("mara", 30);
    game.behaviour.failing_starts = 0;
    game.Restart();
    EXPECT_EQ(GemsThatWait(), 0);
    game.Run(12);
    LogInAs("robin", 50);
    EXPECT_EQ(GemsThatWait(), 50);
}

TEST_F(Accounts, EachGetHisOwnWhereTheStoreConfirmsTwoPaymentsAfterTheirBuyersHaveLeft) {
    const auto pay_and_leave = [&] {
        game.Store().behaviour.outcome = StoreOutcome::AtNextStart;
        Pay("gems_small");
        game.Run(12);
    };
    LogInAs("robin", 20);
    pay_and_leave();
    LogInAs("mara", 30);
    game.Restart();
    EXPECT_EQ(GemsThatWait(), 0);
    pay_and_leave();
    LogInAs("robin", 50);
    game.Restart();
    EXPECT_EQ(GemsThatWait(), 50);
    game.Run(12);
    LogInAs("mara", 60);
    EXPECT_EQ(GemsThatWait(), 50);
}

TEST_F(Accounts, OneThatPaidInAnEarlierEditionGetsWhatWasBoughtBeforeTheLogin) {
    Pay("gems_small");
    LogInAs("robin", 20, R"({"store_user_data": {"is_payer": true}})");
    EXPECT_EQ(GemsThatWait(), 50);
    game.Restart();
    EXPECT_EQ(GemsThatWait(), 0);
}

TEST_F(Accounts, AreRightAlsoAfterAKillBeforeTheBackendHasHeardOfTheLogin) {
    Pay("gems_small");
    for (const std::string person : {"robin", "mara"}) {
        LogInAs(person, person == "robin" ? 20 : 30, R"({"store_user_data": {"is_payer": true}})");
        game.Kill();
        State().Change("profiles")[person] = engine::ReadJson(before_login_);
        game.Restart();
        game.Run(12);
        EXPECT_EQ(GemsThatWait(), person == "robin" ? 50 : 0);
        game.Run(12);
    }
}

TEST_F(Accounts, StayAsTheyAreWhereTheOtherProfilesListOfPaymentsIsDamaged) {
    const std::string payment = R"({"transaction_id": "1", "rewards": {"rewards": [{"reward": "profile.gems"}]}})";
    std::string too_many = payment;
    for (int i = 0; i < 1000; ++i) too_many += ", " + payment;
    for (const std::string& list :
         {R"("many")" + std::string(), "[" + too_many + "]", std::string(R"([7, {}, null])"),
          std::string(
              R"([{"transaction_id": "1", "rewards": {"rewards": [{"reward": "profile.gems", "amount": -5}]}}])")}) {
        const engine::LogCapture log;
        engine::Value replaced = engine::ReadJson(R"({"StoreFacade": {"latest_payments": )" + list + "}}");
        Dictionary kept;
        EXPECT_FALSE(KeepPayments(replaced.Entries(), kept, {})) << list.substr(0, 100);
        EXPECT_TRUE(kept.empty());
    }
}

TEST_F(Accounts, KeepTheirOwnProgressWhateverTheLastPlayerOfTheDeviceHasWon) {
    LogInAs("robin", 20);
    Win(10);
    game.Give(/*coins=*/500, /*gems=*/0);
    game.Run(12);
    State().Change("profiles")["mara"] = engine::ReadJson(
        R"({"document": {"FacebookWrapper": {"is_ever_logged_in": true, "is_logged_in": true},
                         "Wallet": {"gold": "many"}}})");
    game.ExpectError("Can't read the saved Wallet");
    LogInAs("mara", 5);
    EXPECT_EQ(game.Coins(), 0) << "a wrong value was mended with that of another player";
    Win(1);
    game.Run(12);
    EXPECT_EQ(LevelsOnServer("mara"), 6);

    BeginLoginAs("teo");
    LogIn(game);
    game.Run(12);
    EXPECT_EQ(Campaign().MaxLevelIndex(), 0);
    Win(1);
    game.Run(12);
    EXPECT_EQ(LevelsOnServer("teo"), 1);
    EXPECT_EQ(LevelsOnServer("mara"), 6);
    EXPECT_EQ(LevelsOnServer("robin"), 30);
}

// The first device may be lost by then, and with it the store's own record of the payment.
TEST_F(Accounts, WhatOneDeviceHasBoughtIsGivenOnceOnTheOtherWhoseProgressReplacesIt) {
    LogIn(game);
    game.Run(12);
    ChangeDevice();
    LogIn(game);
    game.Run(12);
    ChangeDevice();
    Pay("gems_small");
    game.Run(12);

    engine::device::SetReachability(engine::device::Reachability::None);
    ChangeDevice();
    const int gems = game.Gems();
    Win(25);
    game.Run(2);
    game.ExpectError("There is no connection");
    engine::device::SetReachability(std::nullopt);
    game.Run(20);
    EXPECT_EQ(Campaign().MaxLevelIndex(), 25);
    EXPECT_EQ(game.Gems(), gems);
    game.Restart();
    EXPECT_EQ(GemsThatWait(), 50);
    game.Run(12);
    game.Restart();
    EXPECT_EQ(GemsThatWait(), 0);

    ChangeDevice();
    game.Run(12);
    EXPECT_EQ(Campaign().MaxLevelIndex(), 25);
    EXPECT_EQ(GemsThatWait(), 0);
    EXPECT_EQ(game.Gems(), gems + 50);
}

TEST_F(Accounts, KeepTheCoinsOfADeviceThoughTheOtherWasOpenedMeanwhile) {
    LogIn(game);
    game.Run(12);
    ChangeDevice();
    LogIn(game);
    game.Run(12);
    game.backend->SetTrouble({.fault = stand_ins::backend::Fault::Absent, .only = "in.profile_game_data"});
    game.Give(/*coins=*/500, /*gems=*/0);
    game.Run(2);

    ChangeDevice();
    game.backend->SetTrouble({});
    game.Run(12);
    EXPECT_EQ(game.Coins(), 0);
    ChangeDevice();
    game.Run(12);
    EXPECT_EQ(game.Coins(), 500);
    ChangeDevice();
    game.Run(12);
    EXPECT_EQ(game.Coins(), 500);
}

TEST_F(Accounts, EveryPaymentIsGrantedOnceWhicheverDeviceIsAhead) {
    const unsigned first_seed = FirstSeed();
    const int gems = game.Gems();
    LogIn(game);
    game.Run(12);
    const int gems_of_login = game.Gems() - gems;
    ChangeDevice();
    LogIn(game);
    game.Run(12);
    int payments = 0;
    for (unsigned seed = first_seed; seed < first_seed + (LONG_RUNS ? 10 : 1) && !HasFailure(); ++seed) {
        SCOPED_TRACE("SEED=" + std::to_string(seed));
        std::mt19937 random(seed);
        const auto below = [&](int limit) { return int(random() % unsigned(limit)); };
        for (int turn = 0; turn < 30; ++turn) {
            const int choice = below(12);
            if (choice < 3 && game.Price("gems_small").State() == PurchaseStates::WaitStart) {
                game.TakeNews();
                game.Buy("gems_small");
                game.Run(2);
                payments += int(std::ranges::count(game.TakeNews(), "paid gems_small"));
            } else if (choice < 6) {
                Win(1 + below(3));
            } else if (choice < 8) {
                ChangeDevice();
            } else if (choice == 8) {
                game.Restart();
            } else if (choice == 9) {
                GemsThatWait();
            } else {
                using enum stand_ins::backend::Fault;
                game.backend->SetTrouble(
                    {.fault = std::array{None, Absent, Silent}[below(3)], .only = "in.profile_game_data"});
            }
            game.Run(float(below(64)) / 16);
        }
        game.backend->SetTrouble({});
        for (int device = 0; device < 4; ++device) {
            game.Run(20);
            GemsThatWait();
            game.Run(12);
            ChangeDevice();
        }
        EXPECT_EQ(game.Gems(), gems + gems_of_login + 50 * payments);
    }
}

} // namespace
} // namespace shop
