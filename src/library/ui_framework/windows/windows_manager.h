// The stack of open windows. It opens and closes them.
//
//     const auto window = co_await WindowsManager::Current().LoadWindow("Shop", ICustomObject(model), ui_camera);
#pragma once

#include "library/ui_framework/logger/logger.h"
#include "library/ui_framework/windows/window_controller.h"
#include "library/ui_framework/windows/windows_provider.h"

namespace engine::graphics {
class Camera;
}

namespace ui_framework::windows {

class NestedWindowsManager;
struct UiScriptableConfigProvider;

using WindowPointer = std::shared_ptr<WindowController>;

// A stack of windows. Scenarios also use it to keep track of their own windows.
class WindowsStack {
public:
    bool Any() const { return !all_.empty(); }
    // The window on top; null when the stack is empty.
    WindowPointer GetCurrentWindowController() const { return all_.empty() ? nullptr : all_.back(); }
    bool IsWindowOpened(std::string_view window_token) const;
    // All windows, beginning with the lowest.
    const std::vector<WindowPointer>& All() const { return all_; }

    void Push(WindowPointer window) { all_.push_back(std::move(window)); }
    // Throws `StateError` when the stack is empty.
    WindowPointer Pop();
    // Returns false when the window is not on the stack.
    bool Remove(const WindowPointer& window) { return std::erase(all_, window) > 0; }

private:
    std::vector<WindowPointer> all_;
};

// Reports what happens to windows. Calls of `WindowController::Block` and `Unblock` are not reported.
class IWindowCallbacks {
public:
    virtual ~IWindowCallbacks() = default;
    // The window is on the stack, but its view has not started yet.
    virtual void OnWindowShowed(WindowController& window, const ICustomObject& model) {}
    virtual void OnWindowClosed(WindowController& window) {}
    virtual void OnWindowBlocked(WindowController& window) {}
    virtual void OnWindowUnblocked(WindowController& window) {}
    // The window is on top again because the one above it was closed.
    virtual void OnWindowResumed(WindowController& window) {}
};

// Created by `WindowsManagerBuilder`.
class WindowsManager {
public:
    ~WindowsManager();
    WindowsManager(const WindowsManager&) = delete;
    // The current manager. Throws `StateError` when none was built.
    static WindowsManager& Current();

    // The callbacks are called in the order in which they were added, as long as the returned subscription lives.
    [[nodiscard]] engine::Subscription AddWindowCallbacks(IWindowCallbacks& callbacks);

    // --- opening and closing ---
    // Opens a window and blocks the one below at once. Windows open in the order of the calls. The task ends when the
    // window is ready, or was closed by its own callbacks. It returns null and logs an error when the window can't be
    // opened; the one below may then still be blocked. Throws `StateError` and changes nothing when the window is
    // already open.
    engine::Task<WindowPointer> LoadWindow(std::string window_token, ICustomObject model,
                                           engine::Ref<engine::graphics::Camera> ui_camera = nullptr);
    // Returns false when no window is open.
    bool CloseCurrentWindow();
    // Closes a window anywhere on the stack. If it is not on top, the callbacks for the windows below are not called.
    // Returns false when the window is already closed.
    bool CloseWindow(WindowPointer window);

    // --- what is open ---
    const std::vector<WindowPointer>& All() const { return windows_.All(); }
    // The window on top; null when none is open.
    WindowPointer GetCurrentWindowController() const { return windows_.GetCurrentWindowController(); }
    bool IsWindowOpened(std::string_view window_token) const { return windows_.IsWindowOpened(window_token); }
    // The window that was last opened on this object. Throws `KeyError` when there was none.
    static WindowController& GetControllerByObject(const SceneObject& window);

    // --- the window on top ---
    void BlockCurrentWindow();
    // Other holders may keep the window blocked.
    void UnblockCurrentWindow();

private:
    friend class WindowsManagerBuilder;
    friend class NestedWindowsManager;

    WindowsManager();
    engine::Task<WindowPointer> Open(std::string window_token, ICustomObject model,
                                     engine::Ref<engine::graphics::Camera> ui_camera);
    engine::Task<WindowPointer> MakeWindow(std::string window_token, engine::Ref<engine::graphics::Camera> ui_camera);
    void CheckNotOpen(const std::string& window_token) const;
    int TopOrder() const;

    // --- what it was built from ---
    IWindowsProvider* templates_;
    ILoadStrategy* loading_;
    IWindowObjectCallbacks* views_;
    const UiScriptableConfigProvider* config_;
    engine::Ref<engine::graphics::Camera> ui_camera_;
    std::unique_ptr<const IInfrastructureHolder> infrastructure_;
    std::shared_ptr<logger::ILogger> logger_;

    inline static WindowsManager* current_ = nullptr;
    engine::Event<const std::function<void(IWindowCallbacks&)>&> callbacks_;
    WindowsStack windows_;
    engine::Task<> last_load_;
    std::unique_ptr<NestedWindowsManager> nested_windows_;
};

// Manages views that are added to an open window. Their actions are reported by that window.
class NestedWindowsManager {
public:
    // The manager that belongs to `WindowsManager::Current`. Throws `StateError` when none was built.
    static NestedWindowsManager& Current();

    void AddLinkedWindow(const SceneObject& window, SceneObject& element);
    // Takes the id because the element may have been destroyed. Closing the window does not remove its elements.
    void RemoveLinkedWindow(std::int32_t element_id);

private:
    struct Link {
        WindowPointer window;
        std::shared_ptr<IElementView> view;
        engine::Subscription actions, safe_area;
    };
    std::map<std::int32_t, std::shared_ptr<Link>> links_;
};

} // namespace ui_framework::windows
