/*
 * Declares the one call that registers the analytics services in a container.
 */
#pragma once

#include "engine/base/room.h"

namespace game_analytics {

void RegisterServices(engine::Container& services);

} // namespace game_analytics
