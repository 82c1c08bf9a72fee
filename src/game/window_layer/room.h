/*
 * Declares the two entry points for registering the window layer.
 */
#pragma once

#include "engine/base/room.h"

namespace window_layer {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace window_layer
