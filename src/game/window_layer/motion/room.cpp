/*
 * Enters the motion views and components in the type list that the caller passes in, all in one
 * call.
 */
#include "game/window_layer/motion/room.h"

#include "game/window_layer/motion/animation_trigger.h"
#include "game/window_layer/motion/cartoon.h"
#include "game/window_layer/motion/delays.h"

namespace window_layer::motion {

void RegisterTypes(engine::TypeList& types) {
    types.Add<AnimationTriggerView, UiDestroyByAnimationComponent, CartoonCameraView, CartoonControllerView>();
}

} // namespace window_layer::motion
