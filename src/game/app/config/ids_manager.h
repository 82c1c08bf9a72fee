/*
 * Declares the one place where the game asks for its ids, all answered through the registry of
 * library modules.
 */
#pragma once

#include "game/app/api/library_modules.h"

namespace app::library_modules {

class IdsManager final : public IIdsManager {
public:
    explicit IdsManager(IMasterModuleController& registry) : registry_(registry) {}

    std::optional<std::string> SharingDeviceId() const override;
    std::optional<std::string> StaticDeviceId() const override;
    std::optional<std::string> PublicDeviceId() const override;
    std::optional<std::string> AppsFlyerId() const override;
    std::optional<std::string> ProfileUid() const override;
    std::optional<std::string> UserId() const override;
    std::string ServerSid() const override;

private:
    // Not owned, and searched anew by the getters, so the registry must outlive this object.
    IMasterModuleController& registry_;
};

} // namespace app::library_modules
