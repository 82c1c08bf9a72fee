#include "game/bundles/api/installer.h"

#include "engine/scene/world.h"
#include "game/bundles/api/configs.h"
#include "game/bundles/api/types.h"
#include "game/bundles/loading/loading_facade.h"

namespace bundles {

void RegisterTypes(engine::TypeList& types) {
    types.Add<configs::CommonBundlesModel, configs::BundlesModel, configs::StartBundlesConfig,
              configs::WindowsBundlesBundlesConfig, references::ResourceCollection>(
        "bundles", {"CommonBundlesModel", "BundlesModel", "StartBundlesConfig", "WindowsBundlesBundlesConfig",
                    "ResourceCollection"});
}

template <class T>
static engine::Container::Registration<T> AddConfig(engine::Container& services, const std::string& name) {
    const std::string path = "Configs/BundleConfigs/" + name;
    const auto config = services.Get<engine::assets::Assets>().Resource<T>(path);
    if (!config) throw engine::StateError("there is no " + path);
    return services.AddShared(config);
}

void BundlesModuleInstaller(engine::Container& services) {
    AddConfig<configs::CommonBundlesModel>(services, "CommonBundlesModel");
    AddConfig<configs::StartBundlesConfig>(services, "StartConfig");
    AddConfig<configs::WindowsBundlesBundlesConfig>(services, "WindowsConfig")
        .As<ui_framework::windows::IWindowsProvider>();
    services.Add<loading::BundlesLoadingFacade>().As<loading::IBundlesLoadingFacade>();
    services.Add<loading::BundleResourcesController>();
}

} // namespace bundles
