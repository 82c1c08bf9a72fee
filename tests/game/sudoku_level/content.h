// The game's services with its own content, without a window.
#pragma once

#include <gmock/gmock.h>

#include "engine/files/preferences.h"
#include "game/app/services.h"
#include "game/app/types.h"
#include "game/game_foundation/services.h"
#include "game/not_yet/bundles.h"
#include "game/not_yet/services.h"
#include "game/render/api/render_manager.h"
#include "game/render/services.h"
#include "game/sudoku/api/module.h"
#include "game/sudoku/services.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace sudoku {

struct Content : testing::Test {
    static void SetUpTestSuite() { app::RegisterTypes(); }

    explicit Content(const std::filesystem::path& content_folder) : assets(content_folder) {
        bundles::references::BundleResourcesManagerProvider::Init(bundles);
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
        for (double passed = 0; passed < seconds; passed += 1 / 64.) world.Step(1 / 64.f);
    }

    engine::assets::Assets assets;
    const std::shared_ptr<not_yet::Bundles> bundles = std::make_shared<not_yet::Bundles>(assets);
    engine::files::Preferences preferences{std::filesystem::temp_directory_path() / "no_preferences"};
    engine::Container services;
    engine::scene::World world;
    ui_framework::pool::PoolManager pool;
};

} // namespace sudoku
