/*
 * Declares the function that enters this room's component in a `TypeList`.
 */
#pragma once

#include "engine/base/room.h"

namespace engine::texts {

void RegisterTypes(TypeList& types);

} // namespace engine::texts
