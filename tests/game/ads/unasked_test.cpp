// Advertisements that the player has not asked for: the banner and the interstitials, and the limits of units.
#include <gmock/gmock.h>

#include "engine/assets/assets.h"
#include "game/ads/manager/ad_manager.h"
#include "game/ads/manager/config_provider.h"
#include "tests/game/ads/watching.h"
#include "tests/game/played_level.h"

namespace ads {
namespace {

using engine::TimeSpan;
using testing::ElementsAre;

// Levels are opened by an index that starts at 0, so level 20 has the index 19.
constexpr int level_19 = 18, level_20 = 19;

// Restarts the level; true when an interstitial came, which is then closed.
bool RestartShowsAnAd(PlayedGame& game) {
    game.Run(2);
    game.TapOn("Game/Settings");
    game.TapOn("SettingsGame/Restart");
    const bool has_come = AnAdComes(game);
    if (has_come) game.TapOn("StandInPanel/Close");
    WaitForBoard(game);
    return has_come;
}

void StartAgainInLevel(PlayedGame& game) {
    game.Kill();
    game.Start();
    OpenLevel(game, level_20);
}

TEST(UnaskedAds, NoBannerAndNoInterstitialComesBeforeLevel20) {
    PlayedGame game;
    OpenLevel(game, level_19);
    EXPECT_FALSE(RestartShowsAnAd(game));
    EXPECT_FALSE(game.Sees("StandInBanner"));
    SolveLevel(game);
    game.TapOn("WinLevel/Next");
    EXPECT_FALSE(AnAdComes(game));
}

TEST(UnaskedAds, InterstitialsAreFiveMinutesApartEvenOverARestart) {
    PlayedGame game;
    OpenLevel(game, level_20);
    EXPECT_TRUE(RestartShowsAnAd(game));
    EXPECT_FALSE(RestartShowsAnAd(game));
    // Four minutes are too few, and one more makes five. The restarts between show that the time
    // of the last view is saved, not just held in memory.
    game.LeaveFor(TimeSpan::Minutes(4));
    StartAgainInLevel(game);
    EXPECT_FALSE(RestartShowsAnAd(game));
    EXPECT_GT(UnitOf(game, "game_exit_interstitial").GetTimeBeforeLimitsReset(), TimeSpan());
    game.LeaveFor(TimeSpan::Minutes(1));
    StartAgainInLevel(game);
    EXPECT_TRUE(RestartShowsAnAd(game));
}

TEST(UnaskedAds, NoInterstitialFollowsOnTheHeelsOfARewardedAd) {
    PlayedGame game;
    OpenLevel(game, level_20);
    game.Run(2);
    RunOutOfTime(game);
    game.TapOn("TimerExpired/TimeForAd");
    WatchAd(game);
    // In this level interstitials are allowed and none has been shown yet, so it is the rewarded
    // one that holds back the one after the win.
    SolveLevel(game);
    game.TapOn("WinLevel/Next");
    EXPECT_FALSE(AnAdComes(game));
}

// The boosters lie below the tray: a finger on its way to a number would spend one.
TEST(UnaskedAds, ABannerThatArrivesInTheMiddleOfALevelMovesNothing) {
    PlayedGame game([](auto& program) {
        program.services.WhenBuilt(
            [](engine::Container& services) { services.Get<Mediation>().behaviour.load = Outcome::NeverAnswers; });
    });
    OpenLevel(game, level_20);
    game.Run(2);
    // Heights of the tray and of the first cell, compared exactly below: the room for the banner
    // has to be kept free before it arrives.
    const auto heights = [&] { return std::pair(game.PlaceOf(*game.Find("Game/Tray")).y, PlaceOfCell(game, 0).y); };
    const auto before = heights();
    game.SavePicture("ads/banner_awaited");

    game.Get<Mediation>().behaviour.load = Outcome::Succeeds;
    game.Run(3);
    ASSERT_TRUE(game.Sees("StandInBanner"));
    EXPECT_EQ(heights(), before);
}

// The shop's categories lie where the banner does.
TEST(UnaskedAds, TheBannerMakesWayForTheShopAndComesBackWithTheLevel) {
    PlayedGame game;
    OpenLevel(game, level_20);
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("StandInBanner"); }, 3));
    game.TapOn("Game/Store");
    game.TapOn("Shop/Tabs/Gems");
    game.Run(1);
    EXPECT_TRUE(game.Sees("Shop/gems_small"));
    EXPECT_FALSE(game.Sees("StandInBanner"));

    game.PressBack();
    WaitForBoard(game);
    EXPECT_TRUE(game.Sees("StandInBanner"));
}

