/*
 * Sets up the consent module and the tracking services, and adds two startup entries. One waits
 * for the consent request to end, the other asks for the tracking status and passes the result to
 * the social network's library. Both reach the library's modules through the game's own
 * interfaces.
 */
#include "game/ads/personal_data/room.h"

#include "engine/assets/registration.h"
#include "game/ads/personal_data/consent_manager.h"
#include "game/ads/personal_data/popup.h"
#include "game/ads/personal_data/tracking.h"
#include "game/app/api/project_config.h"
#include "game/app/api/startup.h"
#include "library/consent/module.h"

namespace ads::personal_data {

using namespace app::library_modules;

static void BuilderPersonalDataConsent(consent::PersonalDataConsentBuilder& builder,
                                       app::project_config::IProjectConfig& project,
                                       app::project_config::ICustomBuildParametersManager& build, IIdsManager& ids,
                                       engine::outside::IConsentForm& form,
                                       engine::outside::IFirebaseAnalytics& analytics,
                                       engine::files::Preferences& preferences) {
    consent::platform::UmpConsentSettings settings;
    // The geography and the test device are set only under the debug flag; otherwise `settings`
    // keeps its defaults.
    if (project.IsDebugConsent()) {
        using enum engine::outside::DebugGeography;
        settings.debug_geography = project.IsConsentDebugGeographyEEA() ? EEA : NotEEA;
        settings.test_device_hash_ids = {ids.PublicDeviceId().value_or("")};
    }
    builder.SetConsentForm(form)
        .SetFirebaseAnalytics(analytics)
        .SetPreferences(preferences)
        .SetUmpConsentSettings(std::move(settings))
        .SetViewData(consent::popup::LocalizedViewData::Default())
        .SetLoggerFilter(FullLogIf(!build.IsReleaseBuild()));
}

// The game can be played without an answer: until there is one, nobody is told that there is consent.
static engine::Task<> PersonalDataConsentInit(IPersonalDataConsentManager& consent) {
    // An exception, such as the `StateError` for an absent module, is logged and stops here, so a
    // failed consent request does not fail the startup entry.
    try {
        co_await consent.Initialize();
    } catch (...) {
        engine::LogCurrentException("personal_data.PersonalDataConsentInit");
    }
}

// Tells the social network's library whether it may track the player.
static engine::Task<> InitializeIdfa(tracking::IAppTrackingTransparency& transparency, tracking::AdSettings& settings) {
    // The listener has a share in it, for this task ends inside its call.
    const auto answered = std::make_shared<engine::Completion<>>();
    // Must come before `RunStatusRequest`: without a module, `TrackingFacade` raises the event
    // inside that call. A later subscription would miss it, and the wait below would not end.
    const auto listening = transparency.StatusRequestCompleted.Subscribe([answered] { answered->TrySet(); });
    transparency.RunStatusRequest();
    co_await answered->Task();

    using enum tracking::AppTrackingStatus;
    const auto status = transparency.GetAppTrackingStatus();
    // Only DENIED and RESTRICTED send false. NOT_DETERMINED, the facade's status when there is no
    // module, differs from both, so it sends true.
    settings.SetAdvertiserTrackingEnabled(status != DENIED && status != RESTRICTED);
}

void RegisterTypes(engine::TypeList& types) { types.Add<CustomGdprPopupController, IdfaLayoutDataProvider>(); }

void RegisterServices(engine::Container& services) {
    ConfigureModule<consent::PersonalDataConsentController>(services, BuilderPersonalDataConsent);
    services.Add<PersonalDataConsentManager>().As<IPersonalDataConsentManager>();
    app::startup::AddEntry(services, app::startup::Entry::PersonalDataConsentInit, PersonalDataConsentInit);

    services.Add<TrackingFacade>().As<tracking::IAppTrackingTransparency>();
    services.Add<SocialNetworkAdSettings>().As<tracking::AdSettings>();
    // `IdfaManager` takes this asset by reference in its constructor, so the asset has to be
    // available as a service.
    engine::assets::RegisterDataAssetResource<IdfaLayoutDataProvider>(services, services.Get<engine::assets::Assets>(),
                                                                      "Configs/Idfa/IdfaLayoutConfig");
    services.Add<IdfaManager>();
    app::startup::AddEntry(services, app::startup::Entry::InitializeIdfa, InitializeIdfa);
}

} // namespace ads::personal_data
