/*
 * Checks two kinds of gift: a ladder of rewards claimed step by step, which begins again on a new
 * day, and a present that is given once. Both open when a condition expression holds, and the
 * fixture steers that condition with a flag. Claims go to a rewards manager that only writes them
 * down, so its text shows what was granted and how often. Config and profile may come in either
 * order, so the tests vary the calls of Initialize, SetMemento and Run.
 */
#include "game/economy/gifts/laddered_offer.h"
#include "game/economy/gifts/one_time_reward.h"
#include "game/economy/rewards/deferred_storage.h"
#include "game/economy/rewards/rewards_manager.h"
#include "tests/game/economy/bare_economy.h"

namespace economy::gifts {
namespace {

using engine::TimeSpan;

// Grants nothing: it notes each claim as "first 1 for laddered_offer;" and reports the whole
// reward as received.
struct Receipts final : rewards::RewardsManager {
    std::vector<rewards::RewardModel> ProcessReward(const rewards::RewardsModel& due,
                                                    const rewards::ProcessRewardMetaModel& meta) override {
        text += TextOf(due.rewards) + " for " + meta.description + ";";
        return due.rewards;
    }
    std::string text;
};

struct Gifts : BareEconomy {
    Gifts() {
        // Reads the flag at each evaluation, so a test can change the condition after the gifts
        // are set up.
        functions.RegisterFunction("IsDue", [this](auto) -> engine::Value { return is_due; });
    }

