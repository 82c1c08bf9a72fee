/*
 * Checks which copy of a config the game plays with: the server's, one kept from an earlier start,
 * or the packaged one. A setup function arranges the backend and services before the program
 * starts, and runs again at each start. The main menu serves as the probe: Offer lowers its
 * required progress to 0, so a new player who finds it unlocked has the server's copy, and one who
 * finds it locked has the packaged one. Other tests ask IServerConfigsManager directly, where an
 * empty id means that no config was found.
 */
#include "game/app/server_configs/server_configs_manager.h"

#include <gtest/gtest.h>

#include "engine/data/json.h"
#include "game/app/api/start_flow.h"
#include "game/game_analytics/api/ab_tests.h"
#include "game/game_foundation/models/saved_values.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/played_game.h"
#include "tests/game/project_config_file.h"

namespace app::server_configs {
namespace {

using engine::application::Application;
using game_foundation::models::SerializableId;
using stand_ins::backend::Backend;

// Opens the main menu at once, and has a config that is not packaged.
void Offer(Backend& backend) {
    auto& configs = backend.GetState().Change("base_configs");
    configs["start_flow_config"] =
        engine::ReadJson(R"({"start_flow_data": {"required_progress_for_unlock_main_menu": 0}})");
    configs["late_config"] = engine::ReadJson(R"({"id": "late"})");
}

// The answer arrives only while frames run, so the game is driven until the request is done. A
// config nobody has gives an empty id, not an exception.
std::string LateId(PlayedGame& game, const std::string& name) {
    const auto config = game.Get<IServerConfigsManager>().GetConfigAsync<SerializableId>(name);
    game.RunUntil([&] { return config.IsDone(); });
    return config.Result().id;
}

TEST(ServerConfigs, TheServersCopyIsUsedAndKeptForStartsWithoutAServer) {
    // Captured by reference, so setting it to false below changes what the setup does at the
    // second start.
    bool is_there = true;
    PlayedGame game([&](Application& program) {
        Offer(program.services.Get<Backend>());
        if (!is_there) program.services.Get<Backend>().SetTrouble({.fault = stand_ins::backend::Fault::Absent});
    });
    EXPECT_TRUE(game.Get<start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked());
    EXPECT_TRUE(game.Get<IServerConfigsManager>().HasConfig("campaign_config"));
    // The start has not fetched this one, and the plain GetConfig doesn't fetch it either but
    // returns an empty model. Only the asynchronous request brings it.
    EXPECT_FALSE(game.Get<IServerConfigsManager>().HasConfig("late_config"));
    EXPECT_EQ(game.Get<IServerConfigsManager>().GetConfig<SerializableId>("late_config").id, "");
    EXPECT_EQ(LateId(game, "late_config"), "late");
    EXPECT_EQ(LateId(game, "no_config"), "");

    game.Kill();
    is_there = false;
    const engine::LogCapture complaints;
    game.Start();
    // With the server absent and the packaged config locking the menu, this can only come from the
    // copy kept at the first start.
    EXPECT_TRUE(game.Get<start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked());
}

TEST(ServerConfigs, AChangeOnTheServerArrivesWithTheNextStart) {
    const auto backend = std::make_shared<Backend>();
    PlayedGame game([&](Application& program) { program.services.AddShared(backend); });
    const auto is_unlocked = [&] { return game.Get<start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked(); };
    EXPECT_FALSE(is_unlocked());

    Offer(*backend);
    // The running game must not pick up the change, or the rules would shift under the player.
    game.Run(1);
    EXPECT_FALSE(is_unlocked());
    game.Start();
    EXPECT_TRUE(is_unlocked());

    // Once the server has withdrawn its config, the copy kept from the earlier start must not live
    // on.
    backend->GetState().Change("base_configs").Clear();
    game.Start();
    EXPECT_FALSE(is_unlocked());
}

TEST(ServerConfigs, ANewPlayerWithoutAServerStartsOnThePackagedOnes) {
    using enum stand_ins::backend::Fault;
    // One that says nothing is waited for until the request's time is up.
    for (const auto& [fault, longest_wait] : {std::pair{Absent, 1.f}, {LoginPage, 1.f}, {Silent, 16.f}}) {
        SCOPED_TRACE(engine::ToText(fault));
        // Watch leaves the start-up to the test, so the time until the play button appears can be
        // measured against the limit.
        PlayedGame game(
            [&](Application& program) {
                Offer(program.services.Get<Backend>());
                program.services.Get<Backend>().SetTrouble({.fault = fault});
            },
            PlayedGame::StartUp::Watch);
        const engine::LogCapture complaints;
        ASSERT_TRUE(game.RunUntil([&] { return game.Sees("StartGame/Play"); }, longest_wait));
        game.FinishStartUp();
        EXPECT_TRUE(game.Get<IServerConfigsManager>().HasConfig("start_flow_config"));
        // The backend has a config that unlocks the menu, so a locked one shows that the packaged
        // config was taken.
        EXPECT_FALSE(game.Get<start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked());
    }
}

// Every number and flag in it becomes a word.
void Spoil(engine::Value& value) {
    // Keys, nesting and texts stay, so the config still parses but no longer fits its model: {"a":
    // 1, "b": ["x", true]} becomes {"a": "many", "b": ["x", "many"]}.
    if (value.IsDictionary())
        for (auto& [key, entry] : value.Entries()) Spoil(entry);
    else if (value.IsList())
        for (engine::Value& item : value.Items()) Spoil(item);
    else if (!value.IsText())
        value = "many";
}

TEST(ServerConfigs, AnUnreadableServerCopyGivesWayToThePackagedConfig) {
    PlayedGame game(
        [](Application& program) {
            for (auto& [name, config] : program.services.Get<ILocalConfigsProvider>().LocalConfigsObjects()) {
                Spoil(config);
                // Offered under the packaged name, so the server's spoiled copy is the one tried
                // first.
                program.services.Get<Backend>().GetState().Change("base_configs")[name] = config;
            }
        },
        PlayedGame::StartUp::Watch);
    game.ExpectError("Can't read ");
    ASSERT_TRUE(game.RunUntil([&] { return game.HasStarted(); }, 5));
    // Playing goes straight to a level, as with the packaged start flow, which shows that its
    // values could be read.
    game.TapOn("StartGame/Play");
    EXPECT_EQ(game.TopScenario(), "Game");
}

TEST(ServerConfigs, PackagedConfigsServeWhenTheConfigLibraryIsMissing) {
    // No module has begun before the first frame.
    PlayedGame game({}, PlayedGame::StartUp::Watch);
    game.ExpectError("goes on with the packaged ones");
    auto& manager = game.Get<ServerConfigsManager>();
    // Called by hand, because no frame has run that would have started the modules.
    manager.Initialize(ServerConfigsManager::Source::Server);
    // Without the library the update has to finish normally; an exception here would stop the
    // start.
    EXPECT_NO_THROW(manager.UpdateConfigs().Result());
    const IServerConfigsManager& configs = manager;
    EXPECT_TRUE(configs.HasConfig("campaign_config") && !configs.HasConfig("late_config"));
    EXPECT_FALSE(configs.GetConfigData("campaign_config", TypeConfig::Base).Keys().empty());
}

// Sends one config id to another and returns the rest unchanged, so a test can see the redirection
// apart from everything else.
struct TestGroup final : game_analytics::ab_tests::IAbTestsManager {
    std::string GetTestGroup(std::string_view) const override { return "B"; }
    std::string GetConfigOverride(std::string_view config_id) const override {
        return config_id == "start_flow_config" ? "late_config" : std::string(config_id);
    }
};

TEST(ServerConfigs, ATestGroupGetsItsOwnConfigUnderTheUsualName) {
    PlayedGame game([](Application& program) {
        Offer(program.services.Get<Backend>());
        program.services.Add<TestGroup>().As<game_analytics::ab_tests::IAbTestsManager>();
    });
    const auto& configs = game.Get<IServerConfigsManager>();
    // It has no local default, so the start has not asked for it.
    EXPECT_EQ(configs.GetConfig<SerializableId>("start_flow_config").id, "");
    // Asked for by its usual name, it is the group's config that gets loaded, and from then on the
    // plain GetConfig finds it under that name too.
    EXPECT_EQ(LateId(game, "start_flow_config"), "late");
    EXPECT_TRUE(configs.HasConfig("start_flow_config"));
    EXPECT_EQ(configs.GetConfig<SerializableId>("start_flow_config").id, "late");
    // Both names lead to the same provider, so the config isn't held twice.
    EXPECT_EQ(configs.GetConfigProvider("start_flow_config", TypeConfig::Base),
              configs.GetConfigProvider("late_config", TypeConfig::Base));
}

// As a server for several versions of the game may name them.
struct GroupOfALaterVersion final : game_analytics::ab_tests::IAbTestsManager {
    std::string GetTestGroup(std::string_view) const override { return "B"; }
    std::string GetConfigOverride(std::string_view config_id) const override {
        // start_flow_config becomes start_flow_config_of_a_later_version, which neither the
        // backend nor the package has.
        return std::string(config_id) + "_of_a_later_version";
    }
};

TEST(ServerConfigs, ATestGroupWhoseConfigsThisVersionLacksPlaysWithTheUsualOnes) {
    PlayedGame game([](Application& program) {
        Offer(program.services.Get<Backend>());
        program.services.Add<GroupOfALaterVersion>().As<game_analytics::ab_tests::IAbTestsManager>();
    });
    // The fallback is the server's copy under the usual name, not just the packaged one, which
    // would keep the menu locked.
    EXPECT_TRUE(game.Get<start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked());
    EXPECT_EQ(LateId(game, "late_config"), "late");
    EXPECT_FALSE(game.Get<IServerConfigsManager>().HasConfig("no_config"));
    game.TapOn("StartGame/Play");
    EXPECT_EQ(game.TopScenario(), "MainMenu");
}

TEST(ServerConfigs, ATestGroupGetsItsPackagedConfigWithoutTheLibrary) {
    PlayedGame game(
        [](Application& program) { program.services.Add<TestGroup>().As<game_analytics::ab_tests::IAbTestsManager>(); },
        PlayedGame::StartUp::Watch);
    const auto& configs = game.Get<IServerConfigsManager>();
    // The group's late_config is not packaged, so the lookup has to come back to the usual name to
    // find anything.
    EXPECT_TRUE(configs.HasConfig("start_flow_config"));
    EXPECT_FALSE(configs.GetConfigData("start_flow_config", TypeConfig::Base).Keys().empty());
}

TEST(ServerConfigs, AProjectConfigFileOnTheDeviceKeepsConfigsLocal) {
    PlayedGame game([](Application& program) {
        Offer(program.services.Get<Backend>());
        // Written during the setup, so the file is there before the start decides where configs
        // come from.
        WriteProjectConfig(R"({"UseLocalConfig": true})");
    });
    EXPECT_FALSE(game.Get<start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked());
    // The backend does offer this config, so an empty id shows that the server was not asked for
    // it.
    EXPECT_EQ(LateId(game, "late_config"), "");
}

} // namespace
} // namespace app::server_configs
