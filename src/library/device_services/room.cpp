/*
 * Registers the three device modules, their settings as types and their controllers as services.
 * The two lists are separate, so a new module needs an entry in both functions.
 */
#include "library/device_services/room.h"

#include "library/core/modules/catalogue.h"
#include "library/device_services/push_tokens/module.h"
#include "library/device_services/sharing_device_id/module.h"
#include "library/device_services/system_helper/module.h"

namespace device_services {

using core::modules::AddModule;
using core::modules::ModuleConfig;

void RegisterTypes(engine::TypeList& types) {
    // Four types for three controllers, because system_helper has two sets of settings.
    types.Add<ModuleConfig<push_tokens::Config>, ModuleConfig<sharing_device_id::Config>,
              ModuleConfig<system_helper::Config>, ModuleConfig<system_helper::ApplicationQueriesConfig>>();
}

void RegisterServices(engine::Container& services) {
    AddModule<push_tokens::PushTokensController>(services);
    AddModule<sharing_device_id::SharingDeviceIdController>(services);
    AddModule<system_helper::SystemHelperController>(services);
}

} // namespace device_services
