#include "library/profile/room.h"

#include "library/core/modules/catalogue.h"
#include "library/profile/profile_module.h"

namespace profile {

void RegisterTypes(engine::TypeList& types) { types.Add<DataProfileModuleConfig>(); }

void RegisterServices(engine::Container& services) { core::modules::AddModule<DataProfileController>(services); }

} // namespace profile
