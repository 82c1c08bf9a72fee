#include "engine/device/device.h"
#include "engine/graphics/screen.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "tests/game/game_analytics/served_collector.h"
#include "tests/game/project_config_file.h"

namespace {

using engine::Dictionary;
using engine::Value;
using stand_ins::collector::Collector;

// The first_session event serves as the sign that the start has been reported. The result is false
// when RunUntil gives up, so callers assert it before they index into the event lists.
bool HearsFromTheStart(PlayedGame& game, const Collector& collector) {
    return game.RunUntil([&] { return !collector.Events("first_session").empty(); });
}

TEST(GameAndCollector, TheShippedCollectorHearsTheVersionsOfAllModules) {
    PlayedGame game;
    const Collector& collector = game.Get<Collector>();
    ASSERT_TRUE(HearsFromTheStart(game, collector));
    EXPECT_EQ(collector.RefusedCount(), 0);
    // The lambda returns a copy of the parameters. When no event has that name, at(0) throws,
    // which fails the test.
    const auto told = [&](std::string_view name) { return collector.Events(name).at(0).Parameters(); };

    EXPECT_EQ(told("Infrastructure_Client_Modules")["core"], Value(engine::device::application_version));
    EXPECT_THAT(told("External_Engine_Packages")["sdl2"].As<std::string>(), testing::StartsWith("2."));
    EXPECT_FALSE(told("External_Engine_Packages").Has("com.engine.modules.audio"));
    EXPECT_TRUE(told("External_Client_Modules").Has("crashlytics"));
    EXPECT_EQ(told("SystemInfo").size(), 16u);

    // Copied out of the event, so the fields can be looked up by key below. The is_test field is 0
    // here, while the test with IsRelease set to false expects 1.
    Dictionary package = *collector.Events().at(0).package;
    EXPECT_EQ(package["is_test"], Value(0));
    for (const char* const key : {"os_version", "appsflyer_id", "device_id", "global_id", "user_id"})
        EXPECT_NE(package[key].As<std::string>(), "") << key;
}

TEST(GameAndCollector, HearsOfTheGraphicsCardThoughTheStartWasDoneBeforeTheWindow) {
    using engine::graphics::Screen;
    PlayedGame game([](engine::application::Application& program) { program.world.Part<Screen>().PrepareWindow(); });
    game.Run(1);
    // Proves the precondition: after one frame the window is still to come. Without it the test
    // could pass with a window that had been there from the outset.
    ASSERT_TRUE(game.World().Part<Screen>().IsWindowComing());
    ASSERT_TRUE(game.TakePicture({}));
    const Collector& collector = game.Get<Collector>();
    ASSERT_TRUE(HearsFromTheStart(game, collector));
    EXPECT_NE(collector.Events("SystemInfo").at(0).Parameters()["Graphics device name"].As<std::string>(), "");
}

TEST(GameAndCollector, WhatOtherModulesPublishReachesIt) {
    PlayedGame game;
    const Collector& collector = game.Get<Collector>();
    game.Run(5);
    EXPECT_EQ(collector.PushTokens().size(), 1u);
    // Attributes may be spread over several events, so they are merged, and a later value replaces
    // an earlier one of the same key.
    Dictionary attributes;
    for (const auto& event : collector.Events("UpdateAttributes"))
        for (const auto& [key, value] : event.Parameters()) attributes[key] = value;
    EXPECT_EQ(attributes["af_media_source"], Value("organic"));
    // WriteJson puts the text in quotes, hence the escaped quote in front. The seconds stay open.
    EXPECT_THAT(engine::WriteJson(attributes["af_install_time"]), testing::StartsWith("\"2026-06-01 10:00:"));
}

TEST(GameAndCollector, ATestersEventsAreMarkedAndTheLogStillKeepsSecrets) {
    PlayedGame game([](engine::application::Application&) {
        WriteProjectConfig(R"({"IsRelease": false, "IsDebugMenuEnabled": true, "IsAnalyticEventsLogEnabled": true})");
    });
    Collector& collector = game.Get<Collector>();
    ASSERT_TRUE(HearsFromTheStart(game, collector));
    EXPECT_EQ(*collector.Events().at(0).package->Find("is_test"), Value(1));

    // From here on sending fails, so the log gets the lines about failed packets. The count below
    // makes sure that this path was really taken before the lines are searched for secrets.
    collector.SetTrouble({.status = 500});
    using namespace app::library_modules;
    FindModule<ulvo::IUlvoClient>(game.Get<IMasterModuleController>())->SetEmail("ada@example.org");
    game.Run(3);
    EXPECT_GT(game.log.Count(engine::LogChannel::Plain, "Packet send failed"), 0);
    const std::string token = collector.PushTokens().at(0)["push_token"].As<std::string>();
    for (const engine::LogLine& line : game.log.Lines())
        for (const std::string& secret : {std::string("ada@"), token})
            EXPECT_EQ(line.text.find(secret), line.text.npos) << line.text;
}

// The game hears that the player leaves only after the client has saved.
TEST(GameAndCollector, WhatTheGameSaysAsThePlayerLeavesIsNotLost) {
    using namespace app::library_modules;
    using game_foundation::engine_events::IEngineEventRaiser;
    PlayedGame game;
    // The handler holds a bare pointer to the client of the present run, so it must be subscribed
    // anew after each start.
    const auto says = [&](auto& occasion, const char* name) {
        const auto client = FindModule<ulvo::IUlvoClient>(game.Get<IMasterModuleController>()).get();
        return occasion.Subscribe([=](auto...) { client->LogEvent(name); });
    };
    // The collector is looked up inside the condition, after Start, and not kept from the run
    // before.
    const auto arrives_after_a_start = [&](const char* name) {
        game.Start();
        return game.RunUntil([&] { return !game.Get<Collector>().Events(name).empty(); }, 5);
    };
    game.Run(1);
    auto listening = says(game.Get<IEngineEventRaiser>().EngineApplicationFocus, "looks_away");
    game.Program().SetFocus(false);
    EXPECT_TRUE(arrives_after_a_start("looks_away"));

    listening = says(game.Get<IEngineEventRaiser>().EngineApplicationPause, "pauses");
    game.Program().SetPaused(true);
    EXPECT_TRUE(arrives_after_a_start("pauses"));

    listening = says(game.Get<IEngineEventRaiser>().EngineApplicationQuit, "quits");
    game.Close();
    EXPECT_TRUE(arrives_after_a_start("quits"));
}

TEST(GameAndCollector, ACollectorBehindASocketGetsWhatWasSavedWhileItWasDown) {
    ServedCollector served;
    // The wire is closed before the game exists, so nothing from the first eleven seconds gets
    // through. What is heard after the restart is checked at served.collector, the one behind the
    // socket.
    served.wire.Close();
    PlayedGame game(served.InPlaceOfTheShippedOne());
    game.Run(11);
    game.Kill();
    served.wire.Open();
    game.Start();
    EXPECT_TRUE(HearsFromTheStart(game, served.collector));
    EXPECT_EQ(served.collector.RefusedCount(), 0);
    EXPECT_THAT(served.wire.Requests(), testing::Contains(testing::StartsWith("POST /collect/game_events HTTP/1.1")));
}

} // namespace
