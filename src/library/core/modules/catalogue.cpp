#include "library/core/modules/catalogue.h"

#include "library/core/device_info/device_info.h"
#include "library/core/start_configuration/start_configuration_controller.h"

namespace core::modules {

// The one place that knows the modules of all libraries: a new one adds itself to both lists.

ModuleCatalogue LibraryModules() {
    return {
        ModuleTypeInfo::Of<start_configuration::StartConfigurationController>(),
        ModuleTypeInfo::Of<device_info::DeviceInfoController>(),
    };
}

void RegisterTypes(engine::TypeList& types) {
    types.Add<ModuleConfig<start_configuration::Config>>("start_configuration", {"StartConfigurationModuleConfig"});
    types.Add<ModuleConfig<device_info::DeviceInfoBuilder::Config>>("device_info", {"DeviceInfoModuleConfig"});
}

} // namespace core::modules
