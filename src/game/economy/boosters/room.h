/*
 * Declares the one function that adds the booster services and their startup entries to the
 * container.
 */
#pragma once

#include "engine/base/room.h"

namespace economy::boosters {

void RegisterServices(engine::Container& services);

} // namespace economy::boosters
