#pragma once

#include "engine/base/container.h"

namespace bundles {

// Adds the services of this room and its packaged configs. The assets and the server must be there already.
void BundlesModuleInstaller(engine::Container& services);

} // namespace bundles
