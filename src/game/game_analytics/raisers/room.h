/*
 * Declares the function that adds the raisers and their manager to the container.
 */
#pragma once

#include "engine/base/room.h"

namespace game_analytics::raisers {

void RegisterServices(engine::Container& services);

} // namespace game_analytics::raisers
