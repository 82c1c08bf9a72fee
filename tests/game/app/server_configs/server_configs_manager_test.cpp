#include <gtest/gtest.h>

#include "engine/data/json.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/start_flow.h"
#include "game/game_foundation/models/saved_values.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/played_game.h"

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

std::string LateId(PlayedGame& game, const std::string& name) {
    const auto config = game.Get<IServerConfigsManager>().GetConfigAsync<SerializableId>(name);
    game.RunUntil([&] { return config.IsDone(); });
    return config.Result().id;
}

TEST(ServerConfigs, TheServersCopyCountsAndIsKeptForBadTimes) {
    bool is_there = true;
    PlayedGame game([&](Application& program) {
        Offer(program.services.Get<Backend>());
        if (!is_there) program.services.Get<Backend>().SetTrouble({.fault = stand_ins::backend::Fault::Absent});
    });
    EXPECT_TRUE(game.Get<start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked());
    EXPECT_TRUE(game.Get<IServerConfigsManager>().HasConfig("campaign_config"));
    EXPECT_FALSE(game.Get<IServerConfigsManager>().HasConfig("late_config"));
    EXPECT_EQ(game.Get<IServerConfigsManager>().GetConfig<SerializableId>("late_config").id, "");
    EXPECT_EQ(LateId(game, "late_config"), "late");
    EXPECT_EQ(LateId(game, "no_config"), "");

    game.Kill();
    is_there = false;
    const engine::LogCapture complaints;
    game.Start();
    EXPECT_TRUE(game.Get<start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked());
}

TEST(ServerConfigs, WhatTheServerChangesIsThereAtTheNextStart) {
    const auto backend = std::make_shared<Backend>();
    PlayedGame game([&](Application& program) { program.services.AddShared(backend); });
    const auto is_unlocked = [&] { return game.Get<start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked(); };
    EXPECT_FALSE(is_unlocked());

    Offer(*backend);
    game.Run(1);
    EXPECT_FALSE(is_unlocked());
    game.Start();
    EXPECT_TRUE(is_unlocked());

    backend->GetState().Change("base_configs").Clear();
    game.Start();
    EXPECT_FALSE(is_unlocked());
}

TEST(ServerConfigs, ANewPlayerWithoutAServerStartsOnThePackagedOnes) {
    using enum stand_ins::backend::Fault;
    // One that says nothing is waited for until the request's time is up.
    for (const auto& [fault, longest_wait] : {std::pair{Absent, 1.f}, {LoginPage, 1.f}, {Silent, 16.f}}) {
        SCOPED_TRACE(engine::ToText(fault));
        PlayedGame game(
            [&](Application& program) {
                Offer(program.services.Get<Backend>());
                program.services.Get<Backend>().SetTrouble({.fault = fault});
            },
            PlayedGame::StartUp::Watch);
        const engine::LogCapture complaints;
        ASSERT_TRUE(game.RunUntil([&] { return game.HasStarted(); }, longest_wait));
        EXPECT_TRUE(game.Get<IServerConfigsManager>().HasConfig("start_flow_config"));
        EXPECT_FALSE(game.Get<start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked());
    }
}

TEST(ServerConfigs, AFileOnTheDeviceKeepsThemLocal) {
    PlayedGame game([](Application& program) {
        Offer(program.services.Get<Backend>());
        std::filesystem::create_directories(engine::files::DataFolder());
        engine::files::WriteFile(engine::files::DataFolder() / "ProjectConfig.cfg", R"({"UseLocalConfig": true})");
    });
    EXPECT_FALSE(game.Get<start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked());
    EXPECT_EQ(LateId(game, "late_config"), "");
}

} // namespace
} // namespace app::server_configs
