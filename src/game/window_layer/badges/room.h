/*
 * Declares how the badges' types and services are registered.
 */
#pragma once

#include "engine/base/room.h"

namespace window_layer::badges {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace window_layer::badges
