/*
 * Declares the function that adds input's component types to a type list.
 */
#pragma once

#include "engine/base/room.h"

namespace engine::input {

void RegisterTypes(TypeList& types);

} // namespace engine::input
