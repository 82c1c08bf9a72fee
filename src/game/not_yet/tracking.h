// Stand in for tracking until it is built.
#pragma once

#include "game/ads/api/tracking.h"

namespace not_yet {

// Keeps no answer of its own: the status is the same before and after a request.
class Tracking final : public ads::tracking::IAppTrackingTransparency {
public:
    bool IsPlatformSupported() const override { return false; }
    ads::tracking::AppTrackingStatus GetAppTrackingStatus() const override {
        return ads::tracking::AppTrackingStatus::NOT_DETERMINED;
    }
    // Nothing is asked, but the event is still raised, so that code waiting for the request to end
    // is not left hanging.
    void RunStatusRequest() override { StatusRequestCompleted.Raise(); }
};

class AdSettings final : public ads::tracking::AdSettings {
public:
    void SetAdvertiserTrackingEnabled(bool) override {}
};

} // namespace not_yet
