// A thumb that taps twice, or goes on tapping, buys and chooses nothing that its owner did not want.
#include "engine/input/input.h"
#include "game/events/api/daily_spin.h"
#include "game/feature_windows/api/buy_booster.h"
#include "game/game_foundation/features_activator/features.h"
#include "game/shop/api/shop_window.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "tests/game/feature_windows/shopper.h"
#include "tests/game/logged_in.h"
#include "tests/game/played_lessons.h"
#include "tests/game/played_level.h"

namespace feature_windows {
namespace {

using ui_framework::navigation::NavigationManager;

// Works with places on the screen instead of buttons: a place is worked out while its control
// exists and tapped again later, whatever window lies there by then.
struct Slips : Shopper {
    engine::Vector2 Place(const std::string& path) {
        // A missing control throws with its path, so the test stops there instead of tapping some
        // meaningless point.
        if (const auto* const button = game.Find(path)) return game.PlaceOf(*button);
        throw engine::KeyError("there is no " + path);
    }
    std::pair<int, int> Money() { return {CoinsOf(game), GemsOf(game)}; }
    // The windows beneath are at rest. What the first tap closes is open, and the second one meets the price.
    void ExpectToBuyNothing(const std::string& first, const std::string& price, float pause) {
        const auto money = Money();
        // Both places are taken while the upper window is still open, so closing it cannot shift
        // the second tap.
        const engine::Vector2 place = Place(price);
        // With an empty first path both taps land on the price: the upper window receives the
        // first one, and the price may be reached by the second.
        game.Tap(first.empty() ? place : Place(first));
        game.Run(pause);
        game.Tap(place);
        // Gives a purchase time to go through before the balance is compared.
        game.Run(3);
        EXPECT_EQ(Money(), money) << price << " after " << pause << " s";
    }
    static constexpr float pauses[]{0.1f, 0.25f, 0.4f, 0.6f, 0.8f, 1.f, 1.2f, 1.3f, 1.4f};
};

TEST_F(Slips, ASecondTapOnARewardBuysNothing) {
    EnterShop();
    // Plenty of both currencies, so that lack of money cannot be what prevents an unwanted
    // purchase.
    SetMoney(game, 10'000, 10'000);
    for (const auto& [category, product, window] : {std::tuple("Boosters", "pack_quickpick", "Rewards"),
                                                    {"Chests", "chest_oak", "ChestReward"},
                                                    {"Coins", "coins_small", "Rewards"}}) {
        FindInShop(game, category, product);
        const std::string price = "Shop/" + std::string(product) + "/Buy";
        for (const float pause : pauses) {
            // This purchase is intended. ExpectToBuyNothing reads the balance only afterwards, so
            // its price does not count as a slip.
            game.TapOn(price);
            ExpectWindow(game, window);
            game.Run(2);
            ExpectToBuyNothing("", price, pause);
            // The reward has closed and the second tap has opened nothing new; the next round also
            // needs the shop on top.
            EXPECT_EQ(game.TopWindow(), "Shop");
        }
    }
}

TEST_F(Slips, ASecondTapOnTheShopsCloseButtonBuysNothingBeneathIt) {
    // For each pause the shop is opened over the window that shows the price, so that closing it
    // uncovers that price under the thumb.
    const auto expect = [&](const std::string& price) {
        SetMoney(game, 10'000, 10'000);
        for (const float pause : pauses) {
            NavigationManager::Current().AddScenario("Shop", shop::ShopWindowScenarioModel{"Test"});
            ExpectWindow(game, "Shop");
            ExpectToBuyNothing("Shop/Close", price, pause);
        }
    };
    EnterMenu(40);
    // The free turn is used and its prize collected first, because the wait below is for the
    // button that sells another turn.
    game.TapOn("MainMenu/DailySpin");
    game.TapOn("DailySpin/Free");
    game.TapOn("DailySpin/Collect");
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("DailySpin/ForGems"); }, 5));
    expect("DailySpin/ForGems");

    OpenLevel(game, 13);
    NavigationManager::Current().AddScenario("BuyBooster",
                                             BuyBoosterWindowScenarioModel{economy::boosters::BoosterType::Hint});
    ExpectWindow(game, "BuyBooster");
    expect("BuyBooster/BuyForCoins");
    // Leaves the booster window, so that the time can run out in the level beneath it.
    game.PressBack();
    RunOutOfTime(game);
    expect("TimerExpired/TimeForGems");
}

