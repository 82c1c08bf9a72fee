// The windows as a whole: how they start, and what others hear of them.
#pragma once

#include "engine/base/event.h"
#include "engine/base/room.h"
#include "engine/waiting/task.h"

namespace ui_framework::windows {
class WindowController;
}

namespace window_layer {

// Two steps of the game's start. After the first there is a `NavigationManager` with every scenario that was
// registered. The second needs the pools and the cameras; after it there is a `WindowsManager`.
void InitializeNavigationSystem(engine::Container& services);
void InitializeUiSystem(engine::Container& services);

struct IBindingsWindowsLinker {
    virtual ~IBindingsWindowsLinker() = default;

    // A window that is shown has its model; its animation is still to come.
    engine::Event<ui_framework::windows::WindowController&> WindowShown, WindowClosed;
};

// Keeps touches from whichever window is on top, for a while.
class IUiBlockTimeController {
public:
    virtual ~IUiBlockTimeController() = default;

    // The time begins anew with every call.
    virtual void Block(float seconds) = 0;
    virtual void Unlock() = 0;
    virtual bool IsBlock() const = 0;
};

} // namespace window_layer
