#include "game/packs/room.h"

#include "engine/assets/registration.h"
#include "engine/base/container.h"
#include "game/packs/api/configs.h"
#include "game/packs/commands/start.h"
#include "game/packs/loading/loading_facade.h"

namespace packs {

void RegisterTypes(engine::TypeList& types) {
    types.Add<configs::CommonBundlesModel, configs::BundlesModel, configs::StartBundlesConfig,
              configs::WindowsBundlesBundlesConfig>();
}

static void BundlesModuleInstaller(engine::Container& services) {
    using engine::assets::RegisterDataAssetResource;
    auto& assets = services.Get<engine::assets::Assets>();
    RegisterDataAssetResource<configs::CommonBundlesModel>(services, assets,
                                                           "Configs/BundleConfigs/CommonBundlesModel");
    RegisterDataAssetResource<configs::StartBundlesConfig>(services, assets, "Configs/BundleConfigs/StartConfig");
    RegisterDataAssetResource<configs::WindowsBundlesBundlesConfig>(services, assets,
                                                                    "Configs/BundleConfigs/WindowsConfig")
        .As<ui_framework::windows::IWindowsProvider>();
    services.Add<configs::BundleReferencesProvider>();
    services.Add<loading::BundlesLoadingFacade>().As<loading::IBundlesLoadingFacade>();
    services.Add<loading::BundleResourcesController>();
}

void RegisterServices(engine::Container& services) {
    BundlesModuleInstaller(services);
    commands::AddEntries(services);
}

} // namespace packs
