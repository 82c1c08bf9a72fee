// Stands in for advertising until it is built: there is none to show or to switch off.
#pragma once

#include "game/ads/api/ad_manager.h"

namespace not_yet {

class AdManager final : public ads::IAdManager {
public:
    void SetIsAvailable(bool) override {}
    bool IsAvailable() const override { return false; }
    bool IsReady() const override { return false; }
    const ads::IAdConfigProvider* AdConfigProvider() const override { return nullptr; }
    ads::IAdImplementationsStorage* AdImplementationsStorage() override { return nullptr; }
    ads::IAdUnitController* TryGetUnitController(std::string_view) override { return nullptr; }
};

} // namespace not_yet
