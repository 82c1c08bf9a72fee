// The formats of advertisement, for those who count what is shown and earned.
#pragma once

#include <optional>
#include <vector>

#include "engine/base/enumeration.h"
#include "game/ads/api/ad_manager.h"

namespace ads {

NAMED_ENUM(AdTypes, std::int32_t, Unknown, Rewarded, Interstitial, Banner)

struct ImpressionDataModel {
    std::string NetworkName, NetworkPlacement;
    // In US dollars.
    double Revenue = 0;
    std::string AdUnit, CreativeIdentifier;
};

struct AdEventArgs {
    std::optional<ImpressionDataModel> ImpressionData;
    AdMetaInfoModel Meta;
    std::string Group;
};

// One format; all units of that format share it.
class IAdImplementation {
public:
    virtual ~IAdImplementation() = default;

    virtual AdTypes AdType() const = 0;
    engine::Event<const AdEventArgs&> RevenuePaid;
};

class IAdImplementationsStorage {
public:
    virtual ~IAdImplementationsStorage() = default;
    // Null for a format that there is none of.
    virtual IAdImplementation* GetAdImplementation(AdTypes type) = 0;
};

class IAdConfigProvider {
public:
    virtual ~IAdConfigProvider() = default;
    // The formats that the config has units for, some perhaps twice. An empty key is the platform of this build.
    virtual std::vector<AdTypes> GetAdUnitKeys(std::string_view platform_key = {}) const = 0;
};

} // namespace ads
