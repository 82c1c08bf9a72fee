/*
 * Tells the type list which bundle records content can name, and adds the services of the bundle
 * room to the container. The packaged configs are opened through the assets, so these must be in
 * the container first. The bundle library itself isn't made here: the controller does that later,
 * when its `Initialize` is called.
 */
#include "game/bundles/api/installer.h"

#include "engine/assets/registration.h"
#include "game/bundles/api/configs.h"
#include "game/bundles/api/types.h"
#include "game/bundles/loading/loading_facade.h"

namespace bundles {

void RegisterTypes(engine::TypeList& types) {
    // The names stand in the same order as the types, so change both lists together.
    types.Add<configs::CommonBundlesModel, configs::BundlesModel, configs::StartBundlesConfig,
              configs::WindowsBundlesBundlesConfig, references::ResourceCollection>(
        "bundles", {"CommonBundlesModel", "BundlesModel", "StartBundlesConfig", "WindowsBundlesBundlesConfig",
                    "ResourceCollection"});
}

void BundlesModuleInstaller(engine::Container& services) {
    using engine::assets::RegisterDataAssetResource;
    auto& assets = services.Get<engine::assets::Assets>();
    RegisterDataAssetResource<configs::CommonBundlesModel>(services, assets,
                                                           "Configs/BundleConfigs/CommonBundlesModel");
    // The asset is called `StartConfig`, unlike its record; the path has to follow the asset.
    RegisterDataAssetResource<configs::StartBundlesConfig>(services, assets, "Configs/BundleConfigs/StartConfig");
    RegisterDataAssetResource<configs::WindowsBundlesBundlesConfig>(services, assets,
                                                                    "Configs/BundleConfigs/WindowsConfig")
        .As<ui_framework::windows::IWindowsProvider>();
    // Its constructor takes the controller that is added on the next line.
    services.Add<loading::BundlesLoadingFacade>().As<loading::IBundlesLoadingFacade>();
    services.Add<loading::BundleResourcesController>();
}

} // namespace bundles
