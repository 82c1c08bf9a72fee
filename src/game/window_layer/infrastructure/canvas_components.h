#pragma once

#include "library/ui_framework/windows/ui_config.h"

namespace window_layer {

// Where components find the canvas settings: `world.Part<CanvasSettingsProviderContext>().context`.
struct CanvasSettingsProviderContext {
    explicit CanvasSettingsProviderContext(engine::scene::World&) {}
    const ui_framework::windows::CanvasSettingsProvider* context = nullptr;
};

// Scales an object in the world by the same factor by which the screen's aspect ratio scales the canvases of windows.
class WorldCanvasScaler final : public engine::scene::Component {
public:
    void Start() override { Scale(); }
    void OnEnable() override { Scale(); }

private:
    void Scale();
};

// Replaces all `RectMask` components of its object by a single new one, each time that it is enabled.
struct RecreateRectMask final : engine::scene::Component {
    void OnEnable() override;
};

} // namespace window_layer
