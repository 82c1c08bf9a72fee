// A purchase from its button to its outcome, wherever it was begun.
#pragma once

#include "engine/base/room.h"

namespace feature_windows::purchases {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace feature_windows::purchases
