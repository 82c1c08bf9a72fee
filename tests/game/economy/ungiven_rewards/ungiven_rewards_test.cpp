/*
 * Checks that rewards which were promised but not yet handed out survive a restart of the program.
 * Tests start a transaction or a purchase, call Restart, which loads the last saved text into a
 * new facade with a new, closed shop, and look at what is still open. Committing or processing it
 * and restarting once more must leave nothing behind. SmallShop plays the platform's store, and
 * its signals tell the facade about purchases.
 */
#include "game/economy/ungiven_rewards/facade.h"
#include "tests/game/economy/bare_economy.h"
#include "tests/game/economy/small_shop.h"

namespace economy::ungiven_rewards {
namespace {

using enum shop::PurchaseStates;
using rewards::RewardModel;
using testing::ElementsAre;

struct UngivenRewards : BareEconomy {
    UngivenRewards() { Restart(); }

    // Starts the program again with the saved data, and with a shop that is not open yet.
    void Restart() {
        // Copied first, because the object that holds the text is replaced below. The very first
        // start has nothing saved and begins with an empty object.
        const std::string profile = saved ? saved->text : "{}";
        // The facade was built on the old shop, so it has to go before that shop is replaced.
        ungiven.reset();
        ungiven.emplace(shop.emplace());
        ungiven->SetMemento(Json(profile));
        // A new watcher has seen no save yet. Giving it the loaded text keeps the data when a
        // second restart follows without a change in between.
        saved.emplace(*ungiven).text = profile;
    }
    void BeginPurchase() {
        shop->Open();
        // The reason is set before the state changes, so that it is there to be saved when the
        // facade hears of the purchase.
        shop->method->SetRewardsMeta({rewards::RewardModificationReason::Store, "offer window"});
        shop->Enter(InProgress);
    }

    std::optional<SmallShop> shop;
    std::optional<ProcessUngivenRewardsModuleFacade> ungiven;
    std::optional<Saved> saved;
};

TEST_F(UngivenRewards, AreSavedWithEveryStartAndCommit) {
    ungiven->StartRewardTransaction(RewardModel{"", "coins", 1},
                                    {rewards::RewardModificationReason::DailySpin, "wheel"}, "spin");
    EXPECT_EQ(saved->text,
              R"({"rewards":[{"rewards":{"rewards":[{"reward":"coins","amount":1,"reward_tag":""}]},)"
              R"("meta":{"reason":"DailySpin","description":"wheel","type":"Common"},"transaction_id":"spin"}],)"
              R"("chest_rewards":[],"uncompleted_purchases":[]})");
    // A second transaction opens under an id already in use. One commit closes just the older of
    // the two, so the 2 coins remain.
    ungiven->StartRewardTransaction(RewardModel{"", "coins", 2}, {}, "spin");
    ungiven->CommitRewardTransaction("spin");
    Restart();
    EXPECT_EQ(TextOf(ungiven->UngivenRewards().at(0).rewards.rewards), "coins 2");
    ungiven->CommitRewardTransaction(ungiven->UngivenRewards()[0].transaction_id);

    ungiven->StartChestRewardTransaction("oak", {}, "win");
    Restart();
    EXPECT_EQ(ungiven->UngivenChestRewards().at(0).chest_id, "oak");
    EXPECT_TRUE(ungiven->HasAnyRewards());
    ungiven->CommitChestRewardTransaction("win");
    Restart();
    EXPECT_FALSE(ungiven->HasAnyRewards());
}

TEST_F(UngivenRewards, KeepTheReasonOfAPurchaseOverARestart) {
    BeginPurchase();
    // A purchase that is still in progress is not yet owed to the player.
    EXPECT_FALSE(ungiven->HasAnyRewards());

    Restart();
    // The purchase is ready, but it doesn't count until the shop is open.
    shop->Enter(Ready);
    EXPECT_FALSE(ungiven->HasAnyRewards());
    shop->Open();
    ASSERT_TRUE(ungiven->HasAnyRewards());
    const auto purchase = ungiven->UncompletedPurchases().at(0);
    ungiven->ProcessUncompletedPurchase(purchase);
    // Processing the same purchase again does nothing, so it is granted once.
    ungiven->ProcessUncompletedPurchase(purchase);
    EXPECT_THAT(shop->granted_for, ElementsAre("offer window"));

    Restart();
    EXPECT_TRUE(ungiven->UncompletedPurchasesUserData().empty());
}

TEST_F(UngivenRewards, GiveAPurchaseThatIsReportedAgainItsReasonBack) {
    BeginPurchase();
    Restart();
    shop->Open();
    // The method of the new shop has no reason of its own, so the one found here comes from the
    // saved data.
    shop->Enter(InProgress);
    EXPECT_EQ(shop->method->meta.value().description, "offer window");
    // Going back to WaitStart without being processed does not discard the saved reason.
    shop->Enter(WaitStart);
    EXPECT_EQ(ungiven->UncompletedPurchasesUserData().size(), 1u);
}

// No reason was ever set here. The purchase goes through with an empty one and an error is
// reported, so the player isn't left without the goods.
TEST_F(UngivenRewards, LetAPurchaseBeCompletedWhoseReasonIsLost) {
    shop->Open();
    shop->Enter(Ready);
    ungiven->ProcessUncompletedPurchase(ungiven->UncompletedPurchases().at(0));
    EXPECT_THAT(shop->granted_for, ElementsAre(""));
    EXPECT_EQ(Errors("Uncompleted purchase pack meta not found. Set empty meta."), 1);
}

} // namespace
} // namespace economy::ungiven_rewards
