/*
 * Keeps a scenario's windows in the order in which they opened, the newest last. Open loads a
 * window and hands it to Show, which puts it on the stack and waits for its animation. CloseTop,
 * Abandon and the controller's Closed event all lead to Remove. The stack may change during any
 * wait, so a window is looked up again by its controller afterwards. Settle follows the changes,
 * and it alone subscribes to a window's actions.
 */
#include "game/window_layer/scenarios/own_windows.h"

#include "engine/base/first_with.h"
#include "game/window_layer/controls/finger_guard.h"

namespace window_layer {

using engine::Task;
using ui_framework::windows::WindowPointer;
using ui_framework::windows::WindowsManager;

static void LetFingerRest() { engine::scene::World::Current()->Part<controls::FingerRest>().BeginAnew(); }

// --- what is there ---

WindowPointer OwnWindows::Current() const {
    // Searches from the newest window down. With an open window A below a window B that is still
    // showing, this gives A.
    const auto found =
        std::find_if(all_.rbegin(), all_.rend(), [](const Window& window) { return window.phase != Phase::Showing; });
    return found == all_.rend() ? nullptr : found->controller;
}

bool OwnWindows::Has(std::string_view window_token) const {
    return std::ranges::any_of(all_, [&](const Window& window) {
        return window.phase != Phase::Showing && window.controller->WindowToken() == window_token;
    });
}

// A loading window has no entry in the stack yet, so the counter stands for it.
bool OwnWindows::IsChanging() const { return loading_ > 0 || (!all_.empty() && all_.back().phase != Phase::Open); }

bool OwnWindows::IsOnTop() const {
    return !all_.empty() && all_.back().controller == WindowsManager::Current().GetCurrentWindowController();
}

OwnWindows::Window* OwnWindows::Find(const WindowPointer& controller) {
    return engine::FirstWith(all_, &Window::controller, controller);
}

// Called after every change. Listens to the newest window, unless one is opening or closing, and tells of the change.
void OwnWindows::Settle() {
    LetFingerRest();
    actions_ = {};
    if (!all_.empty() && !IsChanging())
        actions_ = all_.back().controller->WindowActionDone.Subscribe(
            [this](auto& window, const auto& action) { ActionDone.Raise(window, action); });
    Changed.Raise();
}

// --- coming ---

Task<> OwnWindows::Open(std::string window_token, ui_framework::windows::ICustomObject model,
                        engine::Ref<engine::graphics::Camera> ui_camera) {
    const int generation = generation_;
    ++loading_;
    actions_ = {};
    WindowPointer controller;
    std::exception_ptr failure;
    try {
        controller = co_await WindowsManager::Current().LoadWindow(window_token, std::move(model), ui_camera);
        if (!controller || !controller->IsOpen()) throw engine::StateError("window " + window_token + " did not open");
    } catch (...) {
        // Kept for later, because loading_ must go down before Remove calls Settle, which asks
        // IsChanging.
        failure = std::current_exception();
    }
    --loading_;
    if (!failure && generation == generation_) co_return co_await Show(controller);
    // Reached after a failure or an Abandon. The window has no entry then, but the Settle in
    // Remove listens again to the window below, whose actions were dropped above.
    Remove(controller);
    if (failure) std::rethrow_exception(failure);
}

Task<> OwnWindows::Show(WindowPointer controller) {
    const engine::Ref flow = controller->Model().window_scene_object->Get<WindowAsyncFlowComponent>();
    LetFingerRest();
    // The mark is not given back: when B opens over A and is then removed, A closes without an
    // animation.
    for (Window& below : all_) below.is_newest = false;
    all_.push_back({.controller = controller, .flow = flow});
    // The window may also be closed by others than this scenario.
    all_.back().closed =
        controller->Closed.Subscribe([this, weak = std::weak_ptr(controller)] { Remove(weak.lock()); });
    const Task<> movement = flow ? flow->Show() : Task<>();
    // Carries out an unblocking that was put off during the load. If another window is still
    // loading, Unblock puts it off once more.
    if (is_unblock_due_) Unblock();
    co_await movement;
    Window* const window = Find(controller);
    // During the animation the window may have been removed, or CloseTop may have set it to
    // Hiding, which must not turn back into Open.
    if (!window || window->phase != Phase::Showing) co_return;
    window->phase = Phase::Open;
    Settle();
}

// --- going ---

Task<> OwnWindows::CloseTop(Movement movement) {
    // Windows that are already closing are passed over, so a second call during the animation
    // closes the next one below.
    const auto top =
        std::find_if(all_.rbegin(), all_.rend(), [](const Window& window) { return window.phase != Phase::Hiding; });
    if (top == all_.rend()) co_return;
    const WindowPointer controller = top->controller;
    top->phase = Phase::Hiding;
    LetFingerRest();
    actions_ = {};
    if (movement == Movement::Animated && top->is_newest && top->flow && top->flow->IsEnabled())
        co_await top->flow->Hide();
    Remove(controller);
}

Task<> OwnWindows::CloseAll() {
    while (!IsEmpty()) {
        // CloseTop would skip a window that is closing and start on the one below, so this waits
        // frame by frame instead.
        if (loading_ > 0 || all_.back().phase == Phase::Hiding)
            co_await engine::NextFrame();
        else
            co_await CloseTop(Movement::Animated);
    }
}

void OwnWindows::Abandon() {
    ++generation_;
    while (!all_.empty()) Remove(all_.back().controller);
}

// Takes the pointer by value, since Abandon passes the one inside the entry that is erased here.
void OwnWindows::Remove(WindowPointer controller) {
    if (Find(controller)) actions_ = {};
    std::erase_if(all_, [&](const Window& window) { return window.controller == controller; });
    WindowsManager::Current().CloseWindow(controller);
    Settle();
}

// --- making way ---

void OwnWindows::PlayPause() {
    if (all_.empty()) return;
    const Window& top = all_.back();
    if (top.is_newest && top.flow && top.phase != Phase::Hiding) top.flow->Pause().Detach();
}

Task<> OwnWindows::PlayResume() {
    // Collected first, because Resume raises an event whose listeners may change the stack.
    std::vector<engine::Ref<WindowAsyncFlowComponent>> paused;
    for (const Window& window : all_)
        if (window.flow && window.flow->IsPaused() && window.phase != Phase::Hiding) paused.push_back(window.flow);
    // The loop runs from bottom to top, so the task of the highest paused window is the one
    // returned. It stays empty when nothing was paused.
    Task<> topmost;
    for (const auto& flow : paused)
        if (flow) topmost = flow->Resume();
    return topmost;
}

void OwnWindows::Block() {
    // Cancels an unblocking that still waits for a load, which Show would otherwise carry out
    // after this block.
    is_unblock_due_ = false;
    if (IsOnTop()) WindowsManager::Current().BlockCurrentWindow();
}

void OwnWindows::Unblock() {
    LetFingerRest();
    is_unblock_due_ = loading_ > 0;
    if (!is_unblock_due_ && IsOnTop()) WindowsManager::Current().UnblockCurrentWindow();
}

} // namespace window_layer
