#pragma once

#include <string>

#include "game/window_layer/api/window_type.h"

namespace window_layer {

// The part of the game that runs now, with the windows that it has opened.
class IBaseWindowScenario {
public:
    virtual ~IBaseWindowScenario() = default;
    virtual bool IsWindowOpened(WindowType type) const = 0;
};

// What is open on the screen at the moment.
class IOpenWindows {
public:
    virtual ~IOpenWindows() = default;

    // Empty when no window is open.
    virtual std::string CurrentWindowToken() const = 0;
    // Null when the scenario that runs is not one that shows windows.
    virtual const IBaseWindowScenario* CurrentScenario() const = 0;
    // Whether the window shows a button, or another element, that is registered under this id.
    virtual bool IsUiElementRegistered(WindowType type, std::string_view element_id) const = 0;
};

} // namespace window_layer
