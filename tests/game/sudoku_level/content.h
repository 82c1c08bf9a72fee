// The game's services with its own content, without a window.
#pragma once

#include <gmock/gmock.h>

#include "engine/files/preferences.h"
#include "game/bundles/api/controller.h"
#include "game/composition/services.h"
#include "game/composition/types.h"
#include "game/render/api/render_manager.h"
#include "game/sudoku/api/module.h"
#include "library/ui_framework/pool/pool_manager.h"
#include "tests/engine/files/temporary_folder.h"

namespace sudoku {

// With the player's data in a folder of its own.
struct Device {
    Device() { engine::files::SetDataFolder(folder.path); }
    ~Device() { engine::files::SetDataFolder({}); }
    TemporaryFolder folder;
};

struct Content : testing::Test {
    static void SetUpTestSuite() { composition::RegisterTypes(); }

    explicit Content(const std::filesystem::path& content_folder) : assets(content_folder) {
        services.AddExisting(assets);
        services.AddExisting(preferences);
        services.AddExisting(world);
        composition::RegisterServices(services);
        services.Get<bundles::loading::BundleResourcesController>().Initialize();
        services.Get<render::IRenderManager>().Initialize();
    }
    void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 1 / 64.) world.Step(1 / 64.f);
    }

    Device device;
    engine::assets::Assets assets;
    engine::files::Preferences preferences{engine::files::DataFolder() / "preferences"};
    engine::Container services;
    engine::scene::World world;
    ui_framework::pool::PoolManager pool;
};

} // namespace sudoku
