#include "game/ads/room.h"

#include "game/ads/debug_pages.h"
#include "game/ads/manager/ad_manager.h"
#include "game/ads/manager/config_provider.h"
#include "game/ads/raisers.h"
#include "game/app/api/project_config.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"

namespace ads {

static void AdInit(app::server_configs::IServerConfigsManager& configs, app::project_config::IProjectConfig& project,
                   IAdConfigProvider& provider, IAdManager& ads) {
    provider.Initialize(configs.GetConfig<AdConfigModel>("ad_config"));
    ads.InitializeMediation(project.IsAdDebugEnabled());
}

void RegisterTypes(engine::TypeList& types) {}

void RegisterServices(engine::Container& services) {
    services.Add<manager::AdConfigProvider>().As<IAdConfigProvider>();
    // Made now: the delays after the start of the application count from here.
    services.AddShared(std::make_shared<manager::AdUserDataProvider>());
    services.Add<manager::AdManager>().As<IAdManager>().As<core::serialize::IMementoController>();
    app::startup::AddEntry(services, app::startup::Entry::AdInit, AdInit);

    services.Add<AdvertisementDebugMenu>().As<debug_menu::IDebugMenu>();
    services.Add<PersonalDataConsentDebugMenu>().As<debug_menu::IDebugMenu>();
    AddRaisers(services);
}

} // namespace ads
