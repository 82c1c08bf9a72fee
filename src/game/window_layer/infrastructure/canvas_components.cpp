/*
 * Fits world objects to the screen's shape and renews rectangular masks. The scale comes from the
 * canvas settings in the world's CanvasSettingsProviderContext; while there are none, an object
 * keeps the scale it has.
 */
#include "game/window_layer/infrastructure/canvas_components.h"

#include "engine/graphics/screen.h"

namespace window_layer {

using engine::ui::ScreenMatchMode;

static float WorldScale(const ui_framework::windows::CanvasSettingsProvider& settings, engine::Vector2 screen) {
    const auto& config = settings.CanvasConfig();
    const float reference_aspect = config.reference_resolution.x / config.reference_resolution.y;
    // With a reference of 1000 by 500 and a screen of 500 by 500, the aspects are 2 and 1, so this
    // is 0.5. Expand then gives 0.5 and Shrink gives 1.
    const float wider = std::clamp(screen.x / screen.y, 0.001f, 1000.f) / reference_aspect;
    switch (config.screen_match_mode) {
        case ScreenMatchMode::MatchWidthOrHeight:
            // A match factor of 1 makes the exponent 0 and the scale 1; a factor of 0 applies the
            // whole ratio.
            return std::pow(screen.x / (reference_aspect * screen.y), 1 - std::clamp(settings.MatchFactor(), 0.f, 1.f));
        case ScreenMatchMode::Expand:
            return std::min(wider, 1.f);
        case ScreenMatchMode::Shrink:
            return std::max(wider, 1.f);
    }
    return 1;
}

void WorldCanvasScaler::Scale() {
    const auto* const settings = GetWorld().Part<CanvasSettingsProviderContext>().context;
    if (!settings) return;
    const float scale = WorldScale(*settings, GetWorld().Part<engine::graphics::Screen>().Size());
    GetObject().SetLocalScale({scale, scale, 1});
}

void RecreateRectMask::OnEnable() {
    for (auto* const mask : GetObject().GetAll<engine::ui::RectMask>()) GetObject().Remove(*mask);
    GetObject().Add<engine::ui::RectMask>();
}

} // namespace window_layer
