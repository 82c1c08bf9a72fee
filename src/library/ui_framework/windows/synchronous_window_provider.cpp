/*
 * Answers requests for window and canvas templates by searching two lists in order. Nothing is
 * awaited here, so the tasks only serve the interface. `OnLoaded` rejects duplicate keys, of which
 * the searches would see just the first.
 */
#include "library/ui_framework/windows/synchronous_window_provider.h"

namespace ui_framework::windows {

using engine::Task;

Task<TemplatePointer> SynchronousWindowProvider::GetWindowReferenceByType(std::string window_token) {
    const auto window = std::ranges::find(windows, window_token, &WindowObjectModel::window_token);
    if (window == windows.end()) throw engine::KeyError("Can't find reference for window type: " + window_token);
    co_return window->window;
}

Task<TemplatePointer> SynchronousWindowProvider::GetCanvasByWindowType(std::string window_token) {
    const auto find = [this](WindowCanvasConfigType type) {
        return std::ranges::find(canvases, type, &CanvasObjectModel::canvas_type);
    };
    const auto window = std::ranges::find(windows, window_token, &WindowObjectModel::window_token);
    if (window == windows.end()) engine::Log("windows.SynchronousWindowProvider", "U");
    auto canvas = find(window == windows.end() ? WindowCanvasConfigType::Default : window->canvas_type);
    // The second search covers a canvas type without an entry. A window of unknown token has
    // already searched for the default type, so for it this merely repeats the search.
    if (canvas == canvases.end()) canvas = find(WindowCanvasConfigType::Default);
    if (canvas == canvases.end()) throw engine::KeyError("there is no default canvas");
    co_return canvas->canvas;
}

void SynchronousWindowProvider::OnLoaded() const {
    const auto check = [](const auto& entries, auto key) {
        for (const auto& entry : entries)
            if (std::ranges::count(entries, entry.*key, key) > 1)
                throw engine::KeyError("a window or canvas is there twice");
    };
    check(windows, &WindowObjectModel::window_token);
    check(canvases, &CanvasObjectModel::canvas_type);
}

} // namespace ui_framework::windows
