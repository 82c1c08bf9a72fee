// The hub of the analytics, with its properties and expressions. Its users begin at `analytics.h`.
#pragma once

#include "engine/base/room.h"

namespace analytics {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace analytics
