/*
 * Connects the client to the program: its configuration becomes a known type, and its controller a
 * module among the services.
 */
#include "library/analytics_clients/ulvo/room.h"

#include "library/analytics_clients/ulvo/module/controller.h"
#include "library/core/modules/catalogue.h"

namespace ulvo {

void RegisterTypes(engine::TypeList& types) { types.Add<core::modules::ModuleConfig<Config>>(); }

void RegisterServices(engine::Container& services) { core::modules::AddModule<UlvoClientController>(services); }

} // namespace ulvo
