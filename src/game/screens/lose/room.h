// The window after a lost level.
#pragma once

#include "engine/base/room.h"

namespace screens::lose {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::lose
