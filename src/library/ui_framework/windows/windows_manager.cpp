/*
 * Opens windows one after another and keeps them in a stack whose last entry is the current
 * window. Opening blocks the current window, waits for the load before it, builds canvas, object,
 * view and controller, pushes the controller, tells the callbacks and starts the view last.
 * Closing goes the other way: off the stack, view stopped, callbacks told, objects back to the
 * pool, and the window below unblocked if it is on top again. Nested windows are further views
 * inside an open window, and they report their actions through its controller.
 */
#include "library/ui_framework/windows/windows_manager.h"

#include "engine/base/guarded.h"
#include "library/ui_framework/pool/pool_manager.h"
#include "library/ui_framework/values/keep_for_a_frame.h"
#include "library/ui_framework/windows/ui_config.h"

namespace ui_framework::windows {

using engine::Ref;
using engine::graphics::Camera;
using engine::ui::Canvas;

static constexpr std::string_view log_sender = "windows.WindowsManager";

// --- WindowsStack ---

bool WindowsStack::IsWindowOpened(std::string_view window_token) const {
    return std::ranges::find(all_, window_token, &WindowController::WindowToken) != all_.end();
}

WindowPointer WindowsStack::Pop() {
    if (all_.empty()) throw engine::StateError("Windows stack is empty");
    const WindowPointer top = all_.back();
    all_.pop_back();
    return top;
}

// --- WindowsManager ---

WindowsManager::WindowsManager() : nested_windows_(std::make_unique<NestedWindowsManager>()) {}
WindowsManager::~WindowsManager() {
    // Another manager may have become the current one, and it must stay so.
    if (current_ == this) current_ = nullptr;
}
WindowsManager& WindowsManager::Current() {
    if (!current_)
        throw engine::StateError("WindowsManager is not initialized. Use WindowsManagerBuilder for initialize");
    return *current_;
}

engine::Subscription WindowsManager::AddWindowCallbacks(IWindowCallbacks& callbacks) {
    // The event carries a function instead of arguments: whoever raises it passes the call to
    // make, and each subscriber applies it to its own object. `callbacks` is held by reference and
    // must outlive the subscription.
    return callbacks_.Subscribe([&callbacks](const auto& tell) { tell(callbacks); });
}

void WindowsManager::CheckNotOpen(const std::string& window_token) const {
    if (IsWindowOpened(window_token))
        throw engine::StateError("Window controller with type'" + window_token + "' is already in the stack!");
}

engine::Task<WindowPointer> WindowsManager::LoadWindow(std::string window_token, ICustomObject model,
                                                       Ref<Camera> ui_camera) {
    // This method is no coroutine, so a window that is already open throws straight to the caller
    // and not through the task.
    CheckNotOpen(window_token);
    return Open(std::move(window_token), std::move(model), ui_camera ? ui_camera : ui_camera_);
}

engine::Task<WindowPointer> WindowsManager::Open(std::string window_token, ICustomObject model, Ref<Camera> ui_camera) {
    engine::Completion<> load;
    // Every load leaves its own task here and waits for the one it found. If A, B and C are opened
    // in a row, B waits for A and C for B, so windows reach the stack in the order of the calls.
    const engine::Task<> earlier_load = std::exchange(last_load_, load.Task());
    // Blocks before the first wait, so that the current window takes no touches while the new one
    // loads.
    BlockCurrentWindow();
    co_await earlier_load;

    WindowPointer window;
    try {
        window = co_await MakeWindow(window_token, ui_camera);
        windows_.Push(window);
        // Allows `GetControllerByObject` to find the controller. It must be set before the
        // callbacks run, as they may ask for it.
        window->Model().window_scene_object->Get<WindowModelHolder>()->controller_ = window;
        callbacks_.Raise([&](IWindowCallbacks& callbacks) { callbacks.OnWindowShowed(*window, model); });
        window->Initialize(*infrastructure_);
    } catch (...) {
        engine::LogError(log_sender, engine::Describe(std::current_exception()));
        // Errors are logged and not passed on: the caller gets null. A window that was already
        // pushed is closed again, which also returns its objects to the pool.
        CloseWindow(std::exchange(window, nullptr));
    }
    // Reached after a failure too, so that the next load can go on.
    load.TrySet();
    co_return window;
}

// The first sorting order above all open windows.
int WindowsManager::TopOrder() const {
    const WindowPointer top = GetCurrentWindowController();
    if (!top || !top->Canvas()) return 0;
    const int range = top->Model().order_range;
    // A canvas sits in the middle of its range, at base + range / 2. Subtracting the same rounded
    // half gives the base back even for odd ranges. With a range of 10 the first window gets order
    // 5 and the next base is 10; a window with range 5 then gets 12, and the base after it is 12 -
    // 2 + 5 = 15.
    return top->Canvas()->sorting_order - range / 2 + range;
}

// All templates are loaded and checked before the canvas and the object are taken from the pool,
// so these errors leave nothing to give back.
engine::Task<WindowPointer> WindowsManager::MakeWindow(std::string window_token, Ref<Camera> ui_camera) {
    co_await loading_->LoadWindow(window_token);
    const TemplatePointer window_template = co_await templates_->GetWindowReferenceByType(window_token);
    const TemplatePointer canvas_template = co_await templates_->GetCanvasByWindowType(window_token);
    const SceneObject* const pattern = window_template ? window_template->Root() : nullptr;
    if (!pattern) throw engine::StateError("windowView of type '" + window_token + "' is empty!");
    const auto* const holder = pattern->Get<WindowModelHolder>();
    if (!holder) throw engine::StateError("window " + window_token + " has no WindowModelHolder");
    if (!canvas_template) throw engine::StateError("there is no canvas for window " + window_token);

    // Other windows may have been opened or closed while this one was loading.
    CheckNotOpen(window_token);
    // The window on top may no longer be the one that `Open` blocked.
    BlockCurrentWindow();
    Canvas& canvas = CreateCanvas(*canvas_template, config_->window_canvas_config, TopOrder() + holder->order_range / 2,
                                  int(windows_.All().size()), ui_camera);
    canvas.sorting_layer = engine::graphics::SortingLayerByName(holder->sorting_layer);
    SceneObject& object = pool::PoolManager::Current().Instantiate(*pattern);
    // Copies only the `WindowModel` part of the template's component. The copy belongs to this
    // window, so setting its root object leaves the template unchanged.
    WindowModel model = *holder;
    model.window_scene_object = object;
    auto view = views_->OnWindowObjectCreated(object, canvas, window_token);
    view->SetParent(canvas.GetObject());
    co_return std::make_shared<WindowController>(window_token, std::move(model), canvas, std::move(view));
}

bool WindowsManager::CloseCurrentWindow() {
    if (!windows_.Any()) logger_->Log("WindowsManager", "Windows stack is empty");
    return CloseWindow(GetCurrentWindowController());
}

bool WindowsManager::CloseWindow(WindowPointer window) {
    // Must be determined before the removal, which changes the current window.
    const bool was_on_top = window == GetCurrentWindowController();
    // Remove the window from the stack first, because its view may open or close other windows while it is stopped.
    if (!windows_.Remove(window)) return false;
    const WindowPointer below = was_on_top ? GetCurrentWindowController() : nullptr;
    const Ref<SceneObject> object = window->Model().window_scene_object;
    // Fetched now because `Clear` makes the controller forget its canvas.
    const Ref<Canvas> canvas = window->Canvas();

    engine::Guarded(log_sender, [&] { window->Clear(); });
    if (object) object->SetActive(false);
    callbacks_.RaiseToEach([&](IWindowCallbacks& callbacks) { callbacks.OnWindowClosed(*window); });
    // The objects go back to the pool only after the callbacks, because another window could reuse them.
    if (object) pool::PoolManager::Current().Destroy(*object);
    if (canvas) pool::PoolManager::Current().Destroy(canvas->GetObject());

    // Callbacks may open or close windows, so this is asked again before each step. Otherwise a
    // window that is covered or closed by now would be told that it resumed.
    const auto is_on_top_again = [&] { return below && below == GetCurrentWindowController(); };
    if (is_on_top_again()) UnblockCurrentWindow();
    if (is_on_top_again())
        callbacks_.RaiseToEach([&](IWindowCallbacks& callbacks) { callbacks.OnWindowResumed(*below); });
    for (const WindowPointer& open : windows_.All())
        if (open->Canvas()) open->Canvas()->SetEnabled(true);
    window->Closed.RaiseToEach();
    return true;
}

WindowController& WindowsManager::GetControllerByObject(const SceneObject& window) {
    const auto* const holder = window.Get<WindowModelHolder>();
    if (!holder || !holder->controller_) throw engine::KeyError("no window was opened on " + window.name);
    return *holder->controller_;
}

void WindowsManager::BlockCurrentWindow() {
    const WindowPointer window = GetCurrentWindowController();
    // A window that is already blocked is left alone, so `OnWindowBlocked` is not raised for it
    // again.
    if (!window || window->IsBlocked()) return;
    engine::Guarded(log_sender, [&] { window->Block(); });
    callbacks_.RaiseToEach([&](IWindowCallbacks& callbacks) { callbacks.OnWindowBlocked(*window); });
}
void WindowsManager::UnblockCurrentWindow() {
    const WindowPointer window = GetCurrentWindowController();
    if (!window || !window->IsBlocked()) return;
    engine::Guarded(log_sender, [&] { window->Unblock(); });
    callbacks_.RaiseToEach([&](IWindowCallbacks& callbacks) { callbacks.OnWindowUnblocked(*window); });
}

// --- NestedWindowsManager ---

NestedWindowsManager& NestedWindowsManager::Current() { return *WindowsManager::Current().nested_windows_; }

void NestedWindowsManager::AddLinkedWindow(const SceneObject& window, SceneObject& element) {
    // An element has at most one link, so adding it again changes nothing.
    if (links_.contains(element.InstanceId())) return;
    WindowController& controller = WindowsManager::GetControllerByObject(window);
    // A closed window has no canvas any more.
    if (!controller.Canvas()) return;
    const WindowsManager& windows = WindowsManager::Current();
    const auto view = windows.views_->OnWindowObjectCreated(element, *controller.Canvas(), controller.WindowToken());
    // The link must exist before the view is started, because the view may remove it.
    const auto link =
        std::make_shared<Link>(controller.shared_from_this(), view, controller.AddActionDoneHandler(*view));
    links_[element.InstanceId()] = link;
    // The local pointer keeps the link valid even if the view removes it during its start. In that
    // case the new subscription ends together with the link when this method returns.
    link->safe_area = WindowController::StartView(view, *windows.infrastructure_);
}

void NestedWindowsManager::RemoveLinkedWindow(std::int32_t element_id) {
    // The link leaves the map before its view is stopped, so a nested call for the same element
    // finds nothing and returns. The extracted node still owns the link until the end of the
    // method.
    const auto link = links_.extract(element_id);
    if (!link) return;
    engine::Guarded(log_sender, [&] { link.mapped()->view->Clear(); });
    values::KeepForAFrame(link.mapped()->view);
}

} // namespace ui_framework::windows
