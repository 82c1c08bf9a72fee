#pragma once

#include <string>

#include "game/window_layer/api/window_type.h"

namespace window_layer {

// Several windows that belong together, such as the shop with its questions.
class IBaseWindowScenario {
public:
    virtual ~IBaseWindowScenario() = default;
    virtual bool IsWindowOpened(WindowType type) const = 0;
};

// What the player sees now.
class IOpenWindows {
public:
    virtual ~IOpenWindows() = default;

    // Of the uppermost window; empty when none is open.
    virtual std::string CurrentWindowToken() const = 0;
    // Null while something else runs.
    virtual const IBaseWindowScenario* CurrentScenario() const = 0;
    // Whether the window shows a button, or another element, that goes by this id.
    virtual bool IsUiElementRegistered(WindowType type, std::string_view element_id) const = 0;
};

} // namespace window_layer
