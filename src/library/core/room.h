/*
 * Declares the functions through which this room registers types and services.
 */
#pragma once

#include "engine/base/room.h"

namespace core {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace core
