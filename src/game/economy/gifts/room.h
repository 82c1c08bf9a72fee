// Gifts that become available once a condition has held: the laddered offer and the one-time reward.
#pragma once

#include "engine/base/room.h"

namespace economy::gifts {

void RegisterServices(engine::Container& services);

} // namespace economy::gifts