    bool is_due = true;
    const LadderedOfferConfigModel steps{
        .availability_condition = {"IsDue()"},
        .rewards = {{.reward_model = {"", "first", 1}}, {.reward_model = {"", "second", 2}}}};
    Receipts receipts;
    rewards::RewardDeferredStorage deferred;
    // Takes receipts and deferred, so both have to be declared before it.
    LadderedOfferFacade ladder{evaluator, clock, ticks, receipts, deferred};
    OneTimeRewardFacade present{evaluator, receipts};
};

TEST_F(Gifts, TheLadderIsClimbedInOrderAndBeginsAgainAtMidnight) {
    ladder.Run();
    ladder.Initialize(steps);
    is_due = false;
    // The condition does not hold, so the ladder stays closed and the claim gives nothing.
    ladder.ValidateFeature();
    ladder.ReceiveAvailableReward();
    EXPECT_EQ(ladder.GetAvailableRewardIndex(), std::nullopt);

    is_due = true;
    ladder.ValidateFeature();
    // A claim empties the deferred rewards. These coins never reach the receipts, because the
    // ladder does not grant them itself.
    deferred.Add("Coins", 1);
    // Two steps meet three claims, and the third has nothing left to take. The index then stands
    // at 2, one past the last step.
    for (int claim = 0; claim < 3; ++claim) ladder.ReceiveAvailableReward();
    EXPECT_EQ(receipts.text, "first 1 for laddered_offer;second 2 for laddered_offer;");
    EXPECT_TRUE(deferred.IsEmpty());

    Pass(TimeSpan::Days(-3));
    // Moves to one second before the reset, from a clock that was set back three days. All steps
    // still count as taken there.
    Pass(ladder.ResetTime() - clock.GetNowDateTime() - TimeSpan::Seconds(1));
    EXPECT_EQ(ladder.GetAvailableRewardIndex(), 2);
    const Saved saved(ladder);
    // The first of these ticks reaches the reset. The other four change nothing, so there is a
    // single save.
    Play(5);
    EXPECT_EQ(ladder.GetAvailableRewardIndex(), 0);
    EXPECT_EQ(saved.count, 1);
}

TEST_F(Gifts, AStepOfTheLadderIsTakenOnceWhateverTheListenersThrow) {
    ladder.Initialize(steps);
    ladder.Run();
    ladder.ValidateFeature();
    // Takes any arguments, so the same handler fits both events.
    const auto fail = [](const auto&...) { throw engine::StateError("a listener fails"); };
    listening += deferred.Cleared.Subscribe(fail);
    listening += ladder.RewardsUpdated.Subscribe(fail);
    const Saved saved(ladder);
    deferred.Add("Coins", 1);
    // The exceptions of both listeners must not escape or undo the claim: the ladder stands on the
    // next step and was saved once.
    EXPECT_NO_THROW(ladder.ReceiveAvailableReward());
    EXPECT_EQ(ladder.GetAvailableRewardIndex(), 1);
    EXPECT_EQ(saved.count, 1);
}

TEST_F(Gifts, AClockThatWasAYearAheadKeepsTheLadderClosedForOneDayAtMost) {
    ladder.Initialize(steps);
    ladder.Run();
    ladder.ValidateFeature();
    ladder.ReceiveAvailableReward();
    ASSERT_EQ(ladder.GetAvailableRewardIndex(), 1);
    // The last claim now lies a year in the future. The ladder must not wait for that date: it
    // keeps its step for now and begins again after one day.
    Pass(TimeSpan::Days(-365));
    Play(2);
    EXPECT_EQ(ladder.GetAvailableRewardIndex(), 1);
    Pass(TimeSpan::Days(1));
    Play(2);
    EXPECT_EQ(ladder.GetAvailableRewardIndex(), 0);
}

TEST_F(Gifts, TheLadderStartsWhenItHasBothConfigAndProfile) {
    // The clock stands at 1 June, 10:00, so midnight has passed since this claim and the ladder is
    // due to begin again.
    const auto yesterday = Json(
        R"({"is_feature_available": true, "received_rewards_count": 1, "last_received_reward_date": "30.05.2026 12:00:00"})");
    const Saved saved(ladder);
    ladder.SetMemento(yesterday);
    ladder.Run();
    Play(1);
    EXPECT_FALSE(ladder.IsFeatureAvailableToken().Value());
    // Initialize restores the saved step as it is. Beginning again is left to a tick, as the last
    // part of this test shows.
    ladder.Initialize(steps);
    EXPECT_EQ(ladder.GetAvailableRewardIndex(), 1);

    ladder.Stop();
    Play(1);
    // With the config already known, an empty profile leaves the ladder closed. Loading a profile
    // does not count as a change, so nothing is saved.
    ladder.SetMemento(Json("{}"));
    ladder.Run();
    EXPECT_FALSE(ladder.IsFeatureAvailableToken().Value());
    EXPECT_EQ(saved.count, 0);

    ladder.Stop();
    ladder.SetMemento(yesterday);
    ladder.Run();
    Play(1);
    EXPECT_EQ(ladder.GetAvailableRewardIndex(), 0);
}

TEST_F(Gifts, ThePresentStaysAvailableUntilItIsTaken) {
    const OneTimeRewardConfigModel config{.availability_condition = {"IsDue()"}, .reward = {.reward = {"", "gems", 5}}};
    const Saved saved(present);
    present.Initialize(config);
    present.Run();
    // The present is not open yet, so this claim gives nothing. The first validation opens and
    // saves it; the second finds no change.
    present.ReceiveReward();
    present.ValidateFeature();
    present.ValidateFeature();
    EXPECT_EQ(saved.count, 1);

    // The condition no longer holds, but the saved text says that the present is open, so the next
    // run can still claim it.
    is_due = false;
    OneTimeRewardFacade next_run(evaluator, receipts);
    const Saved saved_again(next_run);
    next_run.SetMemento(Json(saved.text));
    next_run.Run();
    next_run.Initialize(config);
    next_run.ReceiveReward();
    EXPECT_EQ(receipts.text, "gems 5 for one_time_reward;");
    EXPECT_EQ(saved_again.text, R"({"is_feature_available":true,"is_rewards_received":true})");

    next_run.Reset();
    EXPECT_EQ(saved_again.text, R"({"is_feature_available":false,"is_rewards_received":false})");
    EXPECT_TRUE(next_run.IsFeatureAvailableToken().Value());
}

} // namespace
} // namespace economy::gifts
