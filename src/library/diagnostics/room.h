/*
 * Declares the functions that register the diagnostics' types and services.
 */
#pragma once

#include "engine/base/room.h"

namespace diagnostics {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace diagnostics
