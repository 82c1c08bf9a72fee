// How the canvases of windows fill the screen.
#pragma once

#include "engine/ui/canvas.h"

namespace ui_framework::windows {

NAMED_ENUM(CanvasAlignmentType, std::int32_t, Undefined, PreferWidth = 10, PreferHeight = 20, Custom = 30)
NAMED_ENUM(CanvasCameraMode, std::int32_t, Orthogonal, Perspective)

struct WindowCanvasConfig {
    engine::Vector2 reference_resolution{1920, 1080};
    engine::ui::RenderMode render_mode = engine::ui::RenderMode::Overlay;
    // For canvases in the world, which have no `CanvasScaler`. The canvases of windows take their match mode from their
    // templates.
    engine::ui::ScreenMatchMode screen_match_mode = engine::ui::ScreenMatchMode::Expand;
    CanvasAlignmentType alignment_type = CanvasAlignmentType::PreferWidth;
    float plane_distance = -10;
    int pixels_per_unit = 100;
    // Settings of the camera that shows the windows.
    CanvasCameraMode camera_mode = CanvasCameraMode::Orthogonal;
    float camera_field_of_view = 30;
    bool inherit_parent_camera_size = false;
    float main_camera_size = 5.4f;

    static void Describe(auto& type) {
        type.Field("reference_resolution", &WindowCanvasConfig::reference_resolution);
        type.Field("render_mode", &WindowCanvasConfig::render_mode);
        type.Field("screen_match_mode", &WindowCanvasConfig::screen_match_mode);
        type.Field("alignment_type", &WindowCanvasConfig::alignment_type);
        type.Field("plane_distance", &WindowCanvasConfig::plane_distance);
        type.Field("pixels_per_unit", &WindowCanvasConfig::pixels_per_unit);
        type.Field("camera_mode", &WindowCanvasConfig::camera_mode);
        type.Field("camera_field_of_view", &WindowCanvasConfig::camera_field_of_view);
        type.Field("inherit_parent_camera_size", &WindowCanvasConfig::inherit_parent_camera_size);
        type.Field("main_camera_size", &WindowCanvasConfig::main_camera_size);
    }
};

// Limits for `CanvasSettingsProvider::MatchFactor`. Resolutions are given as width divided by height.
struct AdjustMatchFactorModel {
    float min_match_factor = 0.2f, max_match_factor = 0.8f;
    float min_resolution = 4 / 3.f, max_resolution = 16 / 9.f;

    static void Describe(auto& type) {
        type.Field("min_match_factor", &AdjustMatchFactorModel::min_match_factor);
        type.Field("max_match_factor", &AdjustMatchFactorModel::max_match_factor);
        type.Field("min_resolution", &AdjustMatchFactorModel::min_resolution);
        type.Field("max_resolution", &AdjustMatchFactorModel::max_resolution);
    }
};

struct UiScriptableConfigProvider final : engine::Asset {
    WindowCanvasConfig window_canvas_config;
    AdjustMatchFactorModel adjust_match_factor_settings;

    const engine::Type* DescribedType() const override { return &engine::TypeOf<UiScriptableConfigProvider>(); }
    static void Describe(auto& type) {
        type.Field("window_canvas_config", &UiScriptableConfigProvider::window_canvas_config);
        type.Field("adjust_match_factor_settings", &UiScriptableConfigProvider::adjust_match_factor_settings);
    }
};

// Settings for canvases that adjust themselves to the screen.
class CanvasSettingsProvider {
public:
    CanvasSettingsProvider(const UiScriptableConfigProvider& config, engine::scene::World& world)
        : config_(config), world_(world) {}

    const WindowCanvasConfig& CanvasConfig() const { return config_.window_canvas_config; }
    // How much a canvas is scaled by the screen's height instead of its width. The factor is larger on wide screens.
    float MatchFactor() const;

private:
    const UiScriptableConfigProvider& config_;
    engine::scene::World& world_;
};

// Takes a canvas from the pool and configures it together with its camera. `window_number` is the number of windows
// below.
engine::ui::Canvas& CreateCanvas(const engine::scene::Template& canvas_template, const WindowCanvasConfig& config,
                                 int sorting_order, int window_number,
                                 const engine::Ref<engine::graphics::Camera>& ui_camera);

} // namespace ui_framework::windows
