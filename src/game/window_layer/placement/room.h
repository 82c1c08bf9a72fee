/*
 * Declares the call that adds the placement components to a type list.
 */
#pragma once

#include "engine/base/room.h"

namespace window_layer::placement {

void RegisterTypes(engine::TypeList& types);

} // namespace window_layer::placement
