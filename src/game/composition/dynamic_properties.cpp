/*
 * Gives names to values of the running game, so that conditions can ask for them. Each entry joins
 * a name to its source, which is either a member of a service's interface or something that a room
 * supplies for the purpose. The list itself calls none of the sources. All entries go through one
 * installer that works on the given container, and their sequence is part of the result.
 */
#include "game/composition/dynamic_properties.h"

#include "game/ads/dynamic_properties.h"
#include "game/app/api/app_review.h"
#include "game/app/api/migration.h"
#include "game/app/api/project_config.h"
#include "game/app/api/sessions.h"
#include "game/app/dynamic_properties.h"
#include "game/economy/dynamic_properties.h"
#include "game/events/dynamic_properties.h"
#include "game/game_analytics/api/ab_tests.h"
#include "game/game_foundation/dynamic_properties/dynamic_properties_installer.h"
#include "game/game_foundation/dynamic_properties/properties.h"
#include "game/shop/api/store.h"
#include "game/shop/dynamic_properties.h"
#include "game/sound/dynamic_properties.h"
#include "game/sudoku/dynamic_properties.h"
#include "game/tutorial/api/graph_scenarios.h"
#include "game/window_layer/dynamic_properties.h"

namespace composition {

using namespace game_foundation::dynamic_properties;
using app::app_review::IAppReviewUserDataProvider;
using app::versions::IVersionManager;
using economy::offers::IOffersFacade;

// Conditions on servers use these names, and readers get the properties in this order. So keep both, and add new ones
// at the end.
void RegisterDynamicProperties(engine::Container& services) {
    DynamicPropertiesModuleInstaller properties(services);
    // The class in the pointer is what tells one service from another. If such a method gets an
    // overload, its address becomes ambiguous and the line no longer compiles; if it moves to a
    // base interface, the pointer names that base instead.
    properties.Add("AppReviewCompleted", &IAppReviewUserDataProvider::AppReviewCompleted);
    properties.Add("AppReviewShownCount", &IAppReviewUserDataProvider::AppReviewShownCount);
    // The name and the member differ: conditions on this one get `MaxLevelId`. Renaming either
    // side to match the other would change what servers have to write.
    properties.Add("CurrentLevelId", &sudoku::campaign::ICampaignGameModeFacade::MaxLevelId);
    properties.Add("CurrentLevelNumber", sudoku::CampaignCurrentLevelNumberDynamicProperty);
    properties.Add("CampaignOpenedLevelNumber", sudoku::CampaignOpenedLevelNumberDynamicProperty);
    properties.Add("GameVersion", &IVersionManager::CurrentVersion);
    properties.Add("BoostersCount", economy::BoostersCountDynamicProperty);
    properties.Add("IsBoosterUnlocked", economy::IsBoosterUnlockedDynamicProperty);
    properties.Add("BuildNumber", &IVersionManager::CiBuildNumber);
    properties.Add("PlacementSource", app::PlacementSourceDynamicProperty);
    // Sources without a room before them come from `game_foundation::dynamic_properties`, through
    // the directive above.
    properties.Add("PaymentSystem", PaymentSystemDynamicProperty);
    properties.Add("InstalledGameVersion", &IVersionManager::InstalledVersion);
    properties.Add("RegistrationDate", app::RegistrationDateDynamicProperty);
    properties.Add("MusicState", sound::MusicStateDynamicProperty);
    properties.Add("SoundState", sound::SoundStateDynamicProperty);
    properties.Add("CurrentDateTime", app::CurrentDateTimeDynamicProperty);
    properties.Add("IdfaStatus", ads::IdfaStatusDynamicProperty);
    properties.Add("ActiveEvents", events::ActiveEventsDynamicProperty);
    properties.Add("SessionNumber", &app::sessions::ISessionNumberStorage::SessionNumber);
    properties.Add("IsTutorialStepCompleted", &tutorial::graph::ITutorialGraphScenarioController::IsStepCompleted);
    // Follows the debug menu setting of the project config, whatever the name suggests.
    properties.Add("HasCheatMenu", &app::project_config::IProjectConfig::IsDebugMenuEnabled);
    properties.Add("UserProfileCount", UserProfileCountDynamicProperty);
    properties.Add("IsInAppsReady", &shop::IStoreFacade::IsInAppsReady);
    properties.Add("UserProfileCountString", UserProfileCountStringDynamicProperty);
    // The same source as "UserProfileCount", so both names give the same count. Neither can go
    // while a condition may use it; the text form above has a source of its own.
    properties.Add("UserProfileCountInt", UserProfileCountDynamicProperty);
    properties.Add("PlatformId", PlatformIdDynamicProperty);
    // Taken straight from the engine, with no function of a room between.
    properties.Add("CurrentRegionTwoLettersIsoCode", engine::device::Region);
    properties.Add("IsFirstTierRegion", IsFirstTierRegionDynamicProperty);
    properties.Add("IsUiElementRegistered", window_layer::IsUiElementRegisteredDynamicProperty);
    properties.Add("IsAbTestsActive", &game_analytics::ab_tests::IAbTestsManager::GetTestGroup);
    properties.Add("IsWindowOpened", window_layer::IsWindowOpenedDynamicProperty);
    properties.Add("IsCurrentWindow", window_layer::IsCurrentWindowDynamicProperty);
    properties.Add("CurrentWindow", &window_layer::IOpenWindows::CurrentWindowToken);
    properties.Add("IsOfferActive", economy::IsOfferActiveDynamicProperty);
    properties.Add("LastOfferFromGroupActivationDateTime",
                   economy::LastOfferFromGroupActivationDateTimeDynamicProperty);
    properties.Add("OfferFromGroupPurchasedCount", economy::OfferFromGroupPurchasedCountDynamicProperty);
    properties.Add("OfferPurchasedCount", economy::OfferPurchasedCountDynamicProperty);
    properties.Add("OfferActivationCount", &IOffersFacade::GetOfferActivationCount);
    properties.Add("IsPayer", &shop::IStoreFacade::IsPayer);
    properties.Add("StringProperty", StringDynamicProperty);
    // Answers whether a migration is needed, so it depends on the migration manager and not on a
    // stored mark of the player.
    properties.Add("IsCocosPlayer", &app::migration::ICocosMigrationManager::IsMigrationNeeded);
    // Comes from the same facade as "CurrentLevelId", far above. Entries are not grouped by room,
    // and moving this one there would shift all that follow.
    properties.Add("IsFirstWin", &sudoku::campaign::ICampaignGameModeFacade::IsFirstWin);
    properties.Add("IsNumberFirst", sudoku::IsNumberFirstDynamicProperty);
    properties.Add("IsFreeProductTaken", shop::IsFreeProductTakenDynamicProperty);
}

} // namespace composition
