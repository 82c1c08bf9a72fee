/*
 * Declares the hooks that register the rewards' types and services.
 */
#pragma once

#include "engine/base/room.h"

namespace economy::rewards {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace economy::rewards
