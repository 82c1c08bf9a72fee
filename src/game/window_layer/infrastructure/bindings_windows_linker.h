// Binds every opened window to its view model, and reports on the event bus when a window opens, closes or is blocked.
#pragma once

#include "game/game_foundation/custom_events/custom_events.h"
#include "game/render/api/render_manager.h"
#include "game/window_layer/api/window_system.h"
#include "library/ui_framework/bindings/binding_controller.h"
#include "library/ui_framework/windows/windows_manager.h"

namespace window_layer {

class BindingsWindowsLinker final : public IBindingsWindowsLinker, public ui_framework::windows::IWindowCallbacks {
    using WindowController = ui_framework::windows::WindowController;

public:
    BindingsWindowsLinker(game_foundation::custom_events::ICustomEventsManager& bus, render::IGameRenderManager& render)
        : bus_(bus), render_(render) {}

    // To be called once, before the first window opens. From then on, views that a binding creates inside a window send
    // their actions to that window's controller.
    ui_framework::bindings::BindingController& CreateBindingsController();

    void OnWindowShowed(WindowController& window, const ui_framework::windows::ICustomObject& model) override;
    void OnWindowResumed(WindowController& window) override { ThrowActivated(window); }
    void OnWindowClosed(WindowController& window) override;
    void OnWindowBlocked(WindowController& window) override;
    void OnWindowUnblocked(WindowController& window) override;

private:
    void EnableRenderingWhenBound();
    void ThrowActivated(const WindowController& window);
    void Throw(game_foundation::custom_events::CustomEventTriggerType type, const WindowController& window);

    game_foundation::custom_events::ICustomEventsManager& bus_;
    render::IGameRenderManager& render_;
    std::string previous_window_token_;
    ui_framework::bindings::BindingController bindings_;
    engine::Subscription nested_added_, nested_removed_, all_bound_;
};

} // namespace window_layer
