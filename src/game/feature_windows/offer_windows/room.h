// The windows of the timed offers and of the ladder.
#pragma once

#include "engine/base/room.h"

namespace feature_windows::offer_windows {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace feature_windows::offer_windows
