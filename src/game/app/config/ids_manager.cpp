/*
 * Gathers the player's and the device's ids from whichever library modules are there. Each getter
 * looks its module up at the time of the call, so an answer can change from none to a value once
 * the module becomes available.
 */
#include "game/app/config/ids_manager.h"

#include "library/analytics_clients/apps_flyer/apps_flyer.h"
#include "library/core/device_info/device_info.h"
#include "library/server/client/manager.h"

namespace app::library_modules {

using Id = std::optional<std::string>;

// Takes the getter as a member pointer, so that the three ids from the server client share one
// lookup. No value means that the client was not found; an id that the client holds as empty text
// still comes back as a value.
static Id UserInfoOf(const IMasterModuleController& registry, std::string (server::RlvUserInfo::*get)() const) {
    const auto client = FindModule<server::IRlvManager>(registry);
    return client ? Id((client->UserInfo().*get)()) : std::nullopt;
}

Id IdsManager::SharingDeviceId() const { return UserInfoOf(registry_, &server::RlvUserInfo::GetDeviceUid); }
Id IdsManager::ProfileUid() const { return UserInfoOf(registry_, &server::RlvUserInfo::GetProfileUid); }
Id IdsManager::UserId() const { return UserInfoOf(registry_, &server::RlvUserInfo::GetGlobalUserId); }

Id IdsManager::StaticDeviceId() const {
    const auto device = FindModule<core::device_info::IDeviceInfo>(registry_);
    return device ? Id(device->GetDeviceId()) : std::nullopt;
}

// Derived from the static id, so it is absent exactly when that one is.
Id IdsManager::PublicDeviceId() const {
    const Id id = StaticDeviceId();
    return id ? Id(core::device_info::PublicDeviceId(*id)) : std::nullopt;
}

Id IdsManager::AppsFlyerId() const {
    const auto attribution = FindModule<apps_flyer::IAppsFlyerDecorator>(registry_);
    return attribution ? Id(attribution->Id()) : std::nullopt;
}

// Unlike the optional ids, a missing client gives empty text here, which callers can't tell from
// an empty session id.
std::string IdsManager::ServerSid() const {
    const auto client = FindModule<server::IRlvManager>(registry_);
    return client ? client->AuthorizeService().Info().Sid() : "";
}

// The caller gets a borrowed pointer into the client: it must check for null and must not delete
// it.
server::http::INetworkObserver* NetworkObserver(const IMasterModuleController& registry) {
    const auto client = FindModule<server::IRlvManager>(registry);
    return client ? &client->NetworkObserver() : nullptr;
}

} // namespace app::library_modules