TEST(UnaskedAds, TheClockStandsUnderAnInterstitialAndRunsUnderTheBanner) {
    PlayedGame game;
    OpenLevel(game, level_20);
    // Measures how much the level's clock loses while the game runs for the given time: about all
    // of it under the banner, exactly nothing under an interstitial.
    const auto seconds_lost_in = [&](float seconds) {
        const TimeSpan before = LevelOnScreen(game).TimerController().TimeToPlay();
        game.Run(seconds);
        return (before - LevelOnScreen(game).TimerController().TimeToPlay()).TotalSeconds();
    };
    game.Run(2);
    const std::string first_tip = game.TextOf("StandInBanner/Tip");
    game.SavePicture("ads/banner");
    EXPECT_NEAR(seconds_lost_in(65), 65, 1);
    EXPECT_NE(game.TextOf("StandInBanner/Tip"), first_tip);

    UnitOf(game, "game_exit_interstitial").ShowAd({}, {});
    ASSERT_TRUE(AnAdComes(game));
    game.SavePicture("ads/interstitial");
    EXPECT_EQ(seconds_lost_in(20), 0);
}

TEST(UnaskedAds, APlayerWhoHasBoughtNoAdvertisementsKeepsOnlyTheRewardedOnes) {
    PlayedGame game;
    OpenLevel(game, level_20);
    ASSERT_TRUE(game.RunUntil([&] { return game.Sees("StandInBanner"); }, 3));
    game.Get<IAdManager>().SetIsAvailable(false);
    // The choice is made once, before the loop; the second pass starts the game again and so
    // checks that it was saved.
    for (const char* const moment : {"now", "at the next start"}) {
        EXPECT_FALSE(RestartShowsAnAd(game)) << moment;
        EXPECT_FALSE(game.Sees("StandInBanner")) << moment;
        EXPECT_TRUE(UnitOf(game, "daily_spin").IsAvailable() && UnitOf(game, "daily_spin").IsAdReady()) << moment;
        game.Kill();
        game.Start();
        OpenLevel(game, level_20);
    }
}

TEST(UnaskedAds, TheGameIsPlayedWithoutAdvertisementsWhenTheMediationDoesNotStart) {
    // A mediation that does not start leaves the manager without units, unlike one that starts and
    // fails to load: there the units exist and the player is told.
    for (const Outcome outcome : {Outcome::Fails, Outcome::NeverAnswers}) {
        PlayedGame game([&](auto& program) {
            // The type of services is deduced, so Get needs the word template before it to be read
            // as a template.
            program.services.WhenBuilt(
                [&](auto& services) { services.template Get<Mediation>().behaviour.start = outcome; });
        });
        OpenLevel(game, level_20);
        EXPECT_FALSE(RestartShowsAnAd(game));
        EXPECT_FALSE(game.Get<IAdManager>().IsReady());
        EXPECT_THAT(game.Get<IAdManager>().GetUnitControllersByType(AdTypes::Rewarded), testing::IsEmpty());
    }
}

// A second manager, with a config and a mediation of its own.
struct AdUnits : testing::Test {
    // Overrides the given limitation with one view and a condition that holds, and makes each unit
    // a group of its own. The single view blocks a unit only together with a reset time: between,
    // below, has none and is shown several times.
    static AdUnitModel Unit(std::string id, AdTypes type, AdLimitationModel limitation = {}) {
        limitation.views_count = 1;
        limitation.available_expression = {"true"};
        return {.id = id, .group = id, .type = type, .limitation = limitation};
    }
    void Start(AdConfigModel config) {
        // Keys are given for rewarded and interstitial units only, so a banner in the config has
        // none. They are debug keys, matching is_debug below.
        config.platform_unit_keys = {{.unit_key_models = {{.ad_type = AdTypes::Rewarded, .debug_key = "r"},
                                                          {.ad_type = AdTypes::Interstitial, .debug_key = "i"}}}};
        provider.Initialize(std::move(config));
        ads.InitializeMediation(/*is_debug=*/true);
        game.Run(1.5f);
    }
    // Whether an advertisement came. Afterwards it is closed, and the next one has loaded.
    bool Shows(std::string_view unit) {
        ads.GetUnitController(unit)->ShowAd({}, {});
        const bool has_come = game.RunUntil([&] { return game.Sees("StandInPanel"); }, 0.1f);
        if (has_come) game.PressBack();
        game.Run(1.5f);
        return has_come;
    }

