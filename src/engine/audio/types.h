/*
 * Registers three audio types along with their names, in matching order.
 */
#pragma once

#include "engine/audio/source.h"

namespace engine::audio {

inline void RegisterTypes(TypeList& types) {
    types.Add<Source, Listener, Mixer>("audio", {"Source", "Listener", "Mixer"});
}

} // namespace engine::audio
