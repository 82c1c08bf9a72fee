#pragma once

#include "engine/graphics/renderer.h"

namespace window_layer::placement {

// Scales a sprite until it covers all that a camera shows.
class AutoFillScaleComponent final : public engine::scene::Component {
public:
    engine::Ref<engine::graphics::SpriteRenderer> sprite;
    std::string camera_name;

    // Throws `ArgumentError` without a renderer. Its sprite and the camera may come later.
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
