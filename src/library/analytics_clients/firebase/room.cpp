/*
 * Adds the Firebase module's config to the type list and its controller to the service container.
 */
#include "library/analytics_clients/firebase/room.h"

#include "library/analytics_clients/firebase/module.h"
#include "library/core/modules/catalogue.h"

namespace firebase {

void RegisterTypes(engine::TypeList& types) { types.Add<core::modules::ModuleConfig<Config>>(); }

void RegisterServices(engine::Container& services) { core::modules::AddModule<FirebaseWrapperController>(services); }

} // namespace firebase
