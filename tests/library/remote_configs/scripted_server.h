// The remote configs on a device of their own, with a server that says what the test tells it to.
#pragma once

#include "engine/files/files.h"
#include "engine/scene/world.h"
#include "library/core/io/data_storage.h"
#include "library/core/logging/outputs.h"
#include "library/remote_configs/general_configs.h"
#include "library/remote_configs/loading/config_server.h"
#include "tests/engine/files/temporary_folder.h"

namespace remote_configs {

struct ScriptedServer final : IConfigServer {
    engine::Task<Answer> GetConfigs(TypeConfig, List configs) override {
        if (is_broken) throw engine::StateError("can't be sent");
        return GetStaticFiles(configs);
    }
    engine::Task<Answer> GetStaticFiles(List files) override {
        requests.push_back(files);
        co_await engine::NextFrame();
        co_return Answer{.text = answer};
    }
    engine::Task<Answer> Download(std::string) override {
        co_await engine::NextFrame();
        co_return download;
    }

    std::string answer;
    Answer download;
    bool is_broken = false;
    std::vector<List> requests;
};

struct ScriptedConfigs : testing::Test {
    ScriptedConfigs() {
        engine::files::SetDataFolder(folder.path);
        Restart();
    }
    ~ScriptedConfigs() override {
        engine::DropAllTasks();
        configs.reset();
        engine::files::SetDataFolder({});
    }

    void Restart(std::string app_version = "1.0") {
        engine::DropAllTasks();
        configs.reset();
        storage = std::make_shared<core::io::DataStorage>(false, "configs");
        configs.emplace(std::make_shared<GeneralConfigParameters>(GeneralConfigParameters{.app_version = app_version}),
                        storage, server, nullptr);
    }
    void Wait(float seconds = 0.25f) {
        for (float passed = 0; passed < seconds; passed += 1 / 32.f) world.Step(1 / 32.f);
    }

    TemporaryFolder folder;
    engine::LogCapture log;
    engine::scene::World world;
    const std::shared_ptr<ScriptedServer> server = std::make_shared<ScriptedServer>();
    std::shared_ptr<core::io::DataStorage> storage;
    std::optional<GeneralConfigs> configs;
};

} // namespace remote_configs