TEST_F(Slips, ASecondTapOnTheWheelsPrizeNeitherTurnsItAgainNorChangesTheReminder) {
    EnterMenu(40);
    // The gems pay for the turn that ends each round. With no coins at the start, coins in the
    // balance come from the wheel.
    SetMoney(game, 0, 10'000);
    game.TapOn("MainMenu/DailySpin");
    game.TapOn("DailySpin/Free");
    const auto& wheel = game.Get<events::daily_spin::IDailySpinFacade>();
    for (const float pause : pauses) {
        // Nothing checks the result here: if the prize has not appeared within 20 seconds, Place
        // throws a few lines below.
        game.RunUntil([&] { return game.Sees("DailySpin/Collect"); }, 20);
        game.Run(2);
        // Read after the paid turn of the previous round, so only what the two taps do can change
        // it.
        const auto money = Money();
        const bool is_reminded = wheel.IsNotificationsEnabled();
        const engine::Vector2 place = Place("DailySpin/Collect");
        game.Tap(place);
        game.Run(pause);
        game.Tap(place);
        game.Run(3);
        EXPECT_EQ(Money(), money) << "after " << pause << " s";
        // Only 0.1, 0.25, 0.4 and 0.6 s are held to this. From 0.8 s on, the second tap may change
        // the reminder, but it still must not cost anything.
        if (pause < 0.7f) EXPECT_EQ(wheel.IsNotificationsEnabled(), is_reminded) << "after " << pause << " s";
        // Starts the next turn, so that each pause meets a new prize. The turn started in the last
        // round is not examined.
        game.TapOn("DailySpin/ForGems");
    }
}

TEST_F(Slips, ASecondTapOnNextLevelStartsNoAdvertisement) {
    game.Get<game_foundation::features_activator::IFeaturesActivator>().ApplyFinalState();
    OpenLevel(game, 4);
    for (const float pause : {0.5f, 0.8f, 1.1f, 1.4f}) {
        SolveLevel(game);
        ASSERT_TRUE(game.RunUntil([&] { return game.Sees("WinLevel/Next"); }, 10));
        game.Run(4);
        const engine::Vector2 place = Place("WinLevel/Next");
        game.Tap(place);
        game.Run(pause);
        game.Tap(place);
        game.Run(3);
        // GetBooster is the button that opens StandInPanel. It has to be visible, which proves
        // that the next level's window has come, while the panel must not be.
        ASSERT_TRUE(game.Sees("StartLevel/GetBooster") && !game.Sees("StandInPanel")) << "after " << pause << " s";
        // Goes on into the level that was reached, so the next pause is tried at the end of that
        // one.
        game.TapOn("StartLevel/Play");
        WaitForBoard(game);
    }
}

// With the lessons, since the first one of the menu sends the player there.
TEST(SlipOnNextLevel, DoesNotChooseBetweenTheEarlierProgressAndThisOne) {
    // Each pause gets a game of its own, in which the choice between the two progresses is still
    // to be made.
    for (const float pause : {0.25f, 0.5f, 0.8f, 1.1f, 1.4f}) {
        PlayedGame game(WithLessons);
        SetEarlierProgress(game, 250);
        OpenLevel(game, 2);
        SolveLevel(game);
        ASSERT_TRUE(game.RunUntil([&] { return game.Sees("WinLevel/Next"); }, 10));
        game.Run(4);
        const engine::Vector2 place = game.PlaceOf(*game.Find("WinLevel/Next"));
        game.Tap(place);
        game.Run(pause);
        game.Tap(place);
        game.Run(3);
        // If the second tap had hit one of the choices, this window would no longer be on top.
        ASSERT_EQ(game.TopWindow(), "ChooseProgress") << "after " << pause << " s";

        // A hand that rests on the screen does not keep the player from choosing.
        game.World().Part<engine::input::Input>().Press({10, 10}, /*finger=*/1);
        game.TapOn("ChooseProgress/Earlier");
        ExpectWindow(game, "ChooseProgressReward");
    }
}

TEST_F(Slips, OneTapStartsTheAdvertisementOfAnOfferAndFurtherOnesDoNotLeaveIt) {
    game.Get<game_foundation::features_activator::IFeaturesActivator>().ApplyFinalState();
    EnterMenu(10);
    game.TapOn("MainMenu/Play");
    ExpectWindow(game, "StartLevel");
    game.Run(2);
    const engine::Vector2 place = Place("StartLevel/GetBooster");
    // Five taps 0.1 s apart: the first should open the panel, and the other four fall while it is
    // opening or open.
    for (int taps = 0; taps < 5; ++taps) {
        game.Tap(place);
        game.Run(0.1f);
    }
    EXPECT_TRUE(game.Sees("StandInPanel"));
    game.TapOn("StandInPanel/Leave");
    // Leaving once is enough to get back to the offer.
    EXPECT_EQ(game.TopWindow(), "StartLevel");
}

TEST_F(Slips, AThumbThatGoesOnTappingTheBoardWhenTheTimeIsUpDoesNotGiveUpTheLevel) {
    OpenLevel(game, 13);
    RunOutOfTime(game);
    const engine::Vector2 place = Place("TimerExpired/Close");
    // Ten taps 0.4 s apart keep on for four seconds, so it is the rhythm that must be ignored and
    // not just the first tap.
    for (int taps = 0; taps < 10; ++taps) {
        game.Tap(place);
        game.Run(0.4f);
    }
    EXPECT_EQ(game.TopWindow(), "TimerExpired");
    // The same button still works once the tapping has stopped.
    game.TapOn("TimerExpired/Close");
    ExpectWindow(game, "LoseLevel");
}

TEST_F(Slips, FurtherTapsAskAndInviteNobodyTwice) {
    LogIn(game);
    auto& network = game.Get<stand_ins::people::SocialNetwork>();
    // The network takes a second to answer, while the three taps come within 0.4 s.
    network.behaviour = {.seconds = 1};
    game.Open(ScenarioType::FacebookGiftsAndInvite);
    std::size_t sent = 0;
    for (const auto& [tab, button] : {std::pair("GiftsTab", "Gifts/Ask"), {"InviteTab", "Invitations/Invite"}}) {
        game.TapOn(tab);
        // The second round shows that the button works again once the first request is finished.
        for (int time = 0; time < 2; ++time) {
            const engine::Vector2 place = Place(button);
            for (int taps = 0; taps < 3; ++taps) {
                game.Tap(place);
                game.Run(0.2f);
            }
            game.TapOn("StandInPanel/Confirm");
            game.Run(3);
            EXPECT_FALSE(game.Sees("StandInPanel")) << button;
            // The counter runs across both tabs: one confirmation per round makes 1, 2, 3 and 4,
            // however often the button was tapped.
            EXPECT_EQ(network.sent.size(), ++sent) << button;
        }
    }
}

TEST_F(Slips, AHastyThumbBuysNothingAndACalmOneWhatItTaps) {
    OpenLevel(game, 13);
    // Without coins, only gems can pay for more time.
    SetMoney(game, 0, 100);
    RunOutOfTime(game);
    const engine::Vector2 price = Place("TimerExpired/TimeForGems");
    // Twenty taps at intervals of 0.25 s, five seconds in all, never leave a gap long enough to
    // count as a decision.
    for (int taps = 0; taps < 20; ++taps) {
        game.Tap(price);
        game.Run(0.25f);
    }
    EXPECT_EQ(GemsOf(game), 100);
    // The first calm tap comes 0.25 + 0.85 = 1.1 s after the last hasty one, the second 0.85 s
    // after that. Together they cost 10 of the 100 gems.
    for (int taps = 0; taps < 2; ++taps) {
        game.Run(0.85f);
        game.Tap(price);
    }
    EXPECT_EQ(GemsOf(game), 90);
}

} // namespace
} // namespace feature_windows
