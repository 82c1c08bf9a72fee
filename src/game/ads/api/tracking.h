#pragma once

#include "engine/base/event.h"
#include "engine/outside/tracking.h"

namespace ads::tracking {

using engine::outside::AppTrackingStatus;

// Whether the player lets the game recognise him across the games of others.
class IAppTrackingTransparency {
public:
    virtual ~IAppTrackingTransparency() = default;

    // Not every device asks its players.
    virtual bool IsPlatformSupported() const = 0;
    virtual AppTrackingStatus GetAppTrackingStatus() const = 0;

    // Does nothing while a request runs. On a device that does not ask, it has completed when the call returns.
    virtual void RunStatusRequest() = 0;
    engine::Event<> StatusRequestCompleted;
};

// What the social network's library may do for advertisers.
class AdSettings {
public:
    virtual ~AdSettings() = default;

    virtual void SetAdvertiserTrackingEnabled(bool is_enabled) = 0;
};

} // namespace ads::tracking
