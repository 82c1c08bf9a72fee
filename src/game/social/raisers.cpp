/*
 * Turns events of the profile, the login and the achievements into analytics events with named
 * parameters. AddRaisers binds a function to a trigger; that function subscribes through its
 * EventRaiser, which then raises the analytics event with the values of the change. The three
 * raisers that watch the user presentation go through WhenInitialized first, while login and
 * achievements are watched straight away.
 */
#include "game/social/raisers.h"

#include "game/social/api/facebook.h"
#include "game/social/api/social_features.h"
#include "library/ui_framework/navigation/navigation_manager.h"

namespace social {

using game_analytics::raisers::EventRaiser;
using user_presentation::IUserPresentationFacade;

// Calls `watch` after the initialization, so that the name and avatar which that assigns are not reported as changes.
static void WhenInitialized(EventRaiser& raiser, IUserPresentationFacade& presentation, std::function<void()> watch) {
    // Hands over both the current value and the change event, as the facade may be initialized
    // before or after this call.
    raiser.WhenReady(presentation.IsInitialized().Value(), presentation.IsInitialized().ModelChanged, std::move(watch));
}

static void PlayerNameChangedEventRaiser(EventRaiser& raiser, IUserPresentationFacade& presentation) {
    WhenInitialized(raiser, presentation, [&] {
        raiser.On(presentation.UserController().UserNameChanged, [&](const auto& change) {
            raiser.Raise({{"new_name", change.user_name},
                          {"previous_name", change.previous_user_name},
                          {"method", change.method}});
        });
    });
}

static void PlayerAvatarChangedEventRaiser(EventRaiser& raiser, IUserPresentationFacade& presentation) {
    WhenInitialized(raiser, presentation, [&] {
        raiser.On(presentation.UserController().UserAvatarChanged, [&](const auto& change) {
            // Looked up when the avatar changes, not when the raiser is set up, so the location is
            // the scenario current at that moment. Without a current scenario the pointer is null
            // and the location becomes "Unknown".
            const auto* const scenario = ui_framework::navigation::NavigationManager::Current().CurrentScenario();
            raiser.Raise({{"avatar_id", change.avatar_id},
                          {"previous_avatar_id", change.previous_avatar_id},
                          {"source", change.source},
                          {"location", scenario ? scenario->ScenarioToken() : "Unknown"}});
        });
    });
}

// Not static, unlike its neighbours, since the header offers it to code that binds it to a trigger
// itself.
void PlayerAvatarReceivedEventRaiser(EventRaiser& raiser, IUserPresentationFacade& presentation) {
    WhenInitialized(raiser, presentation, [&] {
        raiser.On(presentation.AvatarController().UserAvatarUnLockChanged, [&](const auto& unlock) {
            raiser.Raise({{"avatar_id", unlock.avatar_id}, {"source", unlock.source}});
        });
    });
}

static void ProfileLoginEventRaiser(EventRaiser& raiser, facebook::IFacebookWrapperManager& facebook) {
    // Both directions are reported: a change to logged out goes out with is_login false.
    raiser.On(facebook.LoginChanged,
              [&](bool is_login) { raiser.Raise({{"is_login", is_login}, {"social_network", "Facebook"}}); });
}

// Sends the achievement's name, not the id under which the games service knows it.
static void AchievementUnlockedEventRaiser(EventRaiser& raiser, social_features::ISocialFeaturesManager& features) {
    raiser.On(features.AchievementUnlocked,
              [&](const auto& achievement) { raiser.Raise({{"achievement_name", achievement.Name()}}); });
}

void AddRaisers(engine::Container& services) {
    using game_analytics::raisers::AddRaiser;
    using game_analytics::raisers::Trigger;
    AddRaiser(services, Trigger::PlayerNameChanged, PlayerNameChangedEventRaiser);
    AddRaiser(services, Trigger::PlayerAvatarChanged, PlayerAvatarChangedEventRaiser);
    AddRaiser(services, Trigger::ProfileLogin, ProfileLoginEventRaiser);
    AddRaiser(services, Trigger::AchievementUnlocked, AchievementUnlockedEventRaiser);
}

} // namespace social
