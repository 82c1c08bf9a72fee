/*
 * Checks that the currency and energy panels show a reward only once it has arrived, and the true
 * balance in all other cases. A grant is first noted in the deferred storage and then added to the
 * balance, so the panel can hold the amount back. Invoking the deferred actions of that currency,
 * or clearing the storage, lets the number count up. Spending, hiding or reuse from the pool in
 * the middle of a count must not leave a wrong number.
 */
#include "game/window_layer/hud/currency_panel.h"
#include "game/window_layer/hud/energy_panel.h"
#include "tests/game/window_layer/views_page.h"

namespace window_layer::hud {
namespace {

using game_foundation::user_data::UserProfileItemInt;
using game_foundation::user_data::UserProfileItemType;

struct HudPanels : ViewsPage {
    // The balances are set before the panel is shown, so it opens with them and has nothing to
    // count.
    HudPanels() {
        coins.Reset(100);
        gems.Reset(7);
        ShowHud();
    }
    // Hides the panel while the models it is bound to still exist, as members are destroyed after
    // this body.
    ~HudPanels() override { Hide("Hud"); }
    void ShowHud() {
        Show<HudPanelViewModel>("Hud",
                                std::make_shared<CurrencyPanelViewModel>(coins, effects, waiting, can_add, is_sale),
                                std::make_shared<CurrencyPanelViewModel>(gems, effects, waiting));
    }
    // The order matters: if the balance changed first, the panel would take the amount for one
    // that needs no waiting. The storage key is the type as text, the same word that
    // InvokeDeferredActions gets.
    void Grant(UserProfileItemInt& item, int amount) {
        waiting.Add(engine::ToText(item.ProfileItemType()), amount);
        item.ChangeValue(amount, {});
    }
    int Coins() { return std::stoi(TextOf("Coins/Amount")); }

    UserProfileItemInt coins{UserProfileItemType::Coins}, gems{UserProfileItemType::Gems};
    app::deferred_animations::IDeferredAnimationsManager effects;
    economy::rewards::IRewardDeferredStorage& waiting = Get<economy::rewards::IRewardDeferredStorage>();
    DynamicValueModel<bool> can_add{true}, is_sale;
};

TEST_F(HudPanels, ARewardIsAddedToTheNumberWhenItHasArrived) {
    Grant(coins, 20);
    Grant(coins, 30);
    // Another currency arrives, which must not release the coins.
    effects.InvokeDeferredActions("Gems");
    Run(2);
    EXPECT_EQ(Coins(), 100);

    effects.InvokeDeferredActions("Coins");
    Run(0.1f);
    EXPECT_GT(At("Coins/Icon").LocalScale().x, 1.2f);
    Run(0.4f);
    // Half a second after the arrival the number is still on its way from 100 to 150; both grants
    // are counted together.
    EXPECT_NEAR(Coins(), 127, 2);
    Run(0.6f);
    EXPECT_EQ(Coins(), 150);
    EXPECT_EQ(TextOf("Gems"), "7");
}

TEST_F(HudPanels, SpendingWhileThePanelCountsLeavesTheTrueBalance) {
    Grant(coins, 50);
    // Drops the held amount without any flight, so the panel starts to count right away.
    waiting.ClearAll();
    Run(0.3f);
    coins.ChangeValue(-80, {});
    // 100 + 50 - 80 = 70. The wait must fail: the number shows 70 at once, and the broken-off
    // count must not move it in the next 2 seconds.
    EXPECT_FALSE(RunUntil([&] { return Coins() != 70; }, 2));
}

TEST_F(HudPanels, APanelThatIsHiddenWhileItCountsComesBackWithTheFullBalance) {
    Grant(coins, 50);
    waiting.ClearAll();
    Run(0.3f);
    At("Hud").SetActive(false);
    At("Hud").SetActive(true);
    // Read without a frame in between, so the panel must catch up at the moment it is shown.
    EXPECT_EQ(Coins(), 150);
}

TEST_F(HudPanels, CoinsAreCountedOnlyWhenTheyHaveFlownToThePanel) {
    // With this lock held, clearing the storage no longer starts the count as it does in the tests
    // above; only the arrival does.
    waiting.AddHandlerLock(this);
    Grant(coins, 50);
    waiting.ClearAll();
    Run(2);
    EXPECT_EQ(Coins(), 100);
    effects.InvokeDeferredActions("Coins");
    Run(2);
    EXPECT_EQ(Coins(), 150);
}

TEST_F(HudPanels, ThePlusAndTheSaleMarkAskForMoreOfTheCurrency) {
    // The gems were given no can_add model, so their panel has no plus and sends nothing.
    TapOn("Gems");
    EXPECT_TRUE(actions.empty());
    EXPECT_TRUE(Sees("Coins/Plus") && !Sees("Coins/Sale") && !Sees("Gems/Plus"));
    is_sale.SetValue(true);
    EXPECT_TRUE(Sees("Coins/Sale") && !Sees("Coins/Plus"));
    TapOn("Coins");
    ASSERT_EQ(actions.size(), 1u);
    EXPECT_EQ(actions[0].action_type_token, "HudAddCurrencyClicked");
    EXPECT_EQ(actions[0].data.GetValue<UserProfileItemType>(), UserProfileItemType::Coins);

    can_add.SetValue(false);
    TapOn("Coins");
    EXPECT_EQ(actions.size(), 1u);

    // The same object, out of its pool.
    Hide("Hud");
    can_add.SetValue(true);
    ShowHud();
    TapOn("Coins");
    // Exactly one more action: a second one would mean that the first showing left its click
    // handler on the pooled object.
    EXPECT_EQ(actions.size(), 2u);
}

// Stands in for the unlimited energy, with the time left as its only state; it is active while
// that time is above zero.
struct Unlimited final : economy::energy::IUnlimitedEnergyManager {
    bool IsActive() const override { return left > engine::TimeSpan(); }
    engine::TimeSpan TimeLeft() const override { return left; }
    void AddMinutes(int minutes, const game_foundation::user_data::UserProfileModificationContext&) override {
        // Replaces the time left and doesn't add to it. It is set before the event, so listeners
        // read the new value.
        left = engine::TimeSpan::Minutes(minutes);
        Changed.Raise();
    }
    void Reset() override {}
    std::string MementoName() const override { return ""; }
    core::serialize::IDataRepository GetMemento() override { return {}; }
    void SetMemento(const core::serialize::IDataRepository&) override {}
    void Run() override {}
    void Stop() override {}

