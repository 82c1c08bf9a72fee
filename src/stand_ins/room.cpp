#include "stand_ins/room.h"

#include "engine/assets/assets.h"
#include "engine/base/container.h"
#include "engine/scene/world.h"
#include "stand_ins/ads/advertiser_tracking.h"
#include "stand_ins/ads/consent_form.h"
#include "stand_ins/ads/mediation.h"
#include "stand_ins/backend/room.h"
#include "stand_ins/collector/room.h"
#include "stand_ins/help_desk/help_desk.h"
#include "stand_ins/native_watcher/native_watcher.h"
#include "stand_ins/panel/browser.h"
#include "stand_ins/panel/panel.h"
#include "stand_ins/people/games_service.h"
#include "stand_ins/people/social_network.h"
#include "stand_ins/phone/local_notifications.h"
#include "stand_ins/phone/system_plugin.h"
#include "stand_ins/reports/room.h"
#include "stand_ins/store/in_app_review.h"
#include "stand_ins/store/other_games.h"
#include "stand_ins/store/store.h"
#include "stand_ins/telemetry/apps_flyer.h"
#include "stand_ins/telemetry/cloud_diagnostics.h"
#include "stand_ins/telemetry/crashlytics.h"
#include "stand_ins/telemetry/firebase.h"

namespace stand_ins {

void RegisterServices(engine::Container& services) {
    services.Add<panel::Panel>();
    services.Add<panel::Browser>();
    // The result is dropped: asking is enough to have the browser exist, even if nothing else
    // wants it.
    services.WhenBuilt([](engine::Container& built) { built.Get<panel::Browser>(); });
    backend::RegisterServices(services);
    collector::RegisterServices(services);
    reports::RegisterServices(services);
    services.Add<ads::Mediation>().As<engine::outside::IMediationSdk>();
    services.Add<ads::AdvertiserTracking>().As<engine::outside::IAdvertiserTracking>();
    services.Add<ads::ConsentForm>().As<engine::outside::IConsentForm>();
    services.Add<help_desk::HelpDesk>().As<engine::outside::IHelpDeskSdk>();
    services.WhenBuilt([](engine::Container& built) {
        // The page keeps a reference to the container and looks up the panel at each visit, so the
        // container must live as long as the browser can open pages.
        built.Get<panel::Browser>().AddPage("privacy", [&built](const std::string&) {
            built.Get<panel::Panel>().Show(help_desk::PrivacyPolicyPage()).Detach();
        });
    });
    services.Add<telemetry::CloudDiagnostics>().As<engine::outside::ICloudDiagnostics>();
    services.Add<people::SocialNetwork>().As<engine::outside::IFacebookSdk>();
    services.Add<people::GamesService>().As<engine::outside::IPlayGames>();
    services.Add<telemetry::Crashlytics>().As<engine::outside::ICrashlytics>();
    services.Add<native_watcher::NativeWatcher>().As<engine::outside::INativeWatcher>();
    services.Add<telemetry::AppsFlyer>().As<engine::outside::IAppsFlyerSdk>();
    services.Add<telemetry::Firebase>()
        .As<engine::outside::IFirebase>()
        .As<engine::outside::IFirebaseAnalytics>()
        .As<engine::outside::IFirebaseMessaging>();
    services.Add<store::Store>().As<engine::outside::IPurchasing>();
    services.Add<phone::LocalNotifications>().As<engine::outside::ILocalNotifications>();
    // The other games' pages take this one by its class and add to `installed`, which the game
    // reads through the port, so both must get the same object.
    services.Add<phone::SystemPlugin>().As<engine::outside::ISystemPlugin>();
    services.Add<store::OtherGamesPages>();
    services.WhenBuilt([](engine::Container& built) { built.Get<store::OtherGamesPages>().Start(); });
    services.Add<store::InAppReview>().As<engine::outside::IInAppReview>();
}

} // namespace stand_ins
