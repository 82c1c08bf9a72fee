#pragma once

#include "engine/base/container.h"
#include "engine/base/type.h"

namespace bundles {

// What data can name.
void RegisterTypes(engine::TypeList& types);

// Adds the services of this room, and the configs that they are packaged with. Needs the assets and the server.
void BundlesModuleInstaller(engine::Container& services);

} // namespace bundles
