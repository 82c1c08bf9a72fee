/*
 * Declares the two functions through which sound joins the game.
 */
#pragma once

#include "engine/base/room.h"

namespace sound {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace sound
