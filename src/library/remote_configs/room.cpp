/*
 * Registers the settings as a type that the engine knows, and the controller as a module in the
 * service container.
 */
#include "library/remote_configs/room.h"

#include "library/core/modules/catalogue.h"
#include "library/remote_configs/general_configs_module.h"

namespace remote_configs {

void RegisterTypes(engine::TypeList& types) { types.Add<core::modules::ModuleConfig<Config>>(); }

void RegisterServices(engine::Container& services) { core::modules::AddModule<GeneralConfigsController>(services); }

} // namespace remote_configs