    // The order of these members matters: the game supplies services to those after it, and the
    // manager is built last because it takes the provider, the user data and the sdk. It reads the
    // provider later, when Start has filled it.
    PlayedGame game;
    manager::AdConfigProvider provider;
    manager::AdUserDataProvider user_data;
    // Separate from the game's mediation, so behaviour set here does not touch that one, but drawn
    // on the same panel, which is why game.Sees works.
    Mediation sdk{game.Get<stand_ins::panel::Panel>(), game.World(), game.Get<engine::assets::Assets>()};
    manager::AdManager ads{provider,
                           user_data,
                           game.Get<game_foundation::clock::ITimeProvider>(),
                           game.Get<formats::IAsyncProcessor>(),
                           game.Get<personal_data::IPersonalDataConsentManager>(),
                           game.Get<game_analytics::attribution::IAppsFlyerDataProvider>(),
                           game.Get<game_foundation::expressions::IExpressionsEvaluator>(),
                           sdk};
};

TEST_F(AdUnits, AnAttemptsCooldownServesEveryThirdRequestAndBeginsAnewAfterARewardedAd) {
    Start({.units = {Unit("between", AdTypes::Interstitial, {.attempts_cooldown = 3}),
                     Unit("extra", AdTypes::Rewarded)}});
    std::vector<bool> shown;
    for (const char* const unit :
         {"between", "between", "between", "between", "between", "between", "extra", "between", "between", "between"})
        shown.push_back(Shows(unit));
    // The interstitial is served at its requests 1 and 4, and the seventh would be next. The
    // rewarded show starts the count again, so 7 and 8 are refused and 9 is served.
    EXPECT_THAT(shown, ElementsAre(true, false, false, true, false, false, true, false, false, true));
}

TEST_F(AdUnits, AGroupWaitsAfterTheStartAndAfterEachView) {
    Start({.units = {Unit("between", AdTypes::Interstitial, {.delay_after_previous_view_in_group = 20})},
           .ad_group_limitations = {{.group_id = "between", .delay_after_app_start = 10}}});
    const IAdUnitController& unit = *ads.GetUnitController("between");
    const auto seconds_until_available = [&] {
        const float begin = game.World().RealTime();
        game.RunUntil([&] { return unit.IsAvailable(); });
        return game.World().RealTime() - begin;
    };
    // Start has already used 1.5 of the 10 seconds, which leaves 8.5; Shows uses 1.5 of the 20
    // after the view, which leaves 18.5.
    EXPECT_NEAR(seconds_until_available(), 8.5, 0.2);
    Shows("between");
    EXPECT_NEAR(unit.GetCooldown().TotalSeconds(), 18.5, 0.2);
    EXPECT_NEAR(seconds_until_available(), 18.5, 0.2);
}

TEST_F(AdUnits, FailedLoadsAreTriedAgainAfterPausesThatDouble) {
    // Set before Start, so that the very first load fails; with no loading time the gaps between
    // failures are the pauses alone.
    sdk.behaviour = {.load = Outcome::Fails, .seconds_of_loading = 0};
    std::vector<int> pauses;
    // The captured last keeps the time of the previous failure, beginning with the subscription,
    // so the first entry is 0.
    const auto listening = sdk.RewardedAds().LoadFailed.Subscribe([&, last = game.World().Time()](auto&&...) mutable {
        pauses.push_back(int(game.World().Time() - std::exchange(last, game.World().Time())));
    });
    Start({.units = {Unit("extra", AdTypes::Rewarded)}});
    game.Run(195);
    // The pauses add up to 190 seconds, inside the 196.5 that have run; the next attempt would
    // come at 254. Doubling stops at 64.
    EXPECT_THAT(pauses, ElementsAre(0, 2, 4, 8, 16, 32, 64, 64));
}

