/*
 * Declares the two calls that register the flying effects.
 */
#pragma once

#include "engine/base/room.h"

namespace render {

void RegisterFlightTypes(engine::TypeList& types);
void RegisterFlightServices(engine::Container& services);

} // namespace render
