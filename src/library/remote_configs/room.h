/*
 * Declares the functions that register the remote configs' types and services.
 */
#pragma once

#include "engine/base/room.h"

namespace remote_configs {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace remote_configs
