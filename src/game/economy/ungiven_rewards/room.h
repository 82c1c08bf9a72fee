/*
 * Declares the hook that registers the keeper of ungiven rewards.
 */
#pragma once

#include "engine/base/room.h"

namespace economy::ungiven_rewards {

void RegisterServices(engine::Container& services);

} // namespace economy::ungiven_rewards
