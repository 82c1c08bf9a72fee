/*
 * Registers the provider of conversion data and configures the attribution module for this game.
 * `BuildAppsFlyer` is handed to the module's configuration as a callback and takes its switches
 * from the project config.
 */
#include "game/game_analytics/attribution/room.h"

#include "game/app/api/library_modules.h"
#include "game/app/api/project_config.h"
#include "game/game_analytics/attribution/data_provider.h"
#include "library/analytics_clients/apps_flyer/module.h"

namespace game_analytics::attribution {

// `IsAppsFlyerDisabled` is also read by `AppsFlyerAnalytics::Run`, which then sends no events to
// the module. The debug mode and the log filter hang on two separate switches, so either can be on
// without the other.
static void BuildAppsFlyer(apps_flyer::AppsFlyerBuilder& builder, app::project_config::IProjectConfig& project,
                           engine::outside::IAppsFlyerSdk& sdk, engine::files::Preferences& preferences) {
    using core::logging::FilterState;
    builder.SetSdk(sdk)
        .SetPreferences(preferences)
        .DEBUG_DisableStart(project.IsAppsFlyerDisabled())
        .SetSdkDebugMode(project.IsDebugAnalytics())
        .SetLoggerFilter(project.IsAnalyticEventsLogEnabled() ? FilterState::Full : FilterState::Default);
}

void RegisterServices(engine::Container& services) {
    services.Add<AppsFlyerDataProvider>().As<IAppsFlyerDataProvider>();
    app::library_modules::ConfigureModule<apps_flyer::AppsflyerController>(services, BuildAppsFlyer);
}

} // namespace game_analytics::attribution
