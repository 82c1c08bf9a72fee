#pragma once

#include "engine/graphics/renderer.h"

namespace window_layer::placement {

// Scales a sprite so that it covers the whole view of a camera.
class AutoFillScaleComponent final : public engine::scene::Component {
public:
    engine::Ref<engine::graphics::SpriteRenderer> sprite;
    std::string camera_name;

    // Throws `ArgumentError` without a renderer. The renderer's sprite and the camera may appear later.
    void OnEnable() override;
    void Update(float) override;
    void OnDisable() override;

    static void Describe(auto& type) {
        type.Field("sprite", &AutoFillScaleComponent::sprite);
        type.Field("camera_name", &AutoFillScaleComponent::camera_name);
    }

private:
    engine::Routine FindCamera();
    void Scale();

    engine::Ref<engine::graphics::Camera> game_camera_;
    float orthographic_size_ = 0;
    RoutineId search_ = 0;
};

} // namespace window_layer::placement
