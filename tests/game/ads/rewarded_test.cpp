// Advertisements that the player asks for, played by taps against the stand-in.
#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "game/economy/api/boosters.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/screens/api/advertisement.h"
#include "game/screens/api/start_level.h"
#include "stand_ins/telemetry/apps_flyer.h"
#include "tests/game/ads/watching.h"
#include "tests/game/played_level.h"

namespace ads {
namespace {

using engine::device::Reachability;
using window_layer::ScenarioType;

struct RewardedAds : testing::Test {
    void Ask(const std::string& unit) {
        game.Open(ScenarioType::Advertisement, screens::AdvertisementScenarioModel{unit, "Here", "Opener"});
    }
    // None while the caller has not been answered.
    std::optional<bool> Answer() {
        // Each call moves the game on by a tenth of a second, so a result that is set in the next
        // frames is still caught.
        game.Run(0.1f);
        const auto* const result = game.ResultOf<screens::AdvertisementScenarioResult>();
        return result ? std::optional(result->result) : std::nullopt;
    }
    bool WindowComes(const std::string& window) {
        return game.RunUntil([&] { return game.TopWindow() == window; }, 15);
    }
    void WaitUntilLoaded() {
        // Pauses between failed loads grow to 64 seconds, so 70 outlasts the longest one.
        EXPECT_TRUE(game.RunUntil([&] { return UnitOf(game, "daily_spin").IsAdReady(); }, 70));
    }
    std::vector<std::string> Units() {
        std::vector<std::string> ids;
        for (const auto* const unit : game.Get<IAdManager>().GetUnitControllersByType(AdTypes::Rewarded))
            ids.push_back(unit->Id());
        EXPECT_EQ(ids.size(), 7);
        return ids;
    }
    void StartAgainWith(Outcome outcome) {
        // The new outcome goes into the member first: the callback given to the game copies it
        // into the mediation that Start builds. Set afterwards, it would miss the first loads.
        load = outcome;
        game.Kill();
        game.Start();
        game.Run(0.1f);
    }
    // Looked up at each call, because a restart builds new services and a kept reference would
    // point at the old ones.
    auto& Behaviour() { return game.Get<Mediation>().behaviour; }

