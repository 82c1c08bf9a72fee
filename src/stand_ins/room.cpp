#include "stand_ins/room.h"

#include "engine/assets/assets.h"
#include "engine/base/container.h"
#include "engine/scene/world.h"
#include "stand_ins/ads/mediation.h"
#include "stand_ins/advertiser_tracking.h"
#include "stand_ins/apps_flyer.h"
#include "stand_ins/backend/room.h"
#include "stand_ins/cloud_diagnostics.h"
#include "stand_ins/collector/room.h"
#include "stand_ins/consent_form.h"
#include "stand_ins/crashlytics.h"
#include "stand_ins/firebase.h"
#include "stand_ins/help_desk.h"
#include "stand_ins/in_app_review.h"
#include "stand_ins/local_notifications/local_notifications.h"
#include "stand_ins/native_watcher/native_watcher.h"
#include "stand_ins/other_games.h"
#include "stand_ins/panel/browser.h"
#include "stand_ins/panel/panel.h"
#include "stand_ins/people/games_service.h"
#include "stand_ins/people/social_network.h"
#include "stand_ins/reports/room.h"
#include "stand_ins/store.h"
#include "stand_ins/system_plugin.h"

namespace stand_ins {

void RegisterServices(engine::Container& services) {
    services.Add<panel::Panel>();
    services.Add<panel::Browser>();
    services.WhenBuilt([](engine::Container& built) { built.Get<panel::Browser>(); });
    backend::RegisterServices(services);
    collector::RegisterServices(services);
    reports::RegisterServices(services);
    services.Add<ads::Mediation>().As<engine::outside::IMediationSdk>();
    services.Add<AdvertiserTracking>().As<engine::outside::IAdvertiserTracking>();
    services.Add<ConsentForm>().As<engine::outside::IConsentForm>();
    services.Add<HelpDesk>().As<engine::outside::IHelpDeskSdk>();
    services.WhenBuilt([](engine::Container& built) {
        built.Get<panel::Browser>().AddPage(
            "privacy", [&built](const std::string&) { built.Get<panel::Panel>().Show(PrivacyPolicyPage()).Detach(); });
    });
    services.Add<CloudDiagnostics>().As<engine::outside::ICloudDiagnostics>();
    services.Add<people::SocialNetwork>().As<engine::outside::IFacebookSdk>();
    services.Add<people::GamesService>().As<engine::outside::IPlayGames>();
    services.Add<Crashlytics>().As<engine::outside::ICrashlytics>();
    services.Add<native_watcher::NativeWatcher>().As<engine::outside::INativeWatcher>();
    services.Add<AppsFlyer>().As<engine::outside::IAppsFlyerSdk>();
    services.Add<Firebase>()
        .As<engine::outside::IFirebase>()
        .As<engine::outside::IFirebaseAnalytics>()
        .As<engine::outside::IFirebaseMessaging>();
    services.Add<Store>().As<engine::outside::IPurchasing>();
    services.Add<local_notifications::LocalNotifications>().As<engine::outside::ILocalNotifications>();
    services.Add<SystemPlugin>().As<engine::outside::ISystemPlugin>();
    services.Add<OtherGamesPages>();
    services.WhenBuilt([](engine::Container& built) { built.Get<OtherGamesPages>().Start(); });
    services.Add<InAppReview>().As<engine::outside::IInAppReview>();
}

} // namespace stand_ins
