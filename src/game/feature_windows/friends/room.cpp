/*
 * Collects the scenarios and views of this folder's windows in one list and registers them from
 * it. Both functions pass their argument on to that list and do nothing else. A new scenario or
 * view has to be added to the list, and its header included above, or neither function will know
 * of it.
 */
#include "game/feature_windows/friends/room.h"

#include "game/feature_windows/friends/connection.h"
#include "game/feature_windows/friends/gifts_scenario.h"
#include "game/feature_windows/friends/reminder.h"
#include "game/feature_windows/friends/social_features_window.h"
#include "game/window_layer/scenarios/window_list.h"

namespace feature_windows::friends {

// clang-format off
using Windows = window_layer::WindowList<
    FacebookConnectionScenario,
    FacebookConnectionProgressWindowScenario,
    FacebookConnectionResultWindowScenario, FacebookConnectionResultWindowView,
    FacebookConnectionRemindWindowScenario, FacebookConnectionRemindWindowView,
    FacebookGiftsAndInviteWindowScenario, FacebookGiftsAndInviteWindowView,
        FacebookGiftsAndInviteTogglesGroupView, FacebookGiftsAndInviteConnectContentView,
        FacebookGiftsAndInviteGiftsContentView, FacebookGiftsAndInviteInviteContentView,
        FacebookGiftsAndInviteMessageContentView, FacebookGiftsAndInviteMessageScrollView,
        FacebookGiftsAndInviteMessageView, FacebookGiftsAndInviteMessageReceivedView,
        FacebookGiftsAndInviteMessageSendView,
    SocialFeaturesWindowScenario>;
// clang-format on

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }
// Uses the same list as RegisterTypes, so the two cannot come to cover different sets of classes.
void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }

} // namespace feature_windows::friends
