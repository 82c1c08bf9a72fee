/*
 * Declares the function that enters the animation types into a list.
 */
#pragma once

#include "engine/base/room.h"

namespace engine::animation {

void RegisterTypes(TypeList& types);

} // namespace engine::animation
