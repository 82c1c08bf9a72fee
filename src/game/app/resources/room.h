// Templates by name, and the loading window that fades.
#pragma once

#include "engine/base/room.h"

namespace app::resources {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace app::resources
