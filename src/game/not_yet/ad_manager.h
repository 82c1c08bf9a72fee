// Stands in for advertising until it is built: there is none to switch off.
#pragma once

#include "game/ads/api/ad_manager.h"

namespace not_yet {

class AdManager final : public ads::IAdManager {
public:
    void SetIsAvailable(bool) override {}
};

} // namespace not_yet
