// The base of what tests put in the place of the ad manager: it has no units and never gets ready.
#pragma once

#include "game/ads/api/ad_config.h"
#include "game/ads/api/ad_manager.h"

namespace ads {

struct NoAds : IAdManager {
    void InitializeMediation(bool) override {}
    bool IsReady() const override { return false; }
    void ValidateIntegration() override {}
    void SetIsAvailable(bool) override {}
    bool IsAvailable() const override { return false; }
    bool IsDisabled() const override { return false; }
    bool IsDisableAdAvailable() const override { return true; }
    std::vector<std::string> AvailableUnits() const override { return {}; }
    IAdUnitController* GetUnitController(std::string_view) override { return nullptr; }
    std::vector<IAdUnitController*> GetUnitControllersByType(AdTypes) override { return {}; }
    engine::DateTime LastAdFinishedTime() const override { return {}; }
    const AdConfigModel& AdConfig() const override { return config; }
    const IAdConfigProvider* AdConfigProvider() const override { return nullptr; }
    IAdImplementationsStorage* AdImplementationsStorage() override { return nullptr; }

    AdConfigModel config;
};

} // namespace ads
