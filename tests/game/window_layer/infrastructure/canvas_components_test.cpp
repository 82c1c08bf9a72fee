/*
 * Checks the scale that an object in the world gets from the window settings on a phone taller
 * than the reference. The settings are placed in the world before any scaler is added, because a
 * scaler reads them as it is added.
 */
#include "game/window_layer/infrastructure/canvas_components.h"

#include <gtest/gtest.h>

#include "engine/graphics/screen.h"
#include "engine/scene/world.h"

namespace window_layer {
namespace {

using engine::graphics::Screen;
using engine::scene::World;

TEST(WorldCanvas, ScalesWithTheScreenAsWindowsDo) {
    using enum engine::ui::ScreenMatchMode;
    World world;
    ui_framework::windows::UiScriptableConfigProvider config;
    const ui_framework::windows::CanvasSettingsProvider settings(config, world);
    world.Part<CanvasSettingsProviderContext>().context = &settings;
    world.Part<Screen>().SetPhone(1080, 2400);
    for (const auto& [mode, scale] : {std::pair{Expand, 0.8f}, {Shrink, 1}, {MatchWidthOrHeight, 0.8365f}}) {
        // Changed after the settings were built, so they must read the configuration anew for each
        // scaler and not keep a copy.
        config.window_canvas_config = {.reference_resolution = {1080, 1920}, .screen_match_mode = mode};
        EXPECT_NEAR(world.New("Sign").Add<WorldCanvasScaler>().GetObject().LocalScale().x, scale, 0.001);
    }
}

} // namespace
} // namespace window_layer
