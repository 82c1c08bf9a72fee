#pragma once

#include "engine/base/room.h"

namespace render {

void RegisterTypes(engine::TypeList& types);
// The cameras and the resolution.
void RegisterServices(engine::Container& services);

} // namespace render