TEST_F(AdUnits, AUnitWithoutAKeyIsLeftOutAndOneWithoutAFormatIsWatchedAtOnce) {
    game.ExpectError("no ad unit key for strip");
    // Start gives no key for banners, so strip is dropped with an error. The unit free has no
    // format, so it needs no key and the sdk gets a single unit, r.
    Start({.units = {Unit("strip", AdTypes::Banner), Unit("extra", AdTypes::Rewarded),
                     Unit("free", AdTypes::Unknown, {.reset_time_in_seconds = 60})}});
    EXPECT_THAT(ads.AvailableUnits(), ElementsAre("extra", "free"));
    EXPECT_THAT(sdk.units, ElementsAre("r"));
    EXPECT_TRUE(sdk.is_muted);

    std::vector<bool> answers;
    ads.GetUnitController("free")->ShowAd({}, [&](bool answer) { answers.push_back(answer); });
    EXPECT_THAT(answers, ElementsAre(true));
    EXPECT_FALSE(ads.GetUnitController("free")->IsAvailable());
}

TEST_F(AdUnits, WithoutAMediationEveryAdvertisementIsWatchedAtOnceAndCounted) {
    // No keys are given and the fixture's own manager stays unstarted; the editor's one shares its
    // provider and user data.
    provider.Initialize({.units = {Unit("extra", AdTypes::Rewarded, {.reset_time_in_seconds = 60})}});
    manager::EditorAdManager editor(provider, user_data, game.Get<game_foundation::clock::ITimeProvider>(),
                                    game.Get<formats::IAsyncProcessor>(),
                                    game.Get<game_foundation::expressions::IExpressionsEvaluator>());
    editor.InitializeMediation(/*is_debug=*/false);
    ASSERT_TRUE(editor.IsReady());
    bool is_rewarded = false;
    editor.GetUnitController("extra")->ShowAd({}, [&](bool answer) { is_rewarded = answer; });
    EXPECT_TRUE(is_rewarded);
    EXPECT_FALSE(editor.GetUnitController("extra")->IsAvailable());
}

TEST_F(AdUnits, AClockThatIsPutBackHoldsNoUnitLongerThanItsLimits) {
    Start({.units = {Unit("delayed", AdTypes::Interstitial, {.delay_after_previous_view_in_group = 20}),
                     Unit("limited", AdTypes::Interstitial, {.reset_time_in_seconds = 60})},
           .ad_group_limitations = {{.group_id = "delayed", .delay_after_app_start = 1}}});
    ASSERT_TRUE(Shows("delayed") && Shows("limited"));
    EXPECT_FALSE(ads.GetUnitController("delayed")->IsAvailable());
    // With the clock 30 days back the view lies in the future. The group's delay is dropped at
    // once, while the limit still holds but is over within 62 seconds of play; it must not last
    // until the old time returns.
    game.SetTime(engine::Clock::UtcNow() - TimeSpan::Days(30));
    EXPECT_TRUE(ads.GetUnitController("delayed")->IsAvailable());
    EXPECT_FALSE(ads.GetUnitController("limited")->IsAvailable());
    for (int time = 0; time < 2; ++time) {
        game.Run(62);
        EXPECT_TRUE(ads.GetUnitController("limited")->IsAvailable());
        EXPECT_EQ(ads.GetUnitController("limited")->GetTimeBeforeLimitsReset(), TimeSpan());
        // Puts the clock back once more after the limit has ended, which must not bring it back.
        game.SetTime(engine::Clock::UtcNow() - TimeSpan::Days(30));
    }
}

TEST(UnaskedAds, ABannerThatLoadsLateAppearsOnlyWhileItIsWanted) {
    for (const bool is_hidden_again : {false, true}) {
        // A new game for each pass, as the banner must not have loaded yet when it is asked for.
        PlayedGame game;
        game.Step();
        auto& banner = *game.Get<IAdManager>().AdImplementationsStorage()->GetAdImplementation(AdTypes::Banner);
        ASSERT_FALSE(banner.IsAdReady());
        std::vector<std::string> told;
        const auto tell = [&](const AdEventArgs& args) { told.push_back(args.Meta.placement); };
        const auto starts = banner.Started.Subscribe(tell), taps = banner.Success.Subscribe(tell);
        banner.ShowAd({"here"}, "", {});
        if (is_hidden_again) banner.HideAd();
        game.Run(2);
        ASSERT_EQ(game.Sees("StandInBanner"), !is_hidden_again);
        if (is_hidden_again) continue;
        game.TapOn("StandInBanner/Strip");
        // The show after the late load is reported under its own placement, while the tap carries
        // the one given to ShowAd.
        EXPECT_THAT(told, ElementsAre("auto_show_after_load", "here"));
    }
}

} // namespace
} // namespace ads
