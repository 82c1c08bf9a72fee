/*
 * Declares the call that adds the graphics types to a TypeList.
 */
#pragma once

#include "engine/base/room.h"

namespace engine::graphics {

void RegisterTypes(TypeList& types);

} // namespace engine::graphics
