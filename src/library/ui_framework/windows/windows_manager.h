// The open windows of the game, one over another.
//
//     const auto window = co_await WindowsManager::Current().LoadWindow("Shop", ICustomObject(model), ui_camera);
#pragma once

#include "library/ui_framework/windows/window_controller.h"
#include "library/ui_framework/windows/windows_provider.h"

namespace engine::graphics {
class Camera;
}

namespace ui_framework::windows {

struct UiScriptableConfigProvider;

using WindowPointer = std::shared_ptr<WindowController>;

// Also for a scenario that keeps its own windows apart.
class WindowsStack {
public:
    // Null when there is none.
    WindowPointer GetCurrentWindowController() const { return all_.empty() ? nullptr : all_.back(); }
    bool IsWindowOpened(std::string_view window_token) const;
    // From the lowest.
    const std::vector<WindowPointer>& All() const { return all_; }

    void Push(WindowPointer window) { all_.push_back(std::move(window)); }
    // Throws `StateError` when there is none.
    WindowPointer Pop();

private:
    std::vector<WindowPointer> all_;
};

class WindowsManager {
public:
    WindowsManager(IWindowsProvider& templates, ILoadStrategy& loading, IWindowObjectCallbacks& views,
                   const UiScriptableConfigProvider& config, const IInfrastructureHolder& infrastructure);
    ~WindowsManager();
    WindowsManager(const WindowsManager&) = delete;
    // The one of the running program; throws when there is none.
    static WindowsManager& Current();

    // --- opening and closing ---
    // Blocks the window below, at once. The task ends when the new window works. It fails when the window can't be
    // opened, or is open already; the window below stays blocked then, until somebody unblocks it.
    engine::Task<WindowPointer> LoadWindow(std::string window_token, ICustomObject model,
                                           engine::Ref<engine::graphics::Camera> ui_camera);
    // False when there is none.
    bool CloseCurrentWindow();

    // --- what is open ---
    // Null when there is none.
    WindowPointer GetCurrentWindowController() const { return windows_.GetCurrentWindowController(); }
    bool IsWindowOpened(std::string_view window_token) const { return windows_.IsWindowOpened(window_token); }
    // The window that was last opened on the object; throws `KeyError` when there was none.
    static WindowController& GetControllerByObject(const SceneObject& window);

    // --- the window on top ---
    void BlockCurrentWindow();
    // Leaves the holds of others.
    void UnblockCurrentWindow();

    // --- what happens to windows; who blocks one by its controller is not reported ---
    // It has its place, but does not work yet.
    engine::Event<WindowController&, const ICustomObject&> OnWindowShowed;
    engine::Event<WindowController&> OnWindowClosed, OnWindowBlocked, OnWindowUnblocked;
    // It is on top again.
    engine::Event<WindowController&> OnWindowResumed;

private:
    engine::Task<WindowPointer> MakeWindow(std::string window_token, engine::Ref<engine::graphics::Camera> ui_camera);

    IWindowsProvider& templates_;
    ILoadStrategy& loading_;
    IWindowObjectCallbacks& views_;
    const UiScriptableConfigProvider& config_;
    const IInfrastructureHolder& infrastructure_;
    WindowsStack windows_;
};

// Elements that come into open windows: their actions are those of the window.
class NestedWindowsManager {
public:
    NestedWindowsManager(IWindowObjectCallbacks& views, const IInfrastructureHolder& infrastructure)
        : views_(views), infrastructure_(infrastructure) {}

    void AddLinkedWindow(const SceneObject& window, SceneObject& element);
    // By the id of its object, which may be destroyed already. The end of its window alone does not end it.
    void RemoveLinkedWindow(std::int32_t element_id);

private:
    struct Link {
        WindowPointer window;
        std::shared_ptr<IElementView> view;
        engine::Subscription actions, safe_area;
    };

    IWindowObjectCallbacks& views_;
    const IInfrastructureHolder& infrastructure_;
    std::map<std::int32_t, std::shared_ptr<Link>> links_; // by the element's id
};

} // namespace ui_framework::windows
