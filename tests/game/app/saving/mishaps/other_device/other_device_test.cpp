/*
 * Lets another device write to the server's profile while this one plays, is left alone or is
 * stopped, and checks which progress and which settings remain. Most tests first play and wait, so
 * that the server has a profile to change, then change it, give the game a reason to look, and
 * wait again. The expected values follow from the levels on each side: the device with more of
 * them wins. The last test stays on one device and stops the game just after a purchase.
 */
#include "game/app/api/library_modules.h"
#include "game/app/api/versions.h"
#include "game/screens/api/main_menu.h"
#include "game/sound/api/sound_manager.h"
#include "library/profile/data_profile.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/app/saving/mishaps/mishaps.h"
#include "tests/game/customer.h"
#include "tests/game/played_level.h"

namespace app::saving {
namespace {

TEST_F(Mishaps, SavingGoesOnAfterAProfileThatAMigrationCannotRead) {
    Win(5);
    Wait(12);
    Value player = OnServer();
    PlayElsewhere(player, 60);
    // Set after PlayElsewhere, which has just replaced the document. The letter at the end keeps
    // it from being a plain version number.
    At(player, "document.VersionManager.migration_version") = "3.2.30b";
    game.Get<stand_ins::backend::Backend>().ExpireSessions();
    // A small change gives the game something to save, now that its session has expired.
    Wallet().Gems().ChangeValue(1, {});
    Wait(12);
    EXPECT_EQ(game.Get<versions::IVersionManager>().MigrationVersion(), engine::Version::Parse("3.2.30"));
    Win(12);
    Wait(1);
    Start(Reachability::None);
    // The 60 levels from the other device and the 12 won here make 72, and Win has set 100 coins
    // for each.
    EXPECT_EQ(Progress(), std::pair(72, 7200));
}

TEST_F(Mishaps, AWrongCountOnTheServerDecidesNothing) {
    Win(20);
    // Each row has the levels really won elsewhere, the count claimed for them and the levels to
    // expect. The claims of 250 and 2 must not matter: 7 real levels lose to the 20 here, then 30
    // beat 20, and 60 beat 30. The rows build on one another, so their order counts.
    for (const auto& [levels, count, kept] : {std::tuple(7, 250, 20), {30, 2, 30}, {60, 250, 60}}) {
        Wait(12);
        Value player = OnServer();
        PlayElsewhere(player, levels);
        At(player, "document." + levels_key) = count;
        game.LeaveFor(engine::TimeSpan::Seconds(60));
        Wait(12);
        EXPECT_EQ(Progress().first, kept);
        EXPECT_EQ(LevelsOnServer(), kept);
    }
}

TEST_F(Mishaps, WhatWasBoughtElsewhereStaysThoughTheLastChangeHereHasNeverArrived) {
    Win(5);
    Wait(12);
    using stand_ins::backend::Fault;
    // Only this request is in trouble, so the game runs on, but the music setting stays unsent
    // until the kill.
    game.Get<stand_ins::backend::Backend>().SetTrouble({.fault = Fault::Absent, .only = "in.profile_game_data"});
    // The first one that this feature saves.
    game.Get<sound::ISoundManager>().SetIsMusicEnabled(false);
    Wait(6);
    game.Kill();
    ChangeState([](Value& state) {
        At(PlayerIn(state), "token") = "of the tablet";
        // Only this one entry is replaced, unlike in PlayElsewhere, so the levels are equal on
        // both sides and can't decide.
        At(PlayerIn(state), "document.Advertisement") = engine::ReadJson(R"({"ad": {"disabled": true}})");
    });
    Start();
    Wait(12);
    Value features = Features();
    EXPECT_EQ(At(features, "Advertisement.ad.disabled"), true);
}

TEST_F(Mishaps, AGameThatWasPutAsideLooksAtTheServerBeforeItWrites) {
    Win(5);
    Wait(12);
    PlayElsewhere(OnServer(), 60);
    game.LeaveFor(engine::TimeSpan::Seconds(60));
    // This win makes 6 levels here against 60 on the server. Writing without a look would leave 6
    // there.
    Win(1);
    Wait(12);
    EXPECT_EQ(Progress().first, 60);
    EXPECT_EQ(LevelsOnServer(), 60);
}

TEST_F(Mishaps, AGameThatWasLeftOpenLooksAtTheServerBeforeItWrites) {
    Win(5);
    Wait(12);
    PlayElsewhere(OnServer(), 60);
    // The game was never put aside, so the win itself is the only occasion to notice the other
    // profile.
    Win(1);
    Wait(12);
    EXPECT_EQ(Progress().first, 60);
    EXPECT_EQ(LevelsOnServer(), 60);
}

TEST_F(Mishaps, NothingOfAReplacedProfileStaysEvenInAnOpenMenu) {
    // The other device's document has no wallet, so the gems must return to this first amount and
    // not stay at 600.
    const int gems_at_first = Wallet().Gems().Value();
    SkipPresent(game);
    Win(20);
    Wallet().Gems().SetValue(600, {});
    // Opened before the profile is replaced, so the texts checked below must change while the menu
    // is on screen.
    game.Open(window_layer::ScenarioType::MainMenu, screens::MainMenuWindowScenarioModel{});
    Wait(12);
    PlayElsewhere(OnServer(), 60);
    game.LeaveFor(engine::TimeSpan::Seconds(60));
    game.Run(3);
    EXPECT_EQ(game.TextOf("MainMenu/Play"), "Play Level 61");
    EXPECT_EQ(game.TextOf("MainMenu/Gems/Amount"), std::to_string(gems_at_first));
    const auto progress = Progress();
    Start();
    EXPECT_EQ(Progress(), progress);
    EXPECT_EQ(Wallet().Gems().Value(), gems_at_first);
}

TEST_F(Mishaps, AfterAReplacedProfileEveryFeatureIsAsAfterARestart) {
    Win(20);
    // Gives many features something of their own, so that a leftover in memory would differ from
    // what a fresh start reads.
    UseTheFeatures();
    Wait(12);
    PlayElsewhere(OnServer(), 60);
    game.LeaveFor(engine::TimeSpan::Seconds(60));
    Wait(12);
    Value replaced = Features();
    Start();
    Value started = Features();
    // These count the starts and the days.
    for (const char* const name : {"SessionNumberStorage", "StatisticCollection"}) replaced.Entries().Remove(name);
    for (const auto& [name, data] : replaced.Entries())
        EXPECT_EQ(engine::WriteJson(data), engine::WriteJson(At(started, name))) << name;
}

TEST_F(Mishaps, AStartFindsThisDevicesOwnProfileOnTheServerAndReplacesNothing) {
    Win(20);
    UseTheFeatures();
    Wait(12);
    for (const auto network : {Reachability::None, Reachability::LocalNetwork}) {
        Start(network);
        auto& modules = game.Get<library_modules::IMasterModuleController>();
        auto& local = library_modules::FindModule<profile::IDataProfile>(modules)->GetLocalProfile();
        // An event without keys tells of a whole profile replaced, while an ordinary change names
        // its keys.
        const auto changes = local.ChangeEvent.Subscribe(
            [](const profile::ProfileEventArgs& change) { EXPECT_TRUE(change.keys) << "the profile was replaced"; });
        Wallet().Coins().ChangeValue(5, {});
        Wait(12);
    }
    // Twenty wins leave 2000 coins, and each of the two starts adds 5.
    EXPECT_EQ(ProgressOnServer(), std::pair(20, 2010));
}

TEST_F(Mishaps, AWinCountsForItsOwnLevelThoughTheProfileWasReplacedMeanwhile) {
    Win(5);
    OpenLevel(game, 5);
    // The number is how many cells stay unsolved, so the win is still to come when the profile is
    // replaced.
    SolveLevel(game, 2);
    Wait(12);
    PlayElsewhere(OnServer(), 60);
    game.LeaveFor(engine::TimeSpan::Seconds(60));
    Wait(2);
    game.PressBack();
    SolveLevel(game);
    game.TapOn("WinLevel/Next");
    Wait(12);
    // The level finished here has index 5, which the 60 levels already include, so the count must
    // not become 61.
    EXPECT_EQ(Progress().first, 60);
    EXPECT_EQ(LevelsOnServer(), 60);
}

TEST_F(Mishaps, TimeThatWasBoughtIsThereAfterAKillWhileItsWindowCloses) {
    Wallet().Gems().SetValue(50, {});
    OpenLevel(game, 3);
    SolveLevel(game, 5);
    RunOutOfTime(game);
    game.LeaveFor(engine::TimeSpan::Seconds(1));
    game.TapOn("TimerExpired/TimeForGems");
    // One very short step handles the tap but leaves the window on screen, and the next line makes
    // sure of it. Otherwise the restart would come too late to show anything.
    game.World().Step(0.01f);
    ASSERT_TRUE(game.Sees("TimerExpired"));
    Start();
    // The time costs 10 of the 50 gems. Both the payment and the 120 seconds must be there after
    // the restart, with 3 seconds allowed for the clock having run.
    EXPECT_EQ(Wallet().Gems().Value(), 40);
    game.TapOn("StartGame/Continue");
    WaitForBoard(game);
    EXPECT_EQ(UnsolvedCells(game).size(), 5);
    EXPECT_NEAR(LevelOnScreen(game).TimerController().TimeLeftToken().Value().TotalSeconds(), 120, 3);
}

} // namespace
} // namespace app::saving
