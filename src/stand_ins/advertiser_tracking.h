#pragma once

#include "engine/outside/tracking.h"

namespace stand_ins {

// Remembers the switch, and tracks nobody.
class AdvertiserTracking final : public engine::outside::IAdvertiserTracking {
public:
    std::optional<bool> is_enabled;
    void SetAdvertiserTrackingEnabled(bool wanted) override { is_enabled = wanted; }
};

} // namespace stand_ins
