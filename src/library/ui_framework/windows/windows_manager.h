// The open windows of the game, one over another.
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

// Also for a scenario that keeps its own windows apart.
class WindowsStack {
public:
    bool Any() const { return !all_.empty(); }
    // Null when there is none.
    WindowPointer GetCurrentWindowController() const { return all_.empty() ? nullptr : all_.back(); }
    bool IsWindowOpened(std::string_view window_token) const;
    // From the lowest.
    const std::vector<WindowPointer>& All() const { return all_; }

    void Push(WindowPointer window) { all_.push_back(std::move(window)); }
    // Throws `StateError` when there is none.
    WindowPointer Pop();
    // False when it is not there.
    bool Remove(const WindowPointer& window) { return std::erase(all_, window) > 0; }

private:
    std::vector<WindowPointer> all_;
};

// What happens to windows. Who blocks one by its controller is not reported.
class IWindowCallbacks {
public:
    virtual ~IWindowCallbacks() = default;
    // It has its place, but does not work yet.
    virtual void OnWindowShowed(WindowController& window, const ICustomObject& model) {}
    virtual void OnWindowClosed(WindowController& window) {}
    virtual void OnWindowBlocked(WindowController& window) {}
    virtual void OnWindowUnblocked(WindowController& window) {}
    // It is on top again.
    virtual void OnWindowResumed(WindowController& window) {}
};

// Made by its builder.
class WindowsManager {
public:
    ~WindowsManager();
    WindowsManager(const WindowsManager&) = delete;
    // The one of the running program; throws when there is none.
    static WindowsManager& Current();

    // Told in the order in which they came, as long as the answer lives.
    [[nodiscard]] engine::Subscription AddWindowCallbacks(IWindowCallbacks& callbacks);

    // --- opening and closing ---
    // Blocks the window below, at once. Throws `StateError`, and changes nothing, when the new one is open already.
    // Windows come in the order in which they were asked for. The task ends when this one works, or was closed by what
    // it set off; with null, and an error in the log, when it can't be opened: the window below may then still be
    // blocked.
    engine::Task<WindowPointer> LoadWindow(std::string window_token, ICustomObject model,
                                           engine::Ref<engine::graphics::Camera> ui_camera = nullptr);
    // False when there is none.
    bool CloseCurrentWindow();
    // Wherever it is. One that is not on top goes without a word to the others. False when it is closed already.
    bool CloseWindow(WindowPointer window);

    // --- what is open ---
    const std::vector<WindowPointer>& All() const { return windows_.All(); }
    // Null when there is none.
    WindowPointer GetCurrentWindowController() const { return windows_.GetCurrentWindowController(); }
    bool IsWindowOpened(std::string_view window_token) const { return windows_.IsWindowOpened(window_token); }
    // The window that was last opened on the object; throws `KeyError` when there was none.
    static WindowController& GetControllerByObject(const SceneObject& window);

    // --- the window on top ---
    void BlockCurrentWindow();
    // Leaves the holds of others.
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

// Elements that come into open windows: their actions are those of the window.
class NestedWindowsManager {
public:
    // That of the running program's windows; throws when there are none.
    static NestedWindowsManager& Current();

    void AddLinkedWindow(const SceneObject& window, SceneObject& element);
    // By the element's id, as it may be gone. The end of its window alone does not end it.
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
