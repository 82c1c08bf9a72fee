#include "library/server/room.h"

#include "library/core/modules/catalogue.h"
#include "library/server/client/module/controller.h"

namespace server {

void RegisterTypes(engine::TypeList& types) { types.Add<core::modules::ModuleConfig<Config>>(); }

void RegisterServices(engine::Container& services) { core::modules::AddModule<RlvClientController>(services); }

} // namespace server
