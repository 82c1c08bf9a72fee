/*
 * Follows each window from showing to closing. A shown window is registered with the bindings,
 * rendering is enabled once no binding work is pending, and then the event bus and the subscribers
 * of WindowShown are told. Closing undoes the registration before it tells anyone.
 */
#include "game/window_layer/infrastructure/bindings_windows_linker.h"

#include "engine/base/guarded.h"

namespace window_layer {

using engine::scene::SceneObject;
using game_foundation::custom_events::CustomEventTriggerType;
using ui_framework::windows::NestedWindowsManager;

static constexpr std::string_view linker_log_sender = "window_layer.BindingsWindowsLinker";

ui_framework::bindings::BindingController& BindingsWindowsLinker::CreateBindingsController() {
    nested_added_ = bindings_.NestedViewAdded.Subscribe(
        [](SceneObject& window, SceneObject& view) { NestedWindowsManager::Current().AddLinkedWindow(window, view); });
    nested_removed_ = bindings_.NestedViewRemoved.Subscribe(
        [](std::int32_t view_id) { NestedWindowsManager::Current().RemoveLinkedWindow(view_id); });
    return bindings_;
}

void BindingsWindowsLinker::OnWindowShowed(WindowController& window,
                                           const ui_framework::windows::ICustomObject& model) {
    // Comes before the rendering check, because registering can leave operations pending that the
    // check has to see.
    bindings_.Register(*window.Model().window_scene_object, model);
    EnableRenderingWhenBound();
    // A listener that fails is no reason to keep the window from the player.
    if (window.IsOpen()) engine::Guarded(linker_log_sender, [&] { ThrowActivated(window); });
    // Asked a second time, because a listener of the activation event may have closed the window
    // in the meantime.
    if (window.IsOpen()) WindowShown.Raise(window);
}

void BindingsWindowsLinker::EnableRenderingWhenBound() {
    // Drops the subscription that may have led here, then looks again. If more work is pending by
    // now, the method subscribes anew and waits for the next cleared queue.
    all_bound_ = {};
    if (!bindings_.HasAnyPendingOperations()) return render_.EnableRendering();
    all_bound_ = bindings_.ProcessQueueCleared.Subscribe(this, &BindingsWindowsLinker::EnableRenderingWhenBound);
}

void BindingsWindowsLinker::OnWindowClosed(WindowController& window) {
    // Each step has its own guard, so a failure in one keeps neither the event nor WindowClosed
    // from going out.
    engine::Guarded(linker_log_sender, [&] { bindings_.Unregister(window.Model().window_scene_object); });
    engine::Guarded(linker_log_sender, [&] { Throw(CustomEventTriggerType::WindowClosed, window); });
    WindowClosed.Raise(window);
}

void BindingsWindowsLinker::OnWindowBlocked(WindowController& window) {
    Throw(CustomEventTriggerType::WindowBlocked, window);
}
void BindingsWindowsLinker::OnWindowUnblocked(WindowController& window) {
    Throw(CustomEventTriggerType::WindowUnblocked, window);
}

void BindingsWindowsLinker::ThrowActivated(const WindowController& window) {
    const bool is_popup = window.Model().behavior == ui_framework::windows::WindowBehavior::Modal;
    // The exchange yields the token of the window activated before and stores the present one.
    // Showing A, then B, then resuming A reports scene_from as empty, A and B. Closing a window
    // leaves the stored token alone.
    bus_.ThrowEvent(CustomEventTriggerType::WindowActivated,
                    {{"scene_name", window.WindowToken()},
                     {"scene_from", std::exchange(previous_window_token_, window.WindowToken())},
                     {"window_type", is_popup ? "popup" : "scene"}});
}

void BindingsWindowsLinker::Throw(CustomEventTriggerType type, const WindowController& window) {
    bus_.ThrowEvent(type, {{"scene_name", window.WindowToken()}});
}

} // namespace window_layer
