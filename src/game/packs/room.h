/*
 * Declares the two calls that register the types and services of bundles.
 */
#pragma once

#include "engine/base/room.h"

namespace packs {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace packs
