/*
 * Adds the AppsFlyer module's config to the type list and its controller to the service container.
 */
#include "library/analytics_clients/apps_flyer/room.h"

#include "library/analytics_clients/apps_flyer/module.h"
#include "library/core/modules/catalogue.h"

namespace apps_flyer {

void RegisterTypes(engine::TypeList& types) { types.Add<core::modules::ModuleConfig<Config>>(); }

void RegisterServices(engine::Container& services) { core::modules::AddModule<AppsflyerController>(services); }

} // namespace apps_flyer
