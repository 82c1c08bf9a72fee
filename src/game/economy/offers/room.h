/*
 * Declares the function that registers the offers services in a container.
 */
#pragma once

#include "engine/base/room.h"

namespace economy::offers {

void RegisterServices(engine::Container& services);

} // namespace economy::offers
