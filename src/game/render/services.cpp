/*
 * Registers the render settings, the camera list they point to, and the managers for cameras and
 * resolution. It does not call Initialize on either manager.
 */
#include "game/render/services.h"

#include "engine/assets/registration.h"
#include "game/render/render_manager.h"
#include "game/render/visual_quality.h"

void render::RegisterServices(engine::Container& services, engine::assets::Assets& assets) {
    using engine::assets::RegisterDataAssetResource;
    RegisterDataAssetResource<RenderPipelineSettings>(services, assets,
                                                      "Configs/RenderPipeline/RenderPipelineSettings");
    // The settings must already be registered, because they hold the path of the camera list.
    const std::string& path = services.Get<RenderPipelineSettings>().render_pipeline_object_path;
    RegisterDataAssetResource<RenderPipelineObject>(services, assets, path);
    services.Add<GameRenderManager>().As<IRenderManager>().As<IGameRenderManager>();
    services.Add<VisualQualityManager>().As<IVisualQualityManager>();
}
