// The window that presents a new booster.
#pragma once

#include "engine/base/room.h"

namespace screens::booster_unlock {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::booster_unlock
