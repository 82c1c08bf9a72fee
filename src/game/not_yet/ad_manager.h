// Stands in for advertising until it is built: there is none to show or to switch off.
#pragma once

#include "game/ads/api/ad_config.h"
#include "game/ads/api/ad_manager.h"

namespace not_yet {

class AdManager final : public ads::IAdManager {
public:
    void InitializeMediation(bool) override {}
    bool IsReady() const override { return false; }
    void ValidateIntegration() override {}
    void SetIsAvailable(bool) override {}
    bool IsAvailable() const override { return false; }
    bool IsDisableAdAvailable() const override { return true; }
    std::vector<std::string> AvailableUnits() const override { return {}; }
    ads::IAdUnitController* GetUnitController(std::string_view) override { return nullptr; }
    std::vector<ads::IAdUnitController*> GetUnitControllersByType(ads::AdTypes) override { return {}; }
    engine::DateTime LastAdFinishedTime() const override { return {}; }
    const ads::AdConfigModel& AdConfig() const override { return config_; }
    const ads::IAdConfigProvider* AdConfigProvider() const override { return nullptr; }
    ads::IAdImplementationsStorage* AdImplementationsStorage() override { return nullptr; }

private:
    ads::AdConfigModel config_;
};

} // namespace not_yet
