#pragma once

#include "engine/outside/apps_flyer.h"
#include "game/ads/api/ad_implementations.h"
#include "game/ads/api/ad_manager.h"

namespace game_analytics::hub {

struct AdRevenueModel {
    // `Network` is empty and `Revenue` 0 when the advertisement has not reported them.
    std::string Network;
    double Revenue = 0;
    std::string Currency;
    engine::outside::MediationNetwork Mediation{};
    ads::AdTypes AdType{};
};

class IAdRevenueLogger {
public:
    virtual ~IAdRevenueLogger() = default;
    virtual void LogRevenue(const AdRevenueModel& model) = 0;
};

// Reports the revenue of every advertisement to all `IAdRevenueLogger`s.
class AdRevenueManager {
public:
    AdRevenueManager(ads::IAdManager& ads, const std::vector<IAdRevenueLogger*>& loggers)
        : ads_(ads), loggers_(loggers) {}

    // Waits for the ad manager if that is not ready yet.
    void Start();
    void Stop() { subscriptions_.EndAll(); }

private:
    void Subscribe();
    void OnRevenuePaid(ads::AdTypes type, const ads::AdEventArgs& args) const;

    ads::IAdManager& ads_;
    const std::vector<IAdRevenueLogger*>& loggers_;
    engine::Subscriptions subscriptions_;
};

} // namespace game_analytics::hub
