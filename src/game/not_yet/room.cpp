#include "game/not_yet/room.h"

#include "engine/base/container.h"
#include "game/not_yet/ad_manager.h"
#include "game/not_yet/calendar.h"
#include "game/not_yet/consent.h"
#include "game/not_yet/cross_promo.h"
#include "game/not_yet/daily_spin.h"
#include "game/not_yet/entries.h"
#include "game/not_yet/features.h"
#include "game/not_yet/help.h"
#include "game/not_yet/in_apps.h"
#include "game/not_yet/missing_scenarios.h"
#include "game/not_yet/social.h"
#include "game/not_yet/user_presentation.h"

namespace not_yet {

void RegisterServices(engine::Container& services) {
    AddEntries(services);
    AddConsent(services);
    services.Add<MissingScenarios>().As<window_layer::IMissingScenarios>();
    services.Add<Facebook>().As<social::facebook::IFacebookWrapperManager>();
    services.Add<SocialFeatures>().As<social::social_features::ISocialFeaturesManager>();
    services.Add<PrivacyPolicy>().As<ads::privacy_policy::IPrivacyPolicyManager>();
    services.Add<SupportCenter>().As<ads::support_center::ISupportCenterManager>();
    services.Add<Calendar>().As<events::calendar::ICalendarManager>();
    services.Add<DailySpin>().As<events::daily_spin::IDailySpinFacade>();
    services.Add<StaticCrossPromo>().As<crosspromo::IStaticCrossPromoManager>();

    services.Add<AdManager>().As<ads::IAdManager>();
    services.Add<UserPresentation>().As<social::user_presentation::IUserPresentationFacade>();

    services.Add<DailySudoku>().As<events::daily_sudoku::IDailySudokuFacade>();
    services.Add<Tutorial>().As<tutorial::graph::ITutorialGraphScenarioController>();
    services.Add<ScenarioLauncher>().As<tutorial::graph::IScenarioLauncher>();
    services.Add<TutorialVisuals>().As<tutorial::graph::ITutorialGraphVisualController>();
    services.Add<InApps>().As<shop::IInAppManager>();
    services.Add<Store>().As<shop::IStoreFacade>();
    services.Add<Tracking>().As<ads::tracking::IAppTrackingTransparency>();
    services.Add<AdSettings>().As<ads::tracking::AdSettings>();
}

} // namespace not_yet
