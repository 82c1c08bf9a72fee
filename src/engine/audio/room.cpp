/*
 * Hands Source, Listener and Mixer to the caller's type list.
 */
#include "engine/audio/room.h"

#include "engine/audio/source.h"

namespace engine::audio {

void RegisterTypes(TypeList& types) { types.Add<Source, Listener, Mixer>(); }

} // namespace engine::audio
