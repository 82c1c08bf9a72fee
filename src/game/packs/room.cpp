/*
 * Adds the config types of the bundles to the type list, and their assets and services to the
 * container. `RegisterServices` runs three steps on one container: the installer for configs,
 * loading and delivery, then the commands, then the debug page. The container must be able to
 * supply `Assets` when the installer runs, because that is fetched at once.
 */
#include "game/packs/room.h"

#include "engine/assets/registration.h"
#include "engine/base/container.h"
#include "game/app/api/library_modules.h"
#include "game/packs/api/configs.h"
#include "game/packs/commands/start.h"
#include "game/packs/debug_page.h"
#include "game/packs/loading/loading_facade.h"
#include "library/bundles/delivery/backend_server.h"
#include "library/server/client/manager.h"

namespace packs {

void RegisterTypes(engine::TypeList& types) {
    types.Add<configs::CommonBundlesModel, configs::BundlesModel, configs::StartBundlesConfig,
              configs::WindowsBundlesBundlesConfig>();
}

static std::unique_ptr<bundles::delivery::BackendServer> MakeBundleServer(engine::Container& services) {
    using namespace app::library_modules;
    // The module controller is fetched when the server calls this function, not while the server
    // is being made. The function keeps a reference to the container, which therefore has to
    // outlive the server.
    return std::make_unique<bundles::delivery::BackendServer>(
        [&services] { return FindModule<server::IRlvManager>(services.Get<IMasterModuleController>()); });
}

static void BundlesModuleInstaller(engine::Container& services) {
    using engine::assets::RegisterDataAssetResource;
    auto& assets = services.Get<engine::assets::Assets>();
    RegisterDataAssetResource<configs::CommonBundlesModel>(services, assets,
                                                           "Configs/BundleConfigs/CommonBundlesModel");
    RegisterDataAssetResource<configs::StartBundlesConfig>(services, assets, "Configs/BundleConfigs/StartConfig");
    // Also given out as `IWindowsProvider`, the interface through which `UiParticlesFactory` finds
    // a window's canvas.
    RegisterDataAssetResource<configs::WindowsBundlesBundlesConfig>(services, assets,
                                                                    "Configs/BundleConfigs/WindowsConfig")
        .As<ui_framework::windows::IWindowsProvider>();
    services.Add<configs::BundleReferencesProvider>();
    services.Add<loading::BundlesLoadingFacade>().As<loading::IBundlesLoadingFacade>();
    // Made through a function, because the constructor takes a look-up call and not a service.
    services.Add<bundles::delivery::BackendServer>(MakeBundleServer).As<bundles::delivery::IServer>();
    services.Add<loading::BundleResourcesController>();
}

void RegisterServices(engine::Container& services) {
    BundlesModuleInstaller(services);
    commands::AddEntries(services);
    AddDebugPage(services);
}

} // namespace packs
