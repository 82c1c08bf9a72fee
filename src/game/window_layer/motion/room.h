/*
 * Declares the call that registers the types of motion.
 */
#pragma once

#include "engine/base/room.h"

namespace window_layer::motion {

void RegisterTypes(engine::TypeList& types);

} // namespace window_layer::motion
