/*
 * Plays the game through losses of the connection and checks when an offline period begins, what
 * is counted in it and what is reported at its end. The fixture drives the clock and the world
 * together: BeginPeriod cuts the network until the manager calls the game offline, and Reconnect
 * restores it and returns the one value that was raised. Between the two, the tests leave, close
 * or kill the game to see which time survives. Two tests do without that path: one reads a damaged
 * record, the other runs a manager by hand that has no client.
 */
#include "engine/assets/assets.h"
#include "engine/device/device.h"
#include "game/game_analytics/offline/playing_offline_manager.h"
#include "game/game_analytics/raisers/families.h"
#include "game/game_analytics/raisers/specific_events_manager.h"
#include "tests/game/game_analytics/raisers/heard_events.h"

namespace game_analytics::offline {
namespace {

using engine::TimeSpan;
using engine::device::Reachability;
using engine::device::SetReachability;
using raisers::Trigger;

struct PlayingOffline : testing::Test {
    // Fetched from the game at each call, so it also holds after a restart.
    PlayingOfflineInfoData Info() { return game.Get<PlayingOfflineManager>().GetOfflineInfo(); }
    // In long frames.
    void Play(int seconds) {
        // Four frames make a second, and the clock advances by the same quarter as the world, so
        // Play(89) is 356 frames and 89 seconds on both.
        for (int frame = 0; frame < seconds * 4; ++frame) {
            game.SetTime(engine::Clock::UtcNow() + TimeSpan::Seconds(0.25));
            game.World().Step(0.25f);
        }
    }
    void BeginPeriod() {
        SetReachability(Reachability::None);
        // The period begins between 89 and 94 seconds after the loss, and the tests count their
        // own seconds from that moment.
        Play(89);
        EXPECT_FALSE(Info().is_offline);
        EXPECT_TRUE(game.RunUntil([&] { return Info().is_offline; }, 5));
    }
    // What is told of the period. The network takes about four seconds to be trusted again.
    engine::Value Reconnect() {
        SetReachability(Reachability::LocalNetwork);
        EXPECT_TRUE(game.RunUntil([&] { return !Info().is_offline; }, 6));
        const auto told = game.TakeValues(Trigger::PlayingOffline);
        EXPECT_EQ(told.size(), 1u);
        return told.at(0);
    }

    raisers::OverheardGame game;
};

TEST_F(PlayingOffline, AShortLossOfTheConnectionIsNotReported) {
    // Two losses of 70 seconds would pass the limit if they were added up. The counter stands at 2
    // both times, so the second loss starts from nothing.
    for (int loss = 0; loss < 2; ++loss) {
        SetReachability(Reachability::None);
        Play(70);
        EXPECT_EQ(Info().wait_counter, 2);
        SetReachability(Reachability::LocalNetwork);
        Play(6);
        EXPECT_FALSE(Info().checking_for_online);
    }
    EXPECT_THAT(game.Take(Trigger::PlayingOffline), testing::IsEmpty());
}

TEST_F(PlayingOffline, TimeInTheBackgroundAndThePartialMinuteBeforeItAreNotActive) {
    BeginPeriod();
    int saves = 0;
    const auto saving = game.Get<PlayingOfflineManager>().MementoChanged.Subscribe([&](auto&) { ++saves; });
    Play(150);
    // One save for each full minute: 150 seconds give two and leave 30 seconds that are not yet
    // counted.
    EXPECT_EQ(saves, 2);
    game.LeaveFor(TimeSpan::Minutes(30));
    Play(10);

    engine::Dictionary told = Reconnect().Entries();
    // The whole duration includes the half hour away. The 14 are the ten seconds played after it
    // and about four until the network is trusted.
    EXPECT_NEAR(told["duration"].As<double>(), 150 + 1800 + 14, 1.5);
    // Of the 150 seconds only the two full minutes count, because the 30 after them were cut short
    // by leaving.
    EXPECT_NEAR(told["duration_active"].As<std::int64_t>(), 120 + 14, 1);
    EXPECT_EQ(told["version"], "3.2.30");
    EXPECT_EQ(told["build_number"], game.Get<app::versions::IVersionManager>().CiBuildNumber());
}

TEST_F(PlayingOffline, ClosingTheWindowCountsThePartialMinuteAndTheNextRunEndsThePeriod) {
    BeginPeriod();
    Play(25);
    game.Close();
    game.Start();
    // Exactly the seconds played, though no full minute had passed: closing the game stores the
    // rest.
    EXPECT_EQ(Info().period.time_in_game_offline, 25);

    game.Kill();
    SetReachability(Reachability::LocalNetwork);
    game.Start();
    EXPECT_NEAR(Reconnect().Entries()["duration_active"].ToDouble(), 26, 1);
}

TEST(PlayingOfflineRecord, WhatCannotBeReadCountsAsMissing) {
    const engine::LogCapture complaints;
    // The last digit of the start time must survive. A double could not hold it, since the number
    // is far above 2^53.
    PlayingOfflineStatisticData data;
    data.DeSerialize(core::serialize::IDataRepository(
        engine::ReadJson(R"({"is_offline": [], "time_when_offline_started": "638000000000000001",
            "time_in_game_offline": "12 s", "build_number_was_online": "x"})")
            .SharedEntries()));
    EXPECT_EQ(engine::WriteJson(core::serialize::IDataRepository::Of(data).GetRawDictionary()),
              R"({"is_offline":false,"time_when_offline_started":"638000000000000001","time_in_game_offline":"0",)"
              R"("version_was_online":"","build_number_was_online":0})");
}

TEST_F(PlayingOffline, WithoutABackendClientNothingIsWatched) {
    engine::Container services;
    const auto none = std::make_shared<app::library_modules::IMasterModuleController>(
        game.Get<engine::assets::Assets>(), core::modules::ModuleCatalogue());
    services.AddShared(none);
    services.AddExisting(game.Bus());
    raisers::AddNetworkRaisers(services);
    raisers::SpecificEventsManager(services.GetAll<raisers::EventRaiser>()).Run();

    // This manager is built beside the game's own and shares its bus. The 100 seconds without a
    // network are more than a working one needs to begin a period.
    PlayingOfflineManager manager(*none, game.Get<app::quit::IApplicationQuitManager>(),
                                  game.Get<game_foundation::engine_events::IEngineEventRaiser>(),
                                  game.Get<app::versions::IVersionManager>());
    SetReachability(Reachability::None);
    manager.Run();
    Play(100);
    EXPECT_FALSE(manager.GetOfflineInfo().is_offline);
}

} // namespace
} // namespace game_analytics::offline
