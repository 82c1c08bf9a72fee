// The stack of windows that one scenario has opened. It plays their animations, and knows which of them are still
// opening or closing.
#pragma once

#include "game/window_layer/scenarios/window_flow.h"
#include "library/ui_framework/windows/windows_manager.h"

namespace window_layer {

class OwnWindows {
    using WindowPointer = ui_framework::windows::WindowPointer;

public:
    // An action of the topmost window. Actions are dropped while any window is opening or closing.
    engine::Event<ui_framework::windows::WindowController&, const ui_framework::windows::CustomObjectTokenArgs&>
        ActionDone;
    engine::Event<> Changed;

    // --- looking at the stack; a window counts from the end of its opening animation ---
    // The topmost window, or null.
    WindowPointer Current() const;
    bool Has(std::string_view window_token) const;
    bool IsEmpty() const { return all_.empty() && loading_ == 0; }
    bool IsChanging() const;
    // Whether no window of another scenario lies over these.
    bool IsOnTop() const;

    // --- opening and closing ---
    // Throws `StateError` when the window can't be opened.
    engine::Task<> Open(std::string window_token, ui_framework::windows::ICustomObject model,
                        engine::Ref<engine::graphics::Camera> ui_camera);
    enum class Movement { Animated, Instant };
    engine::Task<> CloseTop(Movement movement);
    // Closes the windows one after another, with their animations, and waits for those that are still loading.
    engine::Task<> CloseAll();
    // Closes all windows at once. Those that are still loading are closed as soon as they have loaded.
    void Abandon();

    // --- while a modal scenario covers them ---
    void PlayPause();
    engine::Task<> PlayResume();
    // These two do nothing while another scenario's window is on top. A window that is still loading is unblocked when
    // it opens.
    void Block();
    void Unblock();

private:
    enum class Phase { Showing, Open, Hiding };
    struct Window {
        WindowPointer controller;
        Phase phase = Phase::Showing;
        engine::Ref<WindowAsyncFlowComponent> flow;
        // Only the window that was opened last has a pause and a closing animation.
        bool is_newest = true;
        engine::Subscription closed;
    };

    // Null when the window has been closed.
    Window* Find(const WindowPointer& controller);
    engine::Task<> Show(WindowPointer controller);
    void Remove(WindowPointer controller);
    void Settle();

    std::vector<Window> all_;
    int loading_ = 0;
    bool is_unblock_due_ = false;
    // Counts the calls of `Abandon`, so that a window which was loading then can be recognised.
    int generation_ = 0;
    engine::Subscription actions_;
};

} // namespace window_layer
