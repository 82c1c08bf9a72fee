// Everything that the player is given: rewards, boosters, chests, energy, offers. docs/economy.md has the numbers.
#pragma once

#include "engine/base/room.h"

namespace economy {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace economy