    // Has to stand before the game: members are initialised in the order of declaration, and the
    // callback reads this while the game is being built.
    Outcome load = Outcome::Succeeds;
    PlayedGame game{[this](auto& program) {
        program.services.WhenBuilt(
            [this](engine::Container& services) { services.Get<Mediation>().behaviour.load = load; });
    }};
};

// Three rounds per unit: watched to the end, left after four seconds, and failed at the show.
// Loading is awaited before each, so that a false answer comes from the show and not from a
// missing advertisement.
TEST_F(RewardedAds, EveryUnitAnswersTrueOnlyWhenItWasWatchedToTheEnd) {
    WaitUntilLoaded();
    for (const std::string& unit : Units()) {
        SCOPED_TRACE(unit);
        Ask(unit);
        WatchAd(game);
        EXPECT_EQ(Answer(), true);

        WaitUntilLoaded();
        Ask(unit);
        game.Run(4);
        game.TapOn("StandInPanel/Leave");
        EXPECT_EQ(Answer(), false);

        WaitUntilLoaded();
        Behaviour().show = Outcome::Fails;
        Ask(unit);
        EXPECT_EQ(Answer(), false);
        Behaviour().show = Outcome::Succeeds;
        WaitUntilLoaded();
    }
    EXPECT_EQ(UnitOf(game, "shop_coins").GetViewsCount(), 1);
}

TEST_F(RewardedAds, ARewardThatIsReportedRightAfterTheEndCounts) {
    WaitUntilLoaded();
    Behaviour().show = Outcome::NeverAnswers;
    Ask("daily_spin");
    auto& network = game.Get<Mediation>().RewardedAds();
    network.Displayed.Raise("", {});
    network.Hidden.Raise("", {});
    network.ReceivedReward.Raise("", {"reward", 1}, {});
    EXPECT_EQ(Answer(), true);
}

TEST_F(RewardedAds, AServiceThatTellsEverythingTwiceCostsThePlayerNoSecondView) {
    game.Get<Mediation>().SdkInitialized.Raise(true);
    WaitUntilLoaded();
    Ask("shop_coins");
    ASSERT_TRUE(AnAdComes(game));
    // After eight seconds the advertisement has played out and its reward has been reported; the
    // event below is the second report for the same view.
    game.Run(8);
    game.Get<Mediation>().RewardedAds().ReceivedReward.Raise("", {"reward", 1}, {});
    WatchAd(game);
    EXPECT_EQ(Answer(), true);
    EXPECT_EQ(UnitOf(game, "shop_coins").GetViewsCount(), 1);
}

TEST_F(RewardedAds, WhenNoAdvertisementLoadsThePlayerIsToldAndTheGameGoesOn) {
    for (const Outcome outcome : {Outcome::Fails, Outcome::NeverAnswers}) {
        StartAgainWith(outcome);
        for (const std::string& unit : Units()) {
            SCOPED_TRACE(unit);
            Ask(unit);
            EXPECT_EQ(game.TopWindow(), "WaitingAdsWindow");
            // A load that fails at once does not cut the wait short: after eight seconds the
            // waiting window must still be up, and the time-out follows.
            game.Run(8);
            EXPECT_EQ(game.TopWindow(), "WaitingAdsWindow");
            ASSERT_TRUE(WindowComes("AdsTimeOutWindow"));
            game.TapOn("AdsTimeOutWindow/Close");
            game.Run(1);
            EXPECT_EQ(Answer(), false);
        }
    }
}

struct AdsThatStayAway : RewardedAds {
    // ASSERT macros cannot be used in a constructor, hence EXPECT. The advertisement is loaded
    // first, so the time-out comes from a show that is not answered; shows after this one succeed
    // again.
    AdsThatStayAway() {
        WaitUntilLoaded();
        Behaviour().show = Outcome::NeverAnswers;
        Ask("daily_spin");
        EXPECT_TRUE(WindowComes("AdsTimeOutWindow"));
        Behaviour().show = Outcome::Succeeds;
    }
    auto& Network() { return game.Get<Mediation>().RewardedAds(); }
};

TEST_F(AdsThatStayAway, DoNotHoldThePlayer) {
    game.TapOn("AdsTimeOutWindow/Close");
    game.Run(1);
    EXPECT_EQ(Answer(), false);
}

TEST_F(AdsThatStayAway, GiveTheirRewardWhenTheyComeLate) {
    Network().ReceivedReward.Raise("", {"reward", 1}, {});
    game.Run(1);
    EXPECT_EQ(Answer(), true);
}

TEST_F(AdsThatStayAway, AreFollowedByOthers) {
    // In the first pass the stalled show stays silent; in the second its failure is reported
    // before the retry and must not be taken for the new show's. The end of each pass stalls
    // another show to set up the next.
    for (const bool fails_late : {false, true}) {
        if (fails_late) Network().DisplayFailed.Raise("", {}, {});
        game.Run(0.5f);
        game.TapOn("AdsTimeOutWindow/Retry");
        WatchAd(game);
        EXPECT_EQ(Answer(), true);
        WaitUntilLoaded();
        Behaviour().show = Outcome::NeverAnswers;
        Ask("daily_spin");
        ASSERT_TRUE(WindowComes("AdsTimeOutWindow"));
        Behaviour().show = Outcome::Succeeds;
    }
}

TEST_F(RewardedAds, AnAdvertisementWhoseEndIsNeverReportedDoesNotHoldThePlayer) {
    WaitUntilLoaded();
    Behaviour().show = Outcome::NeverEnds;
    Ask("daily_spin");
    ASSERT_TRUE(AnAdComes(game));
    // Touches on the advertisement are none on the game.
    game.Run(8);
    game.TapOn("StandInPanel/Title");
    game.Run(1);
    ASSERT_EQ(game.TopScenario(), "Advertisement");
    game.TapOn("StandInPanel/Close");
    // Neither the closing nor twenty more seconds may end the wait, as the end is not reported. It
    // takes a touch on the game itself, here at the middle of the 1080 by 1920 screen.
    game.Run(20);
    ASSERT_EQ(Answer(), std::nullopt);
    game.Tap({540, 960});
    ASSERT_TRUE(WindowComes("AdsTimeOutWindow"));

    Behaviour().show = Outcome::Succeeds;
    game.Run(2);
    game.TapOn("AdsTimeOutWindow/Retry");
    WatchAd(game);
    EXPECT_EQ(Answer(), true);
}

TEST_F(RewardedAds, AnAdvertisementThatLoadsAfterARetryIsShown) {
    StartAgainWith(Outcome::NeverAnswers);
    Ask("daily_spin");
    game.TapOn("WaitingAdsWindow/Close");
    game.TapOn("AdsTimeOutWindow/Retry");
    ASSERT_TRUE(WindowComes("WaitingAdsWindow"));
    Behaviour().load = Outcome::Succeeds;
    WatchAd(game);
    EXPECT_EQ(Answer(), true);
}

// The moments are those at which the waiting window opens, stands, runs into its time-out, and closes.
TEST_F(RewardedAds, AnAdvertisementIsShownAtWhateverMomentItLoads) {
    WaitUntilLoaded();
    for (const float seconds : {0.f, 0.03f, 0.1f, 0.3f, 9.1f, 9.5f, 9.9f, 10.f, 10.1f, 10.3f, 10.6f, 11.f}) {
        SCOPED_TRACE(seconds);
        Behaviour().seconds_of_loading = seconds;
        // The first show is left early just to start a fresh load that takes the chosen time; the
        // second Ask then waits while it runs.
        Ask("daily_spin");
        game.TapOn("StandInPanel/Leave");
        game.RunUntil([&] { return game.ResultOf<screens::AdvertisementScenarioResult>(); });
        Ask("daily_spin");
        // A load of 0.3 seconds ends well inside the ten-second wait and is shown by itself; one
        // of 11 seconds ends after it, and may need the retry.
        if (!game.RunUntil([&] { return game.Sees("StandInPanel"); }, 12)) game.TapOn("AdsTimeOutWindow/Retry");
        // Makes the load after this show instant, so that the next pass starts with one ready.
        Behaviour().seconds_of_loading = 0;
        WatchAd(game);
        EXPECT_EQ(Answer(), true);
    }
}

TEST_F(RewardedAds, AListenerThatThrowsCostsNeitherTheRewardNorTheWayBack) {
    game.ExpectError("a faulty listener");
    const auto listening = game.Get<IAdManager>().AdFinished.Subscribe(
        [](const std::string&) { throw engine::StateError("a faulty listener"); });
    WaitUntilLoaded();
    Ask("shop_coins");
    WatchAd(game);
    EXPECT_EQ(Answer(), true);
    EXPECT_EQ(UnitOf(game, "shop_coins").GetViewsCount(), 1);

    Ask("shop_coins");
    game.TapOn("StandInPanel/Leave");
    EXPECT_EQ(Answer(), false);
}

TEST_F(RewardedAds, OfflineThePlayerIsToldSoAndCanTryAgain) {
    // Reachability is set outside the game and before the restart, so the new game starts offline.
    engine::device::SetReachability(Reachability::None);
    StartAgainWith(Outcome::Succeeds);
    for (const std::string& unit : Units()) {
        Ask(unit);
        EXPECT_EQ(game.TopWindow(), "ConnectionLost") << unit;
        game.PressBack();
        game.Run(1);
        EXPECT_EQ(Answer(), false) << unit;
    }
    Ask("daily_spin");
    engine::device::SetReachability(Reachability::LocalNetwork);
    game.TapOn("ConnectionLost/Retry");
    WatchAd(game);
    EXPECT_EQ(Answer(), true);
}

TEST_F(RewardedAds, TheWindowForALostConnectionTellsWhenItIsBack) {
    engine::device::SetReachability(Reachability::None);
    StartAgainWith(Outcome::Succeeds);
    game.Open(ScenarioType::AdsConnectionLost);
    EXPECT_EQ(game.TextOf("AdsConnectionLost/Head"), "No connection");
    engine::device::SetReachability(Reachability::LocalNetwork);
    EXPECT_TRUE(game.RunUntil([&] { return game.TextOf("AdsConnectionLost/Head") == "Back online"; }, 30));
}

TEST_F(RewardedAds, AUnitThatDoesNotExistEndsWithFalse) {
    for (const char* const unit : {"", "no_such_unit"}) {
        Ask(unit);
        EXPECT_EQ(Answer(), false) << unit;
    }
}

TEST_F(RewardedAds, TheDailyLimitHoldsOverARestartAndEndsADayAfterTheFirstView) {
    const int most = UnitOf(game, "shop_coins").GetMaxViewsCount();
    for (int view = 0; view < most; ++view) {
        Ask("shop_coins");
        WatchAd(game);
    }
    StartAgainWith(Outcome::Succeeds);
    WaitUntilLoaded();
    // The period runs from the first view; the tolerance of 0.1 hours, six minutes, covers the
    // time spent on the views and the restart.
    EXPECT_NEAR(UnitOf(game, "shop_coins").GetCooldown().TotalHours(), 24, 0.1);
    EXPECT_TRUE(UnitOf(game, "daily_spin").IsAvailable());
    Ask("shop_coins");
    EXPECT_EQ(game.TopWindow(), "AdsTimeOutWindow");

    game.LeaveFor(engine::TimeSpan::Hours(24));
    game.Run(2);
    game.TapOn("AdsTimeOutWindow/Retry");
    WatchAd(game);
    EXPECT_EQ(Answer(), true);
    // One, not the limit plus one: the expired period has cleared the old views.
    EXPECT_EQ(UnitOf(game, "shop_coins").GetViewsCount(), 1);
}

TEST_F(RewardedAds, MoreTimeIsPaidOnceAndNoneOfItPassesUnderTheAdvertisement) {
    WaitUntilLoaded();
    OpenLevel(game, 13);
    RunOutOfTime(game);
    game.TapOn("TimerExpired/TimeForAd");
    ASSERT_TRUE(AnAdComes(game));
    game.SavePicture("ads/rewarded");
    game.Run(30);
    WatchAd(game);
    WaitForBoard(game);
    EXPECT_EQ(LevelOnScreen(game).TimeAdditionsCount(), 1);
    // 57 to 61 seconds must be left. Had the clock run on during the 30 seconds above, about 30
    // fewer would be.
    EXPECT_NEAR(LevelOnScreen(game).TimerController().TimeToPlay().TotalSeconds(), 59, 2);
}

TEST_F(RewardedAds, TheExtrasBeforeALevelArePaidOnceAndNotForLeavingEarly) {
    game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(economy::boosters::BoosterType::Hint);
    auto& boosters = game.Get<economy::boosters::IBoosterStorageFacade>();
    const auto hints = [&] { return boosters.GetAmount(economy::boosters::BoosterType::Hint); };
    const auto open = [&] {
        WaitUntilLoaded();
        game.Open(ScenarioType::StartLevel, screens::StartLevelWindowScenarioModel{0});
    };
    const auto result = [&] {
        game.Run(1);
        return game.ResultOf<screens::StartLevelWindowScenarioResult>();
    };
    open();
    game.TapOn("StartLevel/AddTime");
    WatchAd(game);
    ASSERT_TRUE(result());
    EXPECT_EQ(result()->additional_time, 60);

    const int before = hints();
    open();
    game.TapOn("StartLevel/GetBooster");
    game.TapOn("StandInPanel/Leave");
    // Leaving early gives no result, so the window stays open and the same button can be tapped
    // again.
    EXPECT_FALSE(result());
    EXPECT_EQ(hints(), before);
    game.TapOn("StartLevel/GetBooster");
    WatchAd(game);
    EXPECT_TRUE(result());
    EXPECT_EQ(hints(), before + 1);
}

TEST_F(RewardedAds, AnExtraIsKeptWhenTheGameIsKilledBeforeTheAdvertisementIsClosed) {
    constexpr auto hint = economy::boosters::BoosterType::Hint;
    // The storage is fetched at each call, since the last count is taken after a restart.
    const auto hints = [&] { return game.Get<economy::boosters::IBoosterStorageFacade>().GetAmount(hint); };
    game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(hint);
    const int before = hints();
    WaitUntilLoaded();
    game.Open(ScenarioType::StartLevel, screens::StartLevelWindowScenarioModel{0});
    game.TapOn("StartLevel/GetBooster");
    // Eight seconds bring the Close button; the booster has to be paid by then, as the kill comes
    // before the tap.
    game.Run(8);
    ASSERT_TRUE(game.Sees("StandInPanel/Close"));
    StartAgainWith(Outcome::Succeeds);
    EXPECT_EQ(hints(), before + 1);
}

TEST_F(RewardedAds, AnalyticsAndTheAttributionHearOnceOfEachShow) {
    using Trigger = game_foundation::custom_events::CustomEventTriggerType;
    std::vector<Trigger> heard;
    const auto listening = game.Get<game_foundation::custom_events::ICustomEventsManager>().CustomEvent.Subscribe(
        [&](const auto& event, auto&) {
            if (engine::ToText(event.event_type).starts_with("Ad")) heard.push_back(event.event_type);
        });
    WaitUntilLoaded();
    Ask("daily_spin");
    WatchAd(game);
    // Three more seconds let a repeated event arrive; ElementsAre would reject it, as it checks
    // count and order.
    game.Run(3);
    EXPECT_THAT(heard, testing::ElementsAre(Trigger::AdDisplayed, Trigger::AdRewardedButtonClick,
                                            Trigger::AdRevenuePaid, Trigger::AdShown));
    const auto& revenues = game.Get<stand_ins::telemetry::AppsFlyer>().revenues;
    ASSERT_EQ(revenues.size(), 1);
    EXPECT_THAT(revenues[0].revenue, testing::FieldsAre("Stand-in", testing::_, "USD", 0.01));
    EXPECT_THAT(revenues[0].parameters, testing::Contains(testing::Pair("ad_type", "Rewarded")));
}

} // namespace
} // namespace ads
