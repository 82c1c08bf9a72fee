/*
 * Registers four animation types inline, passing their names in the same order as the types.
 */
#pragma once

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"

namespace engine::animation {

inline void RegisterTypes(TypeList& types) {
    types.Add<Animator, ClipPlayer, Clip, StateMachine>("animation",
                                                        {"Animator", "ClipPlayer", "Clip", "StateMachine"});
}

} // namespace engine::animation
