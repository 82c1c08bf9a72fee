// The module that asks, where the platform does, whether the player may be recognised across the games of others.
#pragma once

#include "engine/base/event.h"
#include "engine/outside/tracking.h"

namespace consent::tracking {

using engine::outside::AppTrackingStatus;

class IAppTrackingTransparency {
public:
    virtual ~IAppTrackingTransparency() = default;

    virtual bool IsPlatformSupported() const = 0;
    // Always NOT_DETERMINED on a platform that does not ask.
    virtual AppTrackingStatus GetAppTrackingStatus() const = 0;
    bool IsAvailableId() const { return GetAppTrackingStatus() == AppTrackingStatus::AUTHORIZED; }
    virtual std::optional<std::string> GetIdentifierForAdvertisers() const = 0;

    // Does nothing while a request runs. On a platform that does not ask, it has completed when the call returns.
    virtual void RunStatusRequest() = 0;
    virtual bool IsProcessStatusRequest() const = 0;
    virtual bool IsCompletedRunStatusRequestInSession() const = 0;
    engine::Event<> StatusRequestCompleted;
};

} // namespace consent::tracking
