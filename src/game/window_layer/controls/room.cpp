/*
 * Adds the buttons, their click animation, the toggle views and the input handlers to the engine's
 * list of types in a single function, so a new component of these headers has to join one of the
 * calls.
 */
#include "game/window_layer/controls/room.h"

#include "game/window_layer/controls/button_animation.h"
#include "game/window_layer/controls/finger_guard.h"
#include "game/window_layer/controls/input_handlers.h"
#include "game/window_layer/controls/toggle_button.h"
#include "game/window_layer/controls/toggle_views.h"

namespace window_layer::controls {

void RegisterTypes(engine::TypeList& types) {
    types.Add<ExtendedButton, AddedGraphicsExtendedButton, ToggleButton, FingerGuard>();
    types.Add<ButtonClickAnimationComponent, ButtonAnimationEventTriggerComponent>();
    types.Add<ToggleView, SimpleToggleView>();
    types.Add<InputKeyHandlerView, MousePointerHandlerView, MousePointerHandlerComponent>();
}

} // namespace window_layer::controls
