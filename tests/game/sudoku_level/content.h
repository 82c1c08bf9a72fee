// The game's services with its own content, without a window.
#pragma once

#include <gmock/gmock.h>

#include "engine/files/preferences.h"
#include "game/app/services.h"
#include "game/app/types.h"
#include "game/game_foundation/services.h"
#include "game/not_yet/services.h"
#include "game/render/api/render_manager.h"
#include "game/render/services.h"
#include "game/sudoku/api/module.h"
#include "game/sudoku/services.h"
#include "library/bundles/references/bundle_library.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace sudoku {

// Has everything at once.
class Library final : public bundles::references::IBundleResourcesManager {
public:
    explicit Library(engine::assets::Assets& assets) : assets_(assets) {}

    using Operation = std::shared_ptr<core::tasks::IOperation>;
    Operation LoadResource(const bundles::references::ResourceOptions& options) override {
        const auto loading = std::make_shared<core::tasks::ManualOperation>(core::tasks::Begin::Now);
        loading->SetData(assets_.FindAsset(options.id));
        return loading;
    }
    Operation UnloadResource(const bundles::references::ResourceOptions&) override { return nullptr; }
    Operation LoadBundle(const bundles::references::BundleOptions&) override { return nullptr; }
    Operation UnloadBundle(const bundles::references::BundleOptions&) override { return nullptr; }
    std::string GetMainBundleByAssetGuid(const std::string&) const override { return {}; }
    const bundles::references::BundleBuildDetails* GetBundleDetails(const std::string&) const override {
        return nullptr;
    }
    bool IsCached(const bundles::references::BundleBuildDetails&) const override { return true; }

private:
    engine::assets::Assets& assets_;
};

struct Content : testing::Test {
    static void SetUpTestSuite() { app::RegisterTypes(); }

    explicit Content(const std::filesystem::path& content_folder) : assets(content_folder) {
        for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / "BundleResources/bundles"))
            if (file.path().extension() != ".json") bundles.push_back(assets.Open(file.path()));
        bundles::references::BundleResourcesManagerProvider::Init(library);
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
    std::vector<std::shared_ptr<engine::assets::Bundle>> bundles;
    const std::shared_ptr<Library> library = std::make_shared<Library>(assets);
    engine::files::Preferences preferences{std::filesystem::temp_directory_path() / "no_preferences"};
    engine::Container services;
    engine::scene::World world;
    ui_framework::pool::PoolManager pool;
};

} // namespace sudoku
