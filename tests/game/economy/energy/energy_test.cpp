/*
 * Checks how energy comes back with time, how it is spent in transactions, and how an unlimited
 * period makes spending free. The refill controller, the flow controller and the unlimited manager
 * work around one wallet and one invented clock, so an effect of any of them shows in the same
 * energy value. Refill and flow need their settings through Initialize, and several tests act
 * before that call to fix what happens then. Progress and unlimited time are also passed through
 * JSON to imitate a new run.
 */
#include "game/economy/energy/flow.h"
#include "game/economy/energy/refill.h"
#include "game/economy/energy/unlimited.h"
#include "game/game_foundation/user_data/user_profile_data_provider.h"
#include "tests/game/economy/bare_economy.h"
#include "tests/game/economy/wallet_with_energy.h"

namespace economy::energy {
namespace {

using engine::TimeSpan;
constexpr auto common = rewards::RewardModificationReason::Common;

struct Energy : BareEconomy {
    Energy() {
        // Keeps only the amounts of real refills; other updates are ignored.
        listening += refill.Updated.Subscribe([this](const auto& update) {
            if (update.event_type == EnergyRefillControllerUpdatedEventType::Refilled)
                refills.push_back(update.refilled_energy_amount);
        });
    }

    // The tests below count on one unit per 30 minutes, a refill limit of 7 and a price of 2 for
    // each transaction.
    EnergyRefillDataModel settings = Read<EnergyRefillDataModel>(
        R"({"refill_period_minutes": 30, "energy_refill_period_amount": 1, "refill_amount": 1,
            "max_refilled_amount": 7, "max_all_sources_amount": 10, "stack_amount": 2})");
    WalletWithEnergy wallet;
    // Refers into the wallet, so it has to be declared after it.
    WalletWithEnergy::Item& energy = wallet.energy;
    EnergyRefillProgressProvider progress;
    EnergyRefillController refill{ticks, wallet, progress, clock};
    EnergyFlowController flow{wallet};
    UnlimitedEnergyManager unlimited{clock, flow, ticks};
    std::vector<int> refills;
};

TEST_F(Energy, CatchesUpOnTheTimeAwayAndKeepsTheRest) {
    // In 95 minutes three full periods pass, so 2 becomes 5. The 5 minutes left over are kept: the
    // next unit is 25 minutes away, and the two still missing take 25 + 30 = 55.
    energy.Reset(2);
    EnergyRefillProgressProvider last_run;
    last_run.SetLastEnergyRefillTime(now - TimeSpan::Minutes(95));
    progress.SetMemento(Json(TextOf(last_run.GetMemento())));
    refill.Initialize(settings);
    EXPECT_EQ(energy.Value(), 5);
    EXPECT_EQ(refill.EnergyRefillTimeLeft(), TimeSpan::Minutes(25));
    EXPECT_EQ(refill.EnergyFullRefillTimeLeft(), TimeSpan::Minutes(55));

    Pass(TimeSpan::Days(1));
    EXPECT_EQ(energy.Value(), 7);
    EXPECT_EQ(refill.EnergyFullRefillTimeLeft(), TimeSpan());

    // A refill period begins only when energy falls below the limit.
    energy.SetValue(6, {});
    // The period began when energy fell to 6. Falling further to 5 does not restart it, so 20 of
    // the 30 minutes remain.
    Pass(TimeSpan::Minutes(10));
    energy.SetValue(5, {});
    EXPECT_EQ(refill.EnergyRefillTimeLeft(), TimeSpan::Minutes(20));
}

TEST_F(Energy, ComesAfterOnePeriodAlthoughTheClockWasAYearAhead) {
    energy.Reset(2);
    // A refill time in the future must not block refills until the clock reaches it; one ordinary
    // period is enough.
    progress.SetLastEnergyRefillTime(now + TimeSpan::Days(365));
    refill.Initialize(settings);
    Pass(TimeSpan::Minutes(30));
    EXPECT_EQ(energy.Value(), 3);
}

TEST_F(Energy, ReportsOnlyTheAmountThatFittedUnderTheLimit) {
    settings.energy_refill_amount = 5;
    refill.Initialize(settings);
    // From 0 the first refill gives 5, and only 2 more fit under the limit of 7.
    EXPECT_THAT(refills, testing::ElementsAre(5, 2));
}

TEST_F(Energy, NeverLoopsOnBrokenSettings) {
    // Refills of 0 never reach the limit, so catching up has to end by itself, here after one
    // report.
    settings.energy_refill_amount = 0;
    refill.Initialize(settings);
    EXPECT_EQ(refills.size(), 1u);

    settings.refill_period_minutes = 0;
    EXPECT_THROW(refill.Initialize(settings), engine::ArgumentError);
    // After the refused settings the ticks add no refill either.
    Play(2);
    EXPECT_EQ(refills.size(), 1u);
}

TEST_F(Energy, IsSpentInTransactions) {
    flow.Initialize(settings);
    energy.Reset(3);
    // Starting takes the 2 units at once, and the 1 left is too little for another transaction.
    // The first cancel gives them back; the second finds nothing open, or energy would be 5.
    flow.StartEnergySpendingTransaction();
    EXPECT_FALSE(flow.CanSpendEnergy());
    flow.CancelEnergySpendingTransaction();
    flow.CancelEnergySpendingTransaction();
    EXPECT_EQ(energy.Value(), 3);

    flow.StartEnergySpendingTransaction();
    flow.CommitEnergySpendingTransaction();
    // A committed transaction can no longer be cancelled, so energy stays at 1.
    flow.CancelEnergySpendingTransaction();
    EXPECT_EQ(energy.Value(), 1);

    flow.AddEnergy(50, common, "");
    flow.StartEnergySpendingTransaction();
    flow.CancelEnergySpendingTransaction();
    EXPECT_EQ(energy.Value(), 8);
}

TEST_F(Energy, AnswersInAGameThatHasNone) {
    game_foundation::user_data::UserProfileDataProvider plain_wallet;
    EnergyFlowController no_flow(plain_wallet);
    EnergyRefillController no_refill(ticks, plain_wallet, progress, clock);
    // The first round runs before Initialize and the second after it. Without an energy item,
    // spending is allowed in both and no refill is active.
    for (int round = 0; round < 2; ++round) {
        no_flow.AddEnergy(1, common, "");
        no_flow.ResetToMaximum(common, "");
        no_flow.StartEnergySpendingTransaction();
        Play(1);
        EXPECT_TRUE(no_flow.CanSpendEnergy());
        EXPECT_FALSE(no_refill.EnergyRefillingIsActive());
        no_flow.Initialize(settings);
        no_refill.Initialize(settings);
    }
}

TEST_F(Energy, IsFreeWhileAnUnlimitedPeriodLasts) {
    const Saved saved(unlimited);
    unlimited.Run();
    unlimited.AddMinutes(30, {});
    // Without settings the flow has no maximum to fill to. Initialize then raises energy to 7, and
    // the transaction that follows costs nothing.
    EXPECT_EQ(energy.Value(), 0);
    flow.Initialize(settings);
    flow.StartEnergySpendingTransaction();
    EXPECT_EQ(energy.Value(), 7);

    Pass(TimeSpan::Minutes(20));
    // The new minutes are added to the 10 still left, which makes 40. They come through Stop and
    // the saved text unchanged.
    unlimited.AddMinutes(30, {});
    unlimited.Stop();
    unlimited.SetMemento(Json(saved.text));
    unlimited.Run();
    EXPECT_TRUE(unlimited.IsActive());
    EXPECT_EQ(unlimited.TimeLeft(), TimeSpan::Minutes(40));

    Pass(TimeSpan::Minutes(40));
    Play(3);
    // Two additions and the end of the period account for the three saves; the later ticks add
    // none.
    EXPECT_EQ(saved.count, 3);
    flow.StartEnergySpendingTransaction();
    EXPECT_EQ(energy.Value(), 5);
}

TEST_F(Energy, IsSpentAgainWhenAnUnlimitedPeriodEndedBeforeTheSettingsCame) {
    unlimited.AddMinutes(30, {});
    unlimited.Reset();
    flow.Initialize(settings);
    flow.StartEnergySpendingTransaction();
    // The ended period leaves no free spending behind. Starting does not check the balance, so 0 -
    // 2 gives -2; whether energy suffices is asked through CanSpendEnergy.
    EXPECT_EQ(energy.Value(), -2);
}

} // namespace
} // namespace economy::energy
