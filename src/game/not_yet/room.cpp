#include "game/not_yet/room.h"

#include "engine/base/container.h"
#include "game/not_yet/entries.h"
#include "game/not_yet/missing_scenarios.h"

// the shop

// advertisements

// consent and help
#include "game/not_yet/consent.h"
#include "game/not_yet/help.h"
#include "game/not_yet/tracking.h"

// daily features

// the tutorial
#include "game/not_yet/tutorial.h"

// accounts and friends

// other games
#include "game/not_yet/cross_promo.h"

namespace not_yet {

// A feature that is built takes out its own lines, here and above, and leaves the headings.
void RegisterServices(engine::Container& services) {
    AddEntries(services);
    services.Add<MissingScenarios>().As<window_layer::IMissingScenarios>();

    // the shop

    // advertisements

    // consent and help
    AddConsent(services);
    services.Add<PrivacyPolicy>().As<ads::privacy_policy::IPrivacyPolicyManager>();
    services.Add<SupportCenter>().As<ads::support_center::ISupportCenterManager>();
    services.Add<Tracking>().As<ads::tracking::IAppTrackingTransparency>();
    services.Add<AdSettings>().As<ads::tracking::AdSettings>();

    // daily features

    // the tutorial
    services.Add<Tutorial>().As<tutorial::graph::ITutorialGraphScenarioController>();
    services.Add<ScenarioLauncher>().As<tutorial::graph::IScenarioLauncher>();
    services.Add<TutorialVisuals>().As<tutorial::graph::ITutorialGraphVisualController>();

    // accounts and friends

    // other games
    services.Add<StaticCrossPromo>().As<crosspromo::IStaticCrossPromoManager>();
}

} // namespace not_yet
