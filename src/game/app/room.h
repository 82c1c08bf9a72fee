/*
 * Declares the two entry points that register the app's types and services.
 */
#pragma once

#include "engine/base/room.h"

namespace app {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace app
