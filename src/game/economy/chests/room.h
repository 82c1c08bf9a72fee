/*
 * Declares the function that adds the chest services to a container.
 */
#pragma once

#include "engine/base/room.h"

namespace economy::chests {

void RegisterServices(engine::Container& services);

} // namespace economy::chests
