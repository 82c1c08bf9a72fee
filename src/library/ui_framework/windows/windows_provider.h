// Provides the templates of windows.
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
    // Returns the template of the canvas on which the window opens.
    virtual engine::Task<TemplatePointer> GetCanvasByWindowType(std::string window_token) = 0;
};

// Loads what a window needs before its template is requested.
class ILoadStrategy {
public:
    virtual ~ILoadStrategy() = default;
    virtual engine::Task<> LoadWindow(std::string window_token) = 0;
};
struct StandardLoadStrategy final : ILoadStrategy {
    engine::Task<> LoadWindow(std::string) override { return {}; }
};

// The types of canvases, which scale differently on screens with another aspect ratio.
NAMED_ENUM(WindowCanvasConfigType, std::int32_t, Default, Shrink, Expand)

} // namespace ui_framework::windows
