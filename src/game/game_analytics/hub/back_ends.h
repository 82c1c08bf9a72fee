// The three back ends of the analytics hub: the services that receive the game's events.
#pragma once

#include <deque>

#include "engine/outside/firebase.h"
#include "game/app/api/library_modules.h"
#include "game/app/api/project_config.h"
#include "game/app/api/quit.h"
#include "game/game_analytics/api/attribution.h"
#include "game/game_analytics/hub/ad_revenue.h"
#include "library/analytics/analytics.h"

namespace game_analytics::hub {

using app::library_modules::IMasterModuleController;

// The names of the back ends in the events description.
NAMED_ENUM(AnalyticTypes, std::int32_t, Unknown, Ulvo, AppsFlyer, Firebase)

// The attribution service. Everything is dropped when its module is missing, or when the project config disables it.
class AppsFlyerAnalytics final : public analytics::IAnalytics, public IAdRevenueLogger {
public:
    AppsFlyerAnalytics(app::project_config::IProjectConfig& project, IMasterModuleController& registry,
                       attribution::IAppsFlyerDataProvider& data)
        : project_(project), registry_(registry), data_(data) {}

    std::string Name() const override { return engine::ToText(AnalyticTypes::AppsFlyer); }
    void Run() override;
    void Stop() override {}
    void LogEvent(const std::string& name, engine::Dictionary parameters) override;
    void LogRevenue(const AdRevenueModel& model) override;

private:
    app::project_config::IProjectConfig& project_;
    IMasterModuleController& registry_;
    attribution::IAppsFlyerDataProvider& data_;
    // Null when the module is missing or disabled.
    std::shared_ptr<apps_flyer::IAppsFlyerDecorator> module_;
};

// The maker's own collector. Events are dropped when its client is missing.
class UlvoAnalytics final : public analytics::IAnalytics {
public:
    UlvoAnalytics(app::quit::IApplicationQuitManager& quit, IMasterModuleController& registry)
        : quit_(quit), registry_(registry) {}

    std::string Name() const override { return engine::ToText(AnalyticTypes::Ulvo); }
    void Run() override;
    void Stop() override { quitting_.End(); }
    void LogEvent(const std::string& name, engine::Dictionary parameters) override;

private:
    app::quit::IApplicationQuitManager& quit_;
    IMasterModuleController& registry_;
    engine::Subscription quitting_;
};

// Firebase. Events are kept until it has started.
class FirebaseAnalytics final : public analytics::IAnalytics {
public:
    static constexpr std::size_t MaxEventParametersCount = 25;
    // When more events wait, the oldest are dropped.
    static constexpr std::size_t most_cached = 500;

    FirebaseAnalytics(IMasterModuleController& registry, engine::outside::IFirebaseAnalytics& service)
        : registry_(registry), service_(service) {}

    std::string Name() const override { return engine::ToText(AnalyticTypes::Firebase); }
    void Run() override;
    void Stop() override {}
    void LogEvent(const std::string& name, engine::Dictionary parameters) override;

private:
    engine::Routine Initialize();
    void SendCache();

    IMasterModuleController& registry_;
    engine::outside::IFirebaseAnalytics& service_;
    bool is_initialized_ = false;
    std::deque<std::pair<std::string, engine::Dictionary>> cache_;
    engine::Routine initialization_;
};

} // namespace game_analytics::hub
