// The formats of advertisement, for those who count what is shown and earned.
#pragma once

#include <vector>

#include "game/ads/api/ad_units.h"

namespace ads {

// One format of advertisement, shared by all units of that format.
class IAdImplementation : public AdEvents {
public:
    virtual ~IAdImplementation() = default;

    virtual AdTypes AdType() const = 0;
    // Begins to listen to the mediation, and to load.
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;
    virtual bool IsAdReady() const = 0;
    virtual void ShowAd(const AdMetaInfoModel& meta, const std::string& group, ShowCallback callback) = 0;
    virtual void HideAd() = 0;

    engine::Event<const AdEventArgs&> RevenuePaid;
};

class IAdImplementationsStorage {
public:
    virtual ~IAdImplementationsStorage() = default;

    // The formats that `GetAdImplementation` was asked for so far, in that order.
    virtual std::vector<IAdImplementation*> AllImplementations() const = 0;
    // Null for a format that the config has no ids for.
    virtual IAdImplementation* GetAdImplementation(AdTypes type) = 0;
};

} // namespace ads
