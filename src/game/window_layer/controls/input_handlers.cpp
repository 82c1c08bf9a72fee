/*
 * Sends an action with the key's code in the update that sees the space bar released.
 */
#include "game/window_layer/controls/input_handlers.h"

namespace window_layer::controls {

void InputKeyHandlerView::Update(float) {
    using engine::input::Key;
    if (GetWorld().Part<engine::input::Input>().WentUp(Key::Space))
        OnActionDone(UiElementActionType::KeyboardKeyUp, ICustomObject(int(Key::Space)));
}

} // namespace window_layer::controls
