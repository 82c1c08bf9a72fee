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
void Offer(Application& program) {
    auto& configs = program.services.Get<Backend>().GetState().Change("base_configs");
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
        Offer(program);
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

TEST(ServerConfigs, AFileOnTheDeviceKeepsThemLocal) {
    PlayedGame game([](Application& program) {
        Offer(program);
        std::filesystem::create_directories(engine::files::DataFolder());
        engine::files::WriteFile(engine::files::DataFolder() / "ProjectConfig.cfg", R"({"UseLocalConfig": true})");
    });
    EXPECT_FALSE(game.Get<start_flow::IStartFlowModuleFacade>().IsMainMenuUnlocked());
    EXPECT_EQ(LateId(game, "late_config"), "");
}

} // namespace
} // namespace app::server_configs
