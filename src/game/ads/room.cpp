/*
 * Registers the services for advertisements, consent, help and their debug menus, and adds the
 * startup entries that set them going. Registration itself does not start mediation: that is left
 * to `AdInit`, which needs the server's configs.
 */
#include "game/ads/room.h"

#include "engine/assets/registration.h"
#include "game/ads/debug_pages.h"
#include "game/ads/help/privacy_policy.h"
#include "game/ads/help/support_center.h"
#include "game/ads/manager/ad_manager.h"
#include "game/ads/manager/config_provider.h"
#include "game/ads/personal_data/room.h"
#include "game/ads/raisers.h"
#include "game/app/api/project_config.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"

namespace ads {

static void AdInit(app::server_configs::IServerConfigsManager& configs, app::project_config::IProjectConfig& project,
                   IAdConfigProvider& provider, IAdManager& ads) {
    // The provider gets the server's model first, so that it is filled by the time mediation
    // starts.
    provider.Initialize(configs.GetConfig<AdConfigModel>("ad_config"));
    ads.InitializeMediation(project.IsAdDebugEnabled());
}

static void AddHelp(engine::Container& services) {
    using engine::assets::RegisterDataAssetResource;
    auto& assets = services.Get<engine::assets::Assets>();
    RegisterDataAssetResource<help::PrivacyPolicyDataProvider>(services, assets, "Configs/PrivacyPolicyConfig");
    services.Add<help::PrivacyPolicyManager>().As<privacy_policy::IPrivacyPolicyManager>();
    RegisterDataAssetResource<help::SupportCenterDataProvider>(services, assets, "Configs/SupportCenterConfig");
    services.Add<help::SupportCenterManager>().As<support_center::ISupportCenterManager>();
    // The help desk needs a step at startup; the privacy policy is added without one.
    app::startup::AddEntry(services, app::startup::Entry::SupportCenterInit,
                           [](help::SupportCenterManager& support) { support.Initialize(); });
}

void RegisterTypes(engine::TypeList& types) {
    personal_data::RegisterTypes(types);
    // These are the two assets that `AddHelp` registers; a new one belongs in both places.
    types.Add<help::PrivacyPolicyDataProvider, help::SupportCenterDataProvider>();
}

void RegisterServices(engine::Container& services) {
    personal_data::RegisterServices(services);
    AddHelp(services);

    services.Add<manager::AdConfigProvider>().As<IAdConfigProvider>();
    // Made now: the delays after the start of the application count from here.
    services.AddShared(std::make_shared<manager::AdUserDataProvider>());
    // The manager is registered under two interfaces: the game asks it for advertisements through
    // one, and saving reaches it through the other.
    services.Add<manager::AdManager>().As<IAdManager>().As<core::serialize::IMementoController>();
    app::startup::AddEntry(services, app::startup::Entry::AdInit, AdInit);

    services.Add<AdvertisementDebugMenu>().As<debug_menu::IDebugMenu>();
    services.Add<PersonalDataConsentDebugMenu>().As<debug_menu::IDebugMenu>();
    // The raisers work with `IAdManager` and `IPersonalDataConsentManager`, both registered above.
    AddRaisers(services);
}

} // namespace ads
