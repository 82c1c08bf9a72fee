#pragma once

#include "engine/outside/tracking.h"

namespace stand_ins::ads {

// The social network's switch for tracking. It is only remembered: nobody is tracked.
class AdvertiserTracking final : public engine::outside::IAdvertiserTracking {
public:
    std::optional<bool> is_enabled;
    void SetAdvertiserTrackingEnabled(bool wanted) override { is_enabled = wanted; }
};

} // namespace stand_ins::ads
