// The analytics hub, with its dynamic properties and expressions. To use it, begin at `analytics.h`.
#pragma once

#include "engine/base/room.h"

namespace analytics {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace analytics
