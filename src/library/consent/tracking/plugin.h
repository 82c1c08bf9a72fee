// Puts the platform's question about tracking to the player. An answer counts only once the system's own status agrees
// with it: some versions of the system answer before the player has.
#pragma once

#include "engine/waiting/task.h"
#include "library/consent/tracking/tracking.h"

namespace consent::tracking {

// Always held by shared pointer.
class AppTrackingTransparency : public std::enable_shared_from_this<AppTrackingTransparency> {
public:
    // Null on a platform that does not ask.
    explicit AppTrackingTransparency(engine::outside::ITrackingAuthorization* platform) : platform_(platform) {}

    bool IsPlatformSupported() const { return platform_ != nullptr; }
    AppTrackingStatus TrackingAppTrackingStatus() const;
    std::optional<std::string> IdentifierForAdvertising() const;

    void RequestTrackingAuthorization();
    engine::Event<AppTrackingStatus> OnAuthorizationRequestDone;

private:
    engine::Task<> TryRunRequest();
    engine::Task<> ApplyTrackingState(AppTrackingStatus answered);
    engine::Task<> TryCheckNativeStatus(AppTrackingStatus answered);

    engine::outside::ITrackingAuthorization* const platform_;
    bool waits_for_callback_ = false;
};

} // namespace consent::tracking
