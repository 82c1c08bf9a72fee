#include "library/ui_framework/windows/windows_manager.h"

#include "library/ui_framework/pool/pool_manager.h"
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
    if (current_ == this) current_ = nullptr;
}
WindowsManager& WindowsManager::Current() {
    if (!current_)
        throw engine::StateError("WindowsManager is not initialized. Use WindowsManagerBuilder for initialize");
    return *current_;
}

engine::Subscription WindowsManager::AddWindowCallbacks(IWindowCallbacks& callbacks) {
    return callbacks_.Subscribe([&callbacks](const auto& tell) { tell(callbacks); });
}

void WindowsManager::ReportFailure(const std::string& reason) const {
    engine::LogError(log_sender, reason);
    if (const WindowPointer below = GetCurrentWindowController())
        engine::LogError(log_sender, below->WindowToken() + " stays blocked");
}

engine::Task<WindowPointer> WindowsManager::LoadWindow(std::string window_token, ICustomObject model,
                                                       Ref<Camera> ui_camera) {
    BlockCurrentWindow();
    if (IsWindowOpened(window_token)) {
        const std::string reason = "Window controller with type'" + window_token + "' is already in the stack!";
        ReportFailure(reason);
        throw engine::StateError(reason);
    }
    return Open(std::move(window_token), std::move(model), ui_camera);
}

engine::Task<WindowPointer> WindowsManager::Open(std::string window_token, ICustomObject model, Ref<Camera> ui_camera) {
    WindowPointer window;
    try {
        window = co_await MakeWindow(window_token, ui_camera);
    } catch (...) {
        ReportFailure(engine::Describe(std::current_exception()));
        co_return nullptr;
    }
    windows_.Push(window);
    window->Model().window_scene_object->Get<WindowModelHolder>()->controller_ = window;
    callbacks_.Raise([&](IWindowCallbacks& callbacks) { callbacks.OnWindowShowed(*window, model); });
    window->Initialize(*infrastructure_);
    co_return window;
}

engine::Task<WindowPointer> WindowsManager::MakeWindow(std::string window_token, Ref<Camera> ui_camera) {
    const int window_number = int(windows_.All().size());
    int sorting_order = 0;
    for (const WindowPointer& below : windows_.All()) sorting_order += below->Model().order_range;

    co_await loading_->LoadWindow(window_token);
    const TemplatePointer window_template = co_await templates_->GetWindowReferenceByType(window_token);
    const TemplatePointer canvas_template = co_await templates_->GetCanvasByWindowType(window_token);
    const SceneObject* const pattern = window_template ? window_template->Root() : nullptr;
    if (!pattern) throw engine::StateError("windowView of type '" + window_token + "' is empty!");
    const auto* const holder = pattern->Get<WindowModelHolder>();
    if (!holder) throw engine::StateError("window " + window_token + " has no WindowModelHolder");
    if (!canvas_template) throw engine::StateError("there is no canvas for window " + window_token);

    Canvas& canvas = CreateCanvas(*canvas_template, config_->window_canvas_config,
                                  sorting_order + holder->order_range / 2, window_number, ui_camera);
    canvas.sorting_layer = engine::graphics::SortingLayerByName(holder->sorting_layer);
    SceneObject& object = pool::PoolManager::Current().Instantiate(*pattern);
    WindowModel model = *holder;
    model.window_scene_object = object;
    auto view = views_->OnWindowObjectCreated(object, canvas, window_token);
    view->SetParent(canvas.GetObject());
    co_return std::make_shared<WindowController>(window_token, std::move(model), canvas, std::move(view));
}

bool WindowsManager::CloseCurrentWindow() {
    const WindowPointer closed = GetCurrentWindowController();
    if (!closed) {
        logger_->Log("WindowsManager", "Windows stack is empty");
        return false;
    }
    closed->Clear();
    if (closed->Canvas()) pool::PoolManager::Current().Destroy(closed->Canvas()->GetObject());
    windows_.Pop();
    callbacks_.Raise([&](IWindowCallbacks& callbacks) { callbacks.OnWindowClosed(*closed); });
    if (const WindowPointer top = GetCurrentWindowController()) {
        UnblockCurrentWindow();
        callbacks_.Raise([&](IWindowCallbacks& callbacks) { callbacks.OnWindowResumed(*top); });
    }
    for (const WindowPointer& window : windows_.All())
        if (window->Canvas()) window->Canvas()->SetEnabled(true);
    return true;
}

WindowController& WindowsManager::GetControllerByObject(const SceneObject& window) {
    const auto* const holder = window.Get<WindowModelHolder>();
    if (!holder || !holder->controller_) throw engine::KeyError("no window was opened on " + window.name);
    return *holder->controller_;
}

void WindowsManager::BlockCurrentWindow() {
    const WindowPointer window = GetCurrentWindowController();
    if (!window || window->IsBlocked()) return;
    window->Block();
    callbacks_.Raise([&](IWindowCallbacks& callbacks) { callbacks.OnWindowBlocked(*window); });
}
void WindowsManager::UnblockCurrentWindow() {
    const WindowPointer window = GetCurrentWindowController();
    if (!window || !window->IsBlocked()) return;
    window->Unblock();
    callbacks_.Raise([&](IWindowCallbacks& callbacks) { callbacks.OnWindowUnblocked(*window); });
}

// --- NestedWindowsManager ---

NestedWindowsManager& NestedWindowsManager::Current() { return *WindowsManager::Current().nested_windows_; }

void NestedWindowsManager::AddLinkedWindow(const SceneObject& window, SceneObject& element) {
    if (links_.contains(element.InstanceId())) return;
    WindowController& controller = WindowsManager::GetControllerByObject(window);
    // A window that was closed may have lost its canvas.
    if (!controller.Canvas()) return;
    const WindowsManager& windows = WindowsManager::Current();
    const auto view = windows.views_->OnWindowObjectCreated(element, *controller.Canvas(), controller.WindowToken());
    // The start of a view may be what removes it.
    const auto link =
        std::make_shared<Link>(controller.shared_from_this(), view, controller.AddActionDoneHandler(*view));
    links_[element.InstanceId()] = link;
    link->safe_area = WindowController::StartView(view, *windows.infrastructure_);
}

void NestedWindowsManager::RemoveLinkedWindow(std::int32_t element_id) {
    const auto link = links_.extract(element_id);
    if (!link) return;
    link.mapped()->view->Clear();
    WindowController::LetGo(link.mapped()->view).Detach();
}

} // namespace ui_framework::windows
