// Settings of a window, from its template.
#pragma once

#include "engine/scene/scene_object.h"
#include "library/ui_framework/windows/windows_provider.h"

namespace ui_framework::windows {

class WindowController;

NAMED_ENUM(WindowBehavior, std::int32_t, Undefined, Simple, Modal)

struct WindowModel {
    WindowBehavior behavior = WindowBehavior::Undefined;
    // The number of sorting orders that are reserved for the window's canvases.
    int order_range = 10;
    std::string sorting_layer = "Default";
    // The root object of the window; null until the window is opened.
    engine::Ref<engine::scene::SceneObject> window_scene_object;
};

// A component that every window has on its root object.
class WindowModelHolder final : public engine::scene::Component, public WindowModel {
public:
    // Read by the content build, which lists the window with its canvas.
    WindowCanvasConfigType canvas_type = WindowCanvasConfigType::Default;

    static void Describe(auto& type) {
        type.Field("behavior", &WindowModelHolder::behavior);
        type.Field("canvas_type", &WindowModelHolder::canvas_type);
        type.Field("order_range", &WindowModelHolder::order_range);
        type.Field("sorting_layer", &WindowModelHolder::sorting_layer);
    }

private:
    friend class WindowsManager;
    // The controller of the last window that was opened on this object.
    std::shared_ptr<WindowController> controller_;
};

} // namespace ui_framework::windows
