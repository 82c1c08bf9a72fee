/*
 * Declares the two calls that register the window layer's infrastructure.
 */
#pragma once

#include "engine/base/room.h"

namespace window_layer {

void RegisterInfrastructureTypes(engine::TypeList& types);
void RegisterInfrastructureServices(engine::Container& services);

} // namespace window_layer
