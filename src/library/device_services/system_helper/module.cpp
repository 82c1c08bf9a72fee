/*
 * Creates the system tools from the builder's plug-in and checkers, then publishes an installation
 * check and the device facts as parameters.
 */
#include "library/device_services/system_helper/module.h"

namespace device_services::system_helper {

using namespace core::modules;

std::shared_ptr<ISystemTools> SystemHelperBuilder::CreateModule(const BuilderInfo& parts) {
    const auto tools = std::make_shared<ISystemTools>(GuardedPlugin{plugin_, parts.logger}, checkers_);
    core::logging::IsInfo(parts.logger.get(), this).Log("nativeVersion = (" + tools->NativeVersion() + ")");
    return tools;
}

std::vector<ParameterKey> SystemHelperController::GetAvailableParameters() const {
    return {keys::application_install_checker, keys::system_info};
}

void SystemHelperController::OnPostInitModule(ISystemTools& tools) {
    // This function asks anew at each call, so a later installation is noticed. The facts below
    // are read once, at the latest here.
    Observer().SetParameter(keys::application_install_checker, [tools = GetModule()](const std::string& package_name) {
        return tools->Applications().IsApplicationInstalled(package_name);
    });
    Observer().SetParameter(keys::system_info, tools.Info());
}

} // namespace device_services::system_helper
