// What data may name of this room.
#pragma once

#include "library/ui_framework/windows/registered_elements.h"
#include "library/ui_framework/windows/safe_area.h"
#include "library/ui_framework/windows/synchronous_window_provider.h"
#include "library/ui_framework/windows/ui_config.h"
#include "library/ui_framework/windows/window_model.h"

namespace ui_framework::windows {

// Each call lists its types and their names in the same order, so a new type needs its name at the
// same position. The names are strings of their own: renaming a class in C++ doesn't change them,
// and data that uses a name depends on the string, not on the class.
inline void RegisterTypes(engine::TypeList& types) {
    types.Add<WindowModelHolder, SafeAreaHelperComponent>("windows", {"WindowModelHolder", "SafeAreaHelperComponent"});
    types.Add<ExtendedButton, PointerEventHandler>("windows", {"ExtendedButton", "PointerEventHandler"});
    types.Add<RegisteredUiElement, RegisteredButtonElement, RegisteredToggleElement,
              RegisteredPointerEventHandlerUiElement>(
        "windows", {"RegisteredUiElement", "RegisteredButtonElement", "RegisteredToggleElement",
                    "RegisteredPointerEventHandlerUiElement"});
    types.Add<UiScriptableConfigProvider, SynchronousWindowProvider>(
        "windows", {"UiScriptableConfigProvider", "SynchronousWindowProvider"});
}

} // namespace ui_framework::windows
