// The windows for logging in, for gifts between friends, and for the leaderboard and the achievements.
#pragma once

#include "engine/base/room.h"

namespace feature_windows::friends {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace feature_windows::friends
