// The windows of the features around the puzzle, a folder for each family.
#pragma once

#include "engine/base/room.h"

namespace feature_windows {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace feature_windows
