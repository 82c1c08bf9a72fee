// The game's services with its own content, without a window.
#pragma once

#include <gmock/gmock.h>

#include "engine/files/preferences.h"
#include "game/app/services.h"
#include "game/app/types.h"
#include "game/game_foundation/services.h"
#include "game/not_yet/server.h"
#include "game/not_yet/services.h"
#include "game/render/api/render_manager.h"
#include "game/render/services.h"
#include "game/sudoku/api/module.h"
#include "game/sudoku/services.h"
#include "library/bundles/control/manager.h"
#include "library/ui_framework/pool/pool_manager.h"
#include "tests/engine/files/temporary_folder.h"

namespace sudoku {

// With the player's data in a folder of its own.
struct Device {
    // The data folder is one setting for the whole process, so the destructor clears it again
    // before the temporary folder member goes away.
    Device() { engine::files::SetDataFolder(folder.path); }
    ~Device() { engine::files::SetDataFolder({}); }
    TemporaryFolder folder;
};

struct Content : testing::Test {
    static void SetUpTestSuite() { app::RegisterTypes(); }

    // Assets, preferences and world go into the container before the modules register, and the
    // render manager is fetched last, once render::RegisterServices has run.
    explicit Content(const std::filesystem::path& content_folder) : assets(content_folder) {
        services.AddExisting(assets);
        services.AddExisting(preferences);
        services.AddExisting(world);
        app::RegisterServices(services);
        game_foundation::RegisterServices(services, world);
        not_yet::RegisterServices(services);
        render::RegisterServices(services, assets);
        sudoku::RegisterServices(services, assets);
        services.Get<render::IRenderManager>().Initialize();
    }
    void Run(double seconds) {
        // 1/64 has an exact binary form, so the sum does not drift: Run(0.05) makes four steps, at
        // 0, 1/64, 2/64 and 3/64, and so 0.0625 seconds pass.
        for (double passed = 0; passed < seconds; passed += 1 / 64.) world.Step(1 / 64.f);
    }

    // Stands first because members are built in order: preferences asks DataFolder() for its path,
    // which must already be the temporary one.
    Device device;
    engine::assets::Assets assets;
    not_yet::BundleServer server;
    const std::shared_ptr<bundles::control::BundleResourcesManager> bundles =
        bundles::control::BundleResourcesManager::Build({.assets = assets, .server = server});
    engine::files::Preferences preferences{engine::files::DataFolder() / "preferences"};
    engine::Container services;
    engine::scene::World world;
    ui_framework::pool::PoolManager pool;
};

} // namespace sudoku
