// Where the player is taken next: the first screen, links, popups that open by themselves, the way out.
#pragma once

#include "engine/base/room.h"

namespace app::flow {

void RegisterServices(engine::Container& services);

} // namespace app::flow
