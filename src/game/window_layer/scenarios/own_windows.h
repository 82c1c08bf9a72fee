// The windows that one scenario has opened, each on its way in, there, or on its way out.
#pragma once

#include "game/window_layer/scenarios/window_flow.h"
#include "library/ui_framework/windows/windows_manager.h"

namespace window_layer {

class OwnWindows {
    using WindowPointer = ui_framework::windows::WindowPointer;

public:
    // Of the topmost window, while nothing comes or goes.
    engine::Event<ui_framework::windows::WindowController&, const ui_framework::windows::CustomObjectTokenArgs&>
        ActionDone;
    engine::Event<> Changed;

    // --- what is there ---
    // The topmost one that has come in; null when there is none.
    WindowPointer Current() const;
    bool Has(std::string_view window_token) const;
    bool IsEmpty() const { return all_.empty() && loading_ == 0; }
    bool IsChanging() const;
    // No window of another scenario lies over them.
    bool IsOnTop() const;

    // --- coming and going ---
    // Throws `StateError` when the window can't be opened.
    engine::Task<> Open(std::string window_token, ui_framework::windows::ICustomObject model,
                        engine::Ref<engine::graphics::Camera> ui_camera);
    enum class Movement { Animated, Instant };
    engine::Task<> CloseTop(Movement movement);
    // One after another, also those that still load.
    engine::Task<> CloseAll();
    // All at once; those that still load close as they come.
    void Abandon();

    // --- making way for other scenarios ---
    void PlayPause();
    engine::Task<> PlayResume();
    // Only while they are on top; one that loads is unblocked when it has come.
    void Block();
    void Unblock();

private:
    enum class Phase { Showing, Open, Hiding };
    struct Window {
        WindowPointer controller;
        Phase phase = Phase::Showing;
        engine::Ref<WindowAsyncFlowComponent> flow;
        // Only the window that was added last pauses and hides with a movement.
        bool is_newest = true;
        engine::Subscription closed;
    };

    // Null once it is closed.
    Window* Find(const WindowPointer& controller);
    engine::Task<> Show(WindowPointer controller);
    void Remove(WindowPointer controller);
    void Settle();

    std::vector<Window> all_;
    int loading_ = 0;
    bool is_unblock_due_ = false;
    // Grows whenever they are abandoned.
    int generation_ = 0;
    engine::Subscription actions_;
};

} // namespace window_layer
