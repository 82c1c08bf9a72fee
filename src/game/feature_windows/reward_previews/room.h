// What a reward says when it is tapped.
#pragma once

#include "engine/base/room.h"

namespace feature_windows::reward_previews {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace feature_windows::reward_previews
