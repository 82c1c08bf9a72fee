/*
 * Registers the room's two modules, start configuration and device info: RegisterTypes lists the
 * asset types of their configs, RegisterServices adds their controllers to the container through
 * AddModule.
 */
#include "library/core/room.h"

#include "library/core/device_info/device_info.h"
#include "library/core/modules/catalogue.h"
#include "library/core/start_configuration/start_configuration_controller.h"

namespace core {

void RegisterTypes(engine::TypeList& types) {
    types.Add<modules::ModuleConfig<start_configuration::Config>, modules::ModuleConfig<device_info::Config>>();
}

void RegisterServices(engine::Container& services) {
    modules::AddModule<start_configuration::StartConfigurationController>(services);
    modules::AddModule<device_info::DeviceInfoController>(services);
}

} // namespace core
