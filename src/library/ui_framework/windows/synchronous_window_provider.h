// A list of window templates that are already in memory.
#pragma once

#include "engine/scene/world.h"
#include "library/ui_framework/windows/windows_provider.h"

namespace ui_framework::windows {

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

class SynchronousWindowProvider final : public engine::Asset, public IWindowsProvider {
public:
    std::vector<WindowObjectModel> windows;
    std::vector<CanvasObjectModel> canvases;

    engine::Task<TemplatePointer> GetWindowReferenceByType(std::string window_token) override;
    // Returns the default canvas for unknown windows and for windows whose canvas type is missing.
    engine::Task<TemplatePointer> GetCanvasByWindowType(std::string window_token) override;

    // Throws `KeyError` when the lists contain a window or a canvas type twice.
    void OnLoaded() const;
    const engine::Type* DescribedType() const override { return &engine::TypeOf<SynchronousWindowProvider>(); }
    static void Describe(auto& type) {
        type.Field("windows", &SynchronousWindowProvider::windows);
        type.Field("canvases", &SynchronousWindowProvider::canvases);
    }
};

} // namespace ui_framework::windows
