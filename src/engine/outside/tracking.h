// Whether the player may be recognised across the applications of others.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/enumeration.h"

namespace engine::outside {

NAMED_ENUM(AppTrackingStatus, std::int32_t, NOT_DETERMINED, RESTRICTED, DENIED, AUTHORIZED)

// The system's own question whether the player may be tracked. Only some platforms have it; this one does not.
class ITrackingAuthorization {
public:
    virtual ~ITrackingAuthorization() = default;

    // Calls back on the main thread. Some versions of the system do so before the player has answered, or twice.
    virtual void RequestTrackingAuthorization(std::function<void(AppTrackingStatus)> callback) = 0;
    virtual AppTrackingStatus TrackingAuthorizationStatus() const = 0;
    virtual std::optional<std::string> IdentifierForAdvertising() const = 0;
    // The question is only shown while this is true.
    virtual bool IsApplicationStateActive() const = 0;
};

// The social network's switch for tracking.
class IAdvertiserTracking {
public:
    virtual ~IAdvertiserTracking() = default;
    virtual void SetAdvertiserTrackingEnabled(bool is_enabled) = 0;
};

} // namespace engine::outside
