/*
 * Hooks the library into the engine: one function registers the type of its configuration, the
 * other adds its controller as a module.
 */
#include "library/store_library/room.h"

#include "library/core/modules/catalogue.h"
#include "library/store_library/module.h"

namespace store_library {

void RegisterTypes(engine::TypeList& types) { types.Add<core::modules::ModuleConfig<Config>>(); }

void RegisterServices(engine::Container& services) { core::modules::AddModule<StoreServicesController>(services); }

} // namespace store_library
