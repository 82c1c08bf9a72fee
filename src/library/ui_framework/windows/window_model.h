// What a window's template says of the window as a whole.
#pragma once

#include "engine/scene/scene_object.h"
#include "library/ui_framework/windows/windows_provider.h"

namespace ui_framework::windows {

class WindowController;

NAMED_ENUM(WindowBehavior, std::int32_t, Undefined, Simple, Modal)

struct WindowModel {
    WindowBehavior behavior = WindowBehavior::Undefined;
    // How many sorting orders the window has for its canvases.
    int order_range = 10;
    std::string sorting_layer = "Default";
    // The window itself, from when it opens.
    engine::Ref<engine::scene::SceneObject> window_scene_object;
};

// On the root of every window, and only there.
class WindowModelHolder final : public engine::scene::Component, public WindowModel {
public:
    // For the content build, which lists the window with it.
    WindowCanvasConfigType canvas_type = WindowCanvasConfigType::Default;

    static void Describe(auto& type) {
        type.Field("behavior", &WindowModelHolder::behavior);
        type.Field("canvas_type", &WindowModelHolder::canvas_type);
        type.Field("order_range", &WindowModelHolder::order_range);
        type.Field("sorting_layer", &WindowModelHolder::sorting_layer);
    }

private:
    friend class WindowsManager;
    // Of the last opening.
    std::shared_ptr<WindowController> controller_;
};

} // namespace ui_framework::windows
