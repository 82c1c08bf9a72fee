#include "game/app/config/ids_manager.h"

#include "library/core/device_info/device_info.h"

namespace app::library_modules {

using Id = std::optional<std::string>;

Id IdsManager::StaticDeviceId() const {
    const auto device = FindModule<core::device_info::IDeviceInfo>(registry_);
    return device ? Id(device->GetDeviceId()) : std::nullopt;
}

Id IdsManager::AppsFlyerId() const {
    const auto modules = registry_.GetModule();
    if (!modules || !modules->GetObserver().IsExistParameter(core::modules::keys::appsflyer_id)) return std::nullopt;
    return modules->GetObserver().GetParameter(core::modules::keys::appsflyer_id);
}

Id IdsManager::SharingDeviceId() const { return std::nullopt; }
Id IdsManager::ProfileUid() const { return std::nullopt; }
Id IdsManager::UserId() const { return std::nullopt; }
std::string IdsManager::ServerSid() const { return ""; }

} // namespace app::library_modules
