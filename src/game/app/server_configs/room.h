/*
 * Declares the registration of the config services and their start entry.
 */
#pragma once

#include "engine/base/room.h"

namespace app::server_configs {

void RegisterServices(engine::Container& services);

} // namespace app::server_configs
