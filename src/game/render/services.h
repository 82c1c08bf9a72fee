#pragma once

#include "engine/base/container.h"

namespace render {

// The cameras and the resolution. Throws when the packaged assets lack the list of cameras.
void RegisterServices(engine::Container& services);

} // namespace render
