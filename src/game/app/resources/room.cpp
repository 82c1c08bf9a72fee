/*
 * Tells the engine about this part's types, then fills the container with four configuration
 * assets and three services. The services are added under their interfaces, so a request for the
 * interface is enough to reach them.
 */
#include "game/app/resources/room.h"

#include "engine/assets/registration.h"
#include "game/app/resources/game_loading_screen.h"
#include "game/app/resources/template_factory.h"

namespace app::resources {

using namespace game_loading_screen;

void RegisterTypes(engine::TypeList& types) {
    // BundlesFixComponent stands here alone of the five: it is a scene component, so
    // RegisterServices has no asset to load for it.
    types.Add<TemplateFoldersProvider, TemplateReferencesModel, PreloadedResourcesSettings, BundlesFixComponent,
              GameLoadingScreenDataProvider>();
}

void RegisterServices(engine::Container& services) {
    using engine::assets::RegisterDataAssetResource;
    auto& assets = services.Get<engine::assets::Assets>();
    // The constructors of ResourceManager and TemplateFactory take the first two of these assets
    // by reference.
    RegisterDataAssetResource<TemplateReferencesModel>(services, assets, "Configs/Resources/TemplateReferencesModel");
    RegisterDataAssetResource<TemplateFoldersProvider>(services, assets, "Configs/Resources/TemplateFoldersSettings");
    RegisterDataAssetResource<PreloadedResourcesSettings>(services, assets,
                                                          "Configs/Resources/PreloadedResourcesSettings");
    services.Add<ResourceManager>().As<IResourceManager>();
    services.Add<TemplateFactory>().As<ITemplateFactory>();

    RegisterDataAssetResource<GameLoadingScreenDataProvider>(services, assets, "Configs/UI/GameLoadingScreenSettings");
    services.Add<GameLoadingScreenModuleFacade>().As<IGameLoadingScreenModuleFacade>();
}

} // namespace app::resources
