// The windows after a won level.
#pragma once

#include "engine/base/room.h"

namespace screens::win {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::win
