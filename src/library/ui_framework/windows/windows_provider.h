// Where the templates of windows come from.
#pragma once

#include "engine/base/task.h"
#include "engine/scene/world.h"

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

struct WindowObjectModel {
    std::string window_token;
    WindowCanvasConfigType canvas_type = WindowCanvasConfigType::Default;
    TemplatePointer window;

    static void Describe(auto& type) {
        type.Field("type", &WindowObjectModel::window_token);
        type.Field("canvas_type", &WindowObjectModel::canvas_type);
        type.Field("window", &WindowObjectModel::window);
    }
};
struct CanvasObjectModel {
    WindowCanvasConfigType canvas_type = WindowCanvasConfigType::Default;
    TemplatePointer canvas;

    static void Describe(auto& type) {
        type.Field("type", &CanvasObjectModel::canvas_type);
        type.Field("canvas", &CanvasObjectModel::canvas);
    }
};

// Has them all in memory.
class SynchronousWindowProvider final : public engine::Asset, public IWindowsProvider {
public:
    std::vector<WindowObjectModel> windows;
    std::vector<CanvasObjectModel> canvases;

    engine::Task<TemplatePointer> GetWindowReferenceByType(std::string window_token) override;
    // The default one for a window that it does not know, or whose canvas is missing.
    engine::Task<TemplatePointer> GetCanvasByWindowType(std::string window_token) override;

    // Throws `KeyError` when a window or a canvas is there twice.
    void OnLoaded() const;
    const engine::Type* DescribedType() const override { return &engine::TypeOf<SynchronousWindowProvider>(); }
    static void Describe(auto& type) {
        type.Field("windows", &SynchronousWindowProvider::windows);
        type.Field("canvases", &SynchronousWindowProvider::canvases);
    }
};

} // namespace ui_framework::windows
