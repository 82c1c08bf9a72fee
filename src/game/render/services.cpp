#include "game/render/services.h"

#include "game/render/render_manager.h"
#include "game/render/visual_quality.h"

template <class T>
static std::shared_ptr<T> Load(engine::assets::Assets& assets, const std::string& path) {
    auto asset = assets.Resource<T>(path);
    if (!asset) throw engine::KeyError("The asset " + path + " is missing.");
    return asset;
}

void render::RegisterServices(engine::Container& services, engine::assets::Assets& assets) {
    const auto settings = Load<RenderPipelineSettings>(assets, "Configs/RenderPipeline/RenderPipelineSettings");
    services.AddShared(Load<RenderPipelineObject>(assets, settings->render_pipeline_object_path));
    services.Add<GameRenderManager>().As<IRenderManager>().As<IGameRenderManager>();
    services.Add<VisualQualityManager>().As<IVisualQualityManager>();
}
