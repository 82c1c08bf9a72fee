/*
 * Declares the two entry points through which the effects are registered.
 */
#pragma once

#include "engine/base/room.h"

namespace shader_effects {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace shader_effects
