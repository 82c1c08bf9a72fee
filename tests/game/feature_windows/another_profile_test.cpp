// The player has gone on with another device, whose profile arrives under an open window.
#include "game/economy/api/boosters.h"
#include "game/economy/api/laddered_offer.h"
#include "game/economy/api/rewards.h"
#include "tests/game/feature_windows/shopper.h"
#include "tests/game/other_profile.h"
#include "tests/game/played_level.h"

namespace feature_windows {
namespace {

using economy::rewards::RewardModificationReason;

struct AnotherProfile : Shopper {
    // The second that runs after the exchange gives the open windows time to take over the new
    // profile.
    void GoOnWith(const std::vector<std::string>& profile) {
        ReplaceProfile(game, profile);
        game.Run(1);
    }
};

TEST_F(AnotherProfile, AGiftThatWasTakenThereIsGoneFromTheMenuAndFromItsWindow) {
    EnterMenu(7);
    const auto with_gift = CopyOfProfile(game);
    game.TapOn("MainMenu/Offers/harvest");
    game.TapOn("Offer/Buy");
    TakeRewards(game);
    ExpectWindow(game, "MainMenu");
    const auto without_gift = CopyOfProfile(game);

    // Under the open menu the gift has to come back and go again, so the icon follows the profile
    // in both directions.
    GoOnWith(with_gift);
    EXPECT_TRUE(game.Sees("MainMenu/Offers/harvest"));
    GoOnWith(without_gift);
    EXPECT_FALSE(game.Sees("MainMenu/Offers/harvest"));

    GoOnWith(with_gift);
    game.TapOn("MainMenu/Offers/harvest");
    ExpectWindow(game, "Offer");
    // Now the window of the gift itself is open when the gift disappears. It must close by itself
    // and leave the player in the menu.
    GoOnWith(without_gift);
    EXPECT_EQ(game.TopWindow(), "MainMenu");
    EXPECT_FALSE(game.Sees("MainMenu/Offers/harvest"));
}

TEST_F(AnotherProfile, OpensTheBoostersThatTheShopShowsAsLocked) {
    using enum economy::boosters::BoosterType;
    EnterMenu(27);
    const auto locked = CopyOfProfile(game);
    std::vector<std::vector<std::string>> further;
    // The lamp opens first, although its level is the higher one. further[0] therefore holds only
    // the lamp and further[1] both boosters.
    for (const auto booster : {MagicLamp, Hint}) {
        game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(booster);
        further.push_back(CopyOfProfile(game));
    }
    // The unlocking above changed the running game, so the locked copy is put back before the shop
    // opens.
    GoOnWith(locked);
    game.TapOn("MainMenu/Gems");
    FindInShop(game, "Boosters", "pack_hint");
    EXPECT_EQ(game.TextOf("pack_hint/Locked"), "Opens at level 4");
    EXPECT_EQ(game.TextOf("pack_magiclamp/Locked"), "Opens at level 26");
    GoOnWith(further[0]);
    EXPECT_TRUE(game.Sees("pack_hint/Locked"));
    EXPECT_FALSE(game.Sees("pack_magiclamp/Locked"));

    // This one holds both, and tells when the last of them opens.
    GoOnWith(locked);
    FindInShop(game, "Offers", "offer_starter");
    EXPECT_EQ(game.TextOf("offer_starter/Locked"), "Opens at level 26");
    GoOnWith(further[0]);
    EXPECT_EQ(game.TextOf("offer_starter/Locked"), "Opens at level 4");
    GoOnWith(further[1]);
    EXPECT_FALSE(game.Sees("offer_starter/Locked"));
}

TEST_F(AnotherProfile, APresentThatWasTakenThereIsNotGivenAgain) {
    SkipPresent(game);
    game.Open(ScenarioType::OneTimeReward);
    // The present is marked as taken, so its scenario ends at once without a window or gems.
    EXPECT_EQ(game.TopScenario(), "Opener");
    EXPECT_EQ(GemsOf(game), 0);
}

TEST_F(AnotherProfile, AnOfferThatRunsThereTooGoesOnWithItsTimer) {
    EnterMenu(27);
    const std::string time = game.TextOf("MainMenu/Offers/starter");
    game.TapOn("MainMenu/Offers/starter");
    ExpectWindow(game, "Offer");
    // A copy of the same profile takes the place of the current one, so the offer runs on and its
    // window has to stay open.
    GoOnWith(CopyOfProfile(game));
    EXPECT_EQ(game.TopWindow(), "Offer");
    game.PressBack();
    // Only the first three characters are compared, since the timer goes on while the window is
    // open.
    EXPECT_EQ(game.TextOf("MainMenu/Offers/starter").substr(0, 3), time.substr(0, 3));
    game.LeaveFor(engine::TimeSpan::Days(4));
    game.Run(2);
    EXPECT_FALSE(game.Sees("MainMenu/Offers/starter"));
}

TEST_F(AnotherProfile, AnOpenLadderShowsTheStepsThatWereTakenThere) {
    EnterMenu(15);
    const auto at_first_step = CopyOfProfile(game);
    // All five steps are taken past the window, so the copy holds a finished ladder while the
    // screen later starts from the first step.
    for (int step = 0; step < 5; ++step) game.Get<economy::gifts::ILadderedOfferFacade>().ReceiveAvailableReward();
    const auto at_the_top = CopyOfProfile(game);
    GoOnWith(at_first_step);
    game.TapOn("MainMenu/LadderedOffer");
    ExpectWindow(game, "LadderedOffer");
    EXPECT_TRUE(game.Sees("LadderedOffer/Watch"));
    GoOnWith(at_the_top);
    EXPECT_FALSE(game.Sees("LadderedOffer/Watch"));
    EXPECT_TRUE(game.Sees("LadderedOffer/Step5/Received"));
}

TEST_F(AnotherProfile, PaysForMoreTimeWithTheGemsThatTheWindowShows) {
    SetMoney(game, 0, 100);
    const auto rich = CopyOfProfile(game);
    // The purse is emptied again, so the 100 gems can come only from the profile that arrives
    // while the window is open.
    SetMoney(game, 0, 0);
    OpenLevel(game, 13);
    RunOutOfTime(game);
    GoOnWith(rich);
    EXPECT_EQ(game.TextOf("TimerExpired/Gems"), "100");
    game.TapOn("TimerExpired/TimeForGems");
    ExpectWindow(game, "Game");
    // More time costs 10 gems, taken from the new purse and not from the empty one.
    EXPECT_EQ(GemsOf(game), 90);
}

TEST_F(AnotherProfile, GetsThePrizeAtWhichTheWheelStops) {
    EnterMenu(40);
    SetMoney(game, 0, 1000);
    int prizes = 0;
    const auto grants =
        game.Get<economy::rewards::IRewardsManager>().RewardsProceed.Subscribe([&](const auto& meta, const auto&) {
            if (meta.reason == RewardModificationReason::DailySpin) ++prizes;
        });
    const auto before = CopyOfProfile(game);
    game.TapOn("MainMenu/DailySpin");
    // Free stands here twice because the profile that arrives during the first turn was copied
    // before it was spent, so it brings the free turn back.
    for (const char* const button : {"DailySpin/Free", "DailySpin/Free", "DailySpin/ForGems"}) {
        game.TapOn(button);
        game.Run(1);
        // Only while no prize has been granted is the profile exchanged, so this happens in the
        // middle of the first turn. That turn must still pay its prize.
        if (prizes == 0) GoOnWith(before);
        game.TapOn("DailySpin/Collect");
        game.Run(1);
    }
    EXPECT_EQ(prizes, 3);
}

} // namespace
} // namespace feature_windows
