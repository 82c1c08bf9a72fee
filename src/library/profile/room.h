#pragma once

#include "engine/base/room.h"

namespace profile {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace profile
