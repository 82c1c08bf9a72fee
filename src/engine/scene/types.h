#pragma once

#include "engine/base/type.h"

namespace engine::scene {

// What data can name of this room.
void RegisterTypes(TypeList& types);

} // namespace engine::scene
