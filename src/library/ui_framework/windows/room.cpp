/*
 * Adds the components and assets of the windows code to an engine type list.
 * `RegisteredClickableUiElement` is abstract, so no object of exactly that type can exist; the
 * button and toggle elements that derive from it are listed instead.
 */
#include "library/ui_framework/windows/room.h"

#include "library/ui_framework/windows/registered_elements.h"
#include "library/ui_framework/windows/safe_area.h"
#include "library/ui_framework/windows/synchronous_window_provider.h"
#include "library/ui_framework/windows/ui_config.h"
#include "library/ui_framework/windows/window_model.h"

namespace ui_framework::windows {

void RegisterTypes(engine::TypeList& types) {
    types.Add<WindowModelHolder, SafeAreaHelperComponent>();
    types.Add<ExtendedButton, PointerEventHandler>();
    types.Add<RegisteredUiElement, RegisteredButtonElement, RegisteredToggleElement,
              RegisteredPointerEventHandlerUiElement>();
    types.Add<UiScriptableConfigProvider, SynchronousWindowProvider>();
}

} // namespace ui_framework::windows
