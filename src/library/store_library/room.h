// Purchases for money. store_service.h is the place to begin.
#pragma once

#include "engine/base/room.h"

namespace store_library {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace store_library
