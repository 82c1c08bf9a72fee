// Small windows that tell the player about updates, the connection and the like.
#pragma once

#include "engine/base/room.h"

namespace screens::system {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::system
