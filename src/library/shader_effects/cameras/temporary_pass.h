#pragma once

#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

// Draws some renderers not onto the screen but into a texture, which the target's shader reads as "_Temporary". The
// texture has red and green, and spans the target. When something is missing it disables itself.
class TemporaryPass final : public Component {
public:
    // The resolution of the texture, as a part of the target's resolution on the screen.
    float quality = 0.5f;
    std::vector<Ref<Renderer>> temporary_renders;
    Ref<Renderer> target;
    // When unset, the main camera.
    Ref<engine::graphics::Camera> camera;

    void AddBuffer();
    void RemoveBuffer();

    void Awake() override;
    void Update(float) override;
    void OnDisable() override { RemoveBuffer(); }
    void OnQuit() override { has_error_ = true; }

    static void Describe(auto& type) {
        type.Field("quality", &TemporaryPass::quality);
        type.Field("temporary_renders", &TemporaryPass::temporary_renders);
        type.Field("target", &TemporaryPass::target);
        type.Field("camera", &TemporaryPass::camera);
    }

private:
    void FitTexture(Vector2 size_on_screen);

    std::shared_ptr<engine::graphics::RenderTarget> texture_;
    std::shared_ptr<engine::graphics::CommandBuffer> commands_;
    bool has_error_ = false;
};

} // namespace shader_effects
