// Where the templates of windows come from.
#pragma once

#include "engine/base/enumeration.h"
#include "engine/waiting/task.h"

namespace engine::scene {
class Template;
}

namespace ui_framework::windows {

using TemplatePointer = std::shared_ptr<engine::scene::Template>;

class IWindowsProvider {
public:
    virtual ~IWindowsProvider() = default;
    virtual engine::Task<TemplatePointer> GetWindowReferenceByType(std::string window_token) = 0;
    // That of the canvas on which the window opens.
    virtual engine::Task<TemplatePointer> GetCanvasByWindowType(std::string window_token) = 0;
};

// Gets ready what a window needs, before its template is asked for.
class ILoadStrategy {
public:
    virtual ~ILoadStrategy() = default;
    virtual engine::Task<> LoadWindow(std::string window_token) = 0;
};
struct StandardLoadStrategy final : ILoadStrategy {
    engine::Task<> LoadWindow(std::string) override { return {}; }
};

// Canvases differ in how they fit screens of another shape.
NAMED_ENUM(WindowCanvasConfigType, std::int32_t, Default, Shrink, Expand)

} // namespace ui_framework::windows
