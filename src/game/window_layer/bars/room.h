/*
 * Declares how the types of the bar views are registered.
 */
#pragma once

#include "engine/base/room.h"

namespace window_layer::bars {

void RegisterTypes(engine::TypeList& types);

} // namespace window_layer::bars
