/*
 * Enters the rendering types and services into the engine's registries and hooks them into the
 * start of the game. The settings asset names the path of the camera list, so the assets are
 * registered in that order. Two startup entries then do the work that needs other services: one
 * applies the visual quality config, the other makes the cameras and arms the shader warm-up.
 */
#include "game/render/room.h"

#include "engine/assets/registration.h"
#include "engine/base/container.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/render/api/visual_quality.h"
#include "game/render/flights/room.h"
#include "game/render/render_manager.h"
#include "game/render/visual_quality.h"
#include "game/render/warm_up.h"

namespace render {

void RegisterTypes(engine::TypeList& types) {
    types.Add<RenderPipelineObject, RenderPipelineSettings, SceneObjectWorldScaler, ShaderWarmUpSettings>();
    RegisterFlightTypes(types);
}

void RegisterServices(engine::Container& services) {
    using engine::assets::RegisterDataAssetResource;
    auto& assets = services.Get<engine::assets::Assets>();
    RegisterDataAssetResource<RenderPipelineSettings>(services, assets,
                                                      "Configs/RenderPipeline/RenderPipelineSettings");
    // Can be read only after the settings are registered above, since the path of the next asset
    // comes from them.
    const std::string& path = services.Get<RenderPipelineSettings>().render_pipeline_object_path;
    RegisterDataAssetResource<RenderPipelineObject>(services, assets, path);
    services.Add<GameRenderManager>().As<IRenderManager>().As<IGameRenderManager>();
    services.Add<VisualQualityManager>().As<IVisualQualityManager>();
    RegisterDataAssetResource<ShaderWarmUpSettings>(services, assets, "Configs/Effects/WarmUp");
    services.Add<ShaderWarmUp>();
    RegisterFlightServices(services);

    using namespace app::startup;
    AddEntry(services, Entry::VisualQualityModuleInit,
             [](app::server_configs::IServerConfigsManager& configs, IVisualQualityManager& quality) {
                 quality.Initialize(configs.GetConfig<VisualQualityDataModel>("visual_quality_config"));
             });
    AddEntry(services, Entry::RenderStart, [](IRenderManager& cameras, ShaderWarmUp& warm_up, IGameInitializer& start) {
        cameras.Initialize();
        // This only subscribes to the end of the initialization; the samples are drawn after that.
        warm_up.RunAfter(start);
    });
}

} // namespace render
