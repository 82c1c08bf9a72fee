/*
 * Declares the calls that register the tutorial views' types and services.
 */
#pragma once

#include "engine/base/room.h"

namespace tutorial::views {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace tutorial::views
