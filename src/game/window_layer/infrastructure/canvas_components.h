// Small components for canvases.
#pragma once

#include "library/ui_framework/windows/ui_config.h"

namespace window_layer {

// A part of the world, where components find the settings: `world.Part<CanvasSettingsProviderContext>().context`.
struct CanvasSettingsProviderContext {
    explicit CanvasSettingsProviderContext(engine::scene::World&) {}
    const ui_framework::windows::CanvasSettingsProvider* context = nullptr;
};

// Scales a canvas that stands in the world as the screen's shape scales those of the windows.
class WorldCanvasScaler final : public engine::scene::Component {
public:
    void Start() override { Scale(); }
    void OnEnable() override { Scale(); }

private:
    void Scale();
};

// Gives its object one new rectangular mask, in place of all it had, whenever it wakes.
struct RecreateRectMask final : engine::scene::Component {
    void OnEnable() override;
};

} // namespace window_layer
