/*
 * Adds the animator, clip player, clip and state machine to the caller's type list.
 */
#include "engine/animation/room.h"

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"

namespace engine::animation {

void RegisterTypes(TypeList& types) { types.Add<Animator, ClipPlayer, Clip, StateMachine>(); }

} // namespace engine::animation
