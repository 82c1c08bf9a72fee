#pragma once

#include "game/render/api/render_manager.h"

namespace render {

// --- the cameras as data ---

struct CameraContext {
    std::string name;
    std::uint32_t culling = 0; // a bit for each layer that it shows
    float size = 9.6f;
    int depth = 0;
    float near_clip_plane = -1000, far_clip_plane = 1000;
    engine::Color color;
    bool enable_on_awake = true;
    bool is_orthographic = true;
    bool clear_depth_in_render_stack = false; // despite its name, such a camera clears nothing

    static void Describe(auto& type) {
        type.Field("name", &CameraContext::name);
        type.Field("culling", &CameraContext::culling);
        type.Field("size", &CameraContext::size);
        type.Field("depth", &CameraContext::depth);
        type.Field("near_clip_plane", &CameraContext::near_clip_plane);
        type.Field("far_clip_plane", &CameraContext::far_clip_plane);
        type.Field("color", &CameraContext::color);
        type.Field("enable_on_awake", &CameraContext::enable_on_awake);
        type.Field("is_orthographic", &CameraContext::is_orthographic);
        type.Field("clear_depth_in_render_stack", &CameraContext::clear_depth_in_render_stack);
    }
};

struct RenderPipelineObject final : engine::Asset {
    std::vector<CameraContext> camera_contexts;
    static void Describe(auto& type) { type.Field("camera_contexts", &RenderPipelineObject::camera_contexts); }
};

struct RenderPipelineSettings final : engine::Asset {
    std::string render_pipeline_object_path = "GameData/RenderPipeline";
    static void Describe(auto& type) {
        type.Field("render_pipeline_object_path", &RenderPipelineSettings::render_pipeline_object_path);
    }
};

// --- the cameras that draw ---

// The pipeline is the list of cameras that draw, in their order. The first one clears the picture, the others add to
// it.
class RenderManager : public IRenderManager {
public:
    using Layers = std::uint32_t; // a bit for each
    static constexpr Layers ui_layers = 1u << engine::scene::ui_layer;
    // Whether `layers` includes all of `part`.
    static constexpr bool CompareLayerMask(Layers layers, Layers part) { return (layers & part) == part; }

    RenderManager(engine::scene::World& world, const RenderPipelineObject& pipeline)
        : world_(world), contexts_(pipeline.camera_contexts) {}

    void Initialize() override;

    void AddToPipeline(Camera& camera);
    void RemoveFromPipeline(Camera& camera);
    // Puts every camera that shows any layer into the pipeline.
    void RestoreDefaultPipeline();
    // Switches off every camera that does not show all of these layers.
    void DisableRenderExclude(Layers kept);

    // The camera that shows exactly these layers; null when there is none.
    Camera* GetCamera(Layers layers) const;
    // The cameras that show this layer. A camera without any layer counts for layer 0.
    std::vector<Camera*> GetCamerasBy(int layer) const;
    bool IsEnableRenderOnlyFor(Layers layers) const;
    // The camera that draws last; null while none draws.
    Camera* GetLastDepthCamera() const;

protected:
    engine::scene::World& world_;

private:
    struct Made {
        engine::Ref<Camera> camera;
        const CameraContext* context;
    };
    void InstantiateCamera(const CameraContext& context);
    void ApplyPipeline();
    std::vector<Camera*> MadeCameras() const;

    const std::vector<CameraContext>& contexts_;
    std::vector<Made> made_;
    std::vector<engine::Ref<Camera>> active_;
};

class GameRenderManager final : public RenderManager, public IGameRenderManager {
public:
    using RenderManager::RenderManager;

    Camera& LocationCamera() override { return ResolveCamera(location_layers); }
    Camera& UiCamera() override { return ResolveCamera(ui_layers); }
    // The camera that draws only the still picture.
    Camera& ScreenCamera() { return ResolveCamera(0); }

    void RenderOnlyUiDeferred(float delay, std::function<void()> when_modified) override;
    void OverrideRender(Camera& camera, Others others) override;
    void RestorePipeline() override;
    void DisableRendering(std::function<void()> callback) override;
    void EnableRendering() override;

private:
    static constexpr Layers location_layers = 1u << engine::scene::default_layer | 1u << engine::scene::map_layer;
    Camera& ResolveCamera(Layers layers);
    engine::Routine RenderOnlyUi(float delay, std::function<void()> when_modified);
    engine::Routine WhileCameraLiving();
    engine::Routine MakeScreenshot();
    void CallBack();

    engine::Ref<Camera> overriding_;
    engine::Routine deferred_, watch_, capture_;
    std::int64_t last_capture_frame_ = 0;
    std::vector<std::function<void()>> callbacks_;
    std::shared_ptr<engine::graphics::CommandBuffer> screenshot_ =
        std::make_shared<engine::graphics::CommandBuffer>("Screenshot");
};

} // namespace render
