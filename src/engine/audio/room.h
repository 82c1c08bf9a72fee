/*
 * Declares the call that enters the audio types into a list.
 */
#pragma once

#include "engine/base/room.h"

namespace engine::audio {

void RegisterTypes(TypeList& types);

} // namespace engine::audio
