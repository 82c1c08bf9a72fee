/*
 * Declares how the cross-promotion adds its services to the container.
 */
#pragma once

#include "engine/base/room.h"

namespace crosspromo {

void RegisterServices(engine::Container& services);

} // namespace crosspromo
