// The player's consent and his permission to track: the library's modules as the game sets them up and asks them.
#pragma once

#include "engine/base/room.h"

namespace ads::personal_data {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace ads::personal_data
