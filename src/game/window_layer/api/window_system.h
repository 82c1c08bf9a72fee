// Reports which windows open and close, and blocks touches for a while.
#pragma once

#include "engine/base/event.h"

namespace ui_framework::windows {
class WindowController;
}

namespace window_layer {

struct IBindingsWindowsLinker {
    virtual ~IBindingsWindowsLinker() = default;

    // `WindowShown` is raised when the window has its view model, before its opening animation.
    engine::Event<ui_framework::windows::WindowController&> WindowShown, WindowClosed;
};

// Blocks touches on the topmost window for a number of seconds, also when another window comes on top meanwhile.
class IUiBlockTimeController {
public:
    virtual ~IUiBlockTimeController() = default;

    // A second call replaces the seconds that are left of the first.
    virtual void Block(float seconds) = 0;
    virtual void Unlock() = 0;
    virtual bool IsBlock() const = 0;
};

} // namespace window_layer
