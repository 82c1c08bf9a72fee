// Keeps the data of every feature in the player's profile.
#pragma once

#include "engine/base/room.h"

namespace app::saving {

void RegisterServices(engine::Container& services);

} // namespace app::saving
