/*
 * Lowers the screen resolution to a configured cap and shrinks scene objects on screens narrower
 * than their reference.
 */
#include "game/render/visual_quality.h"

#include "game/game_foundation/helpers/platform.h"

namespace render {

void VisualQualityManager::Initialize(const VisualQualityDataModel& quality) {
    using game_foundation::helpers::DeviceType;
    auto& screen = world_.Part<engine::graphics::Screen>();
    const int width = screen.Width(), height = screen.Height();
    // Kept before any change below, so it holds the original size even when the resolution is
    // lowered.
    native_resolution_ = screen.Size();

    const bool is_phone = game_foundation::helpers::GetDeviceType(screen) == DeviceType::Phone;
    const int cap = is_phone ? quality.max_screen_smallest_size_phone : quality.max_screen_smallest_size_tab;
    if (cap < 1 || std::min(width, height) <= cap) return;
    // Keeps the proportions: 1000 by 2500 with a cap of 800 gives 2.5 * 800, so 800 by 2000.
    // Fractions are cut off.
    const int longer_side = int(float(std::max(width, height)) / float(std::min(width, height)) * float(cap));
    if (width < height)
        screen.SetResolution(cap, longer_side);
    else
        screen.SetResolution(longer_side, cap);
}

void SceneObjectWorldScaler::Initialize(Vector2 reference_resolution) {
    // Every later scale is computed from this one, so the object must still have its unscaled size
    // here.
    default_scale_ = GetObject().LocalScale();
    reference_resolution_ = reference_resolution;
    UpdateScale();
}

void SceneObjectWorldScaler::UpdateScale() {
    if (!reference_resolution_) return;
    const Vector2 screen = GetWorld().Part<engine::graphics::Screen>().Size();
    const float narrowing = screen.x / screen.y / (reference_resolution_->x / reference_resolution_->y);
    // A reference ratio of 2 on a screen of ratio 1.5 gives 0.75; wider screens keep the default
    // scale.
    k = narrowing < 1 ? narrowing : 1;
    GetObject().SetLocalScale(default_scale_ * k);
}

} // namespace render
