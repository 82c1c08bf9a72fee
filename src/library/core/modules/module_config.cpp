/*
 * Finds the config asset paths of a module, the platform's own variant ahead of the common one,
 * and logs when neither loads.
 */
#include "library/core/modules/module_config.h"

#include "library/core/runtime/platform.h"

namespace core::modules {

ModuleConfigFactory::Paths ModuleConfigFactory::PathsOf(const std::string& module, const std::string& name) {
    // Module "DeviceInfo" with name "DeviceInfoConfig" gives
    // "SubmodulesConfigs/DeviceInfo/DeviceInfoConfig" as the second path.
    const std::string path = "SubmodulesConfigs/" + module + "/" + name;
    return {path + "_" + std::string(runtime::CommonInfo::platform), path};
}

void ModuleConfigFactory::LogMissing(const Paths& paths) {
    logging::StaticLogger::Log(logging::TypeLog::Exception, "ModuleConfigFactory", "GetConfig",
                               "Config not exist by path '" + paths[0] + "' or '" + paths[1] + "'");
}

} // namespace core::modules