    engine::TimeSpan left;
};

TEST_F(HudPanels, EnergyDoesNotChangeWhileARewardIsStillFlyingToIt) {
    using namespace economy::energy;
    UserProfileItemInt energy(UserProfileItemType::Energy);
    Unlimited unlimited;
    energy.Reset(5);
    Show<EnergyPanelViewModel>("Energy", energy, Get<IEnergyRefillController>(), unlimited, waiting, effects,
                               Get<IEnergyFlowController>());
    EXPECT_EQ(TextOf("Energy"), "5 Full");
    EXPECT_FALSE(Sees("Energy/Plus"));

    Grant(energy, 2);
    EXPECT_EQ(TextOf("Energy"), "5 Full");
    effects.InvokeDeferredActions("Energy");
    // Energy jumps to its new number without counting, so no frame is run first.
    EXPECT_EQ(TextOf("Energy"), "7 Full");
    // The panel has also taken the amount out of the storage; otherwise it would be held back
    // again at the next change.
    EXPECT_TRUE(waiting.IsEmpty());

    unlimited.AddMinutes(30, {});
    // The balance is 8 now, but the text keeps its 7 while the unlimited time runs.
    energy.ChangeValue(1, {});
    EXPECT_EQ(TextOf("Energy"), "7 30:00");
    EXPECT_TRUE(Sees("Energy/Endless"));
}

// A refill whose remaining time the test sets by hand. It raises no event by itself, so the test
// must raise Updated after each change.
struct Refill final : economy::energy::IEnergyRefillController {
    void Initialize(const economy::energy::EnergyRefillDataModel&) override {}
    bool EnergyRefillingIsActive() const override { return left > engine::TimeSpan(); }
    engine::TimeSpan EnergyRefillTimeLeft() const override { return left; }
    engine::TimeSpan EnergyFullRefillTimeLeft() const override { return {}; }
    engine::TimeSpan EnergyRefillPeriod() const override { return {}; }
    int EnergyRefillAmount() const override { return 1; }
    int MaxEnergyRefillAmount() const override { return 5; }

    engine::TimeSpan left = engine::TimeSpan::Seconds(90);
};

TEST_F(HudPanels, EnergyCountsDownToItsNextRefill) {
    UserProfileItemInt energy(UserProfileItemType::Energy);
    Unlimited unlimited;
    Refill refill;
    energy.Reset(4);
    Show<EnergyPanelViewModel>("Energy", energy, refill, unlimited, waiting, effects,
                               Get<economy::energy::IEnergyFlowController>());
    EXPECT_EQ(TextOf("Energy"), "4 01:30");
    // With no time left the panel says Full even at 4 of 5, so the word depends on whether a
    // refill is running, not on the balance.
    for (const auto& [seconds, text] : {std::pair{59, "4 00:59"}, {0, "4 Full"}}) {
        refill.left = engine::TimeSpan::Seconds(seconds);
        refill.Updated.Raise({});
        EXPECT_EQ(TextOf("Energy"), text);
    }
}

} // namespace
} // namespace window_layer::hud
