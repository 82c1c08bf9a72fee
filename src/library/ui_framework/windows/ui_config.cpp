/*
 * Calculates how canvases adapt to the screen and sets up the canvases of windows. `CreateCanvas`
 * works from the config and numbers its caller passes in, and doesn't use `MatchFactor`.
 */
#include "library/ui_framework/windows/ui_config.h"

#include "engine/graphics/screen.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace ui_framework::windows {

using engine::ui::Canvas;
using engine::ui::CanvasScaler;

float CanvasSettingsProvider::MatchFactor() const {
    const AdjustMatchFactorModel& settings = config_.adjust_match_factor_settings;
    // With equal limits the division below would be by zero, and `std::clamp` requires the lower
    // limit to come first.
    if (settings.min_resolution >= settings.max_resolution) return settings.min_match_factor;
    const engine::Vector2 screen = world_.Part<engine::graphics::Screen>().Size();
    const float resolution = std::clamp(screen.x / screen.y, settings.min_resolution, settings.max_resolution);
    // With the default limits, a 3:2 screen has the resolution 1.5, which lies 0.375 of the way
    // from 4/3 to 16/9. The factor is 0.2 + 0.375 * 0.6 = 0.425.
    return std::lerp(settings.min_match_factor, settings.max_match_factor,
                     (resolution - settings.min_resolution) / (settings.max_resolution - settings.min_resolution));
}

Canvas& CreateCanvas(const engine::scene::Template& canvas_template, const WindowCanvasConfig& config,
                     int sorting_order, int window_number, const engine::Ref<engine::graphics::Camera>& ui_camera) {
    const engine::scene::SceneObject* const pattern = canvas_template.Root();
    // Checked before anything is taken from the pool, so a bad template leaves no object behind.
    if (!pattern || !pattern->Get<Canvas>() || !pattern->Get<CanvasScaler>())
        throw engine::StateError("template " + canvas_template.name + " is no canvas with a scaler");
    engine::scene::SceneObject& object = pool::PoolManager::Current().Instantiate(*pattern);
    object.SetLocalPosition({});
    object.SetLocalScale({1, 1, 1});

    CanvasScaler& scaler = *object.Get<CanvasScaler>();
    scaler.reference_resolution = config.reference_resolution;
    scaler.reference_pixels_per_unit = float(config.pixels_per_unit);
    // These settings change the passed camera itself, so they also affect other canvases that it
    // shows.
    if (ui_camera) {
        ui_camera->is_orthographic = config.camera_mode == CanvasCameraMode::Orthogonal;
        ui_camera->field_of_view = config.camera_field_of_view;
        if (!config.inherit_parent_camera_size) ui_camera->orthographic_size = config.main_camera_size;
    }
    Canvas& canvas = *object.Get<Canvas>();
    canvas.sorting_order = sorting_order;
    // Each window below moves the plane by one unit: with the default -10 and two windows below,
    // it is at -8.
    canvas.plane_distance = config.plane_distance + float(window_number);
    if (config.render_mode != engine::ui::RenderMode::Overlay) canvas.camera = ui_camera;
    canvas.render_mode = config.render_mode;
    canvas.Fit();
    return canvas;
}

} // namespace ui_framework::windows
