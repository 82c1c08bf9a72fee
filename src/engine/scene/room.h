/*
 * Declares the function that adds the scene's types to a list.
 */
#pragma once

#include "engine/base/room.h"

namespace engine::scene {

void RegisterTypes(TypeList& types);

} // namespace engine::scene
