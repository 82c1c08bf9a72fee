/*
 * Declares the call that adds the A/B tests to a container.
 */
#pragma once

#include "engine/base/room.h"

namespace game_analytics::ab_tests {

void RegisterServices(engine::Container& services);

} // namespace game_analytics::ab_tests
