#pragma once

#include "engine/base/enumeration.h"

namespace ads::tracking {

NAMED_ENUM(AppTrackingStatus, std::int32_t, NOT_DETERMINED, RESTRICTED, DENIED, AUTHORIZED)

// Whether the player lets the game recognise him across the games of others.
class IAppTrackingTransparency {
public:
    virtual ~IAppTrackingTransparency() = default;

    // Not every device asks its players.
    virtual bool IsPlatformSupported() const = 0;
    virtual AppTrackingStatus GetAppTrackingStatus() const = 0;
};

} // namespace ads::tracking
