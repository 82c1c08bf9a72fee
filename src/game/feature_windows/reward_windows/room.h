// The windows in which the player sees what he has got.
#pragma once

#include "engine/base/room.h"

namespace feature_windows::reward_windows {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace feature_windows::reward_windows
