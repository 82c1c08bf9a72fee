// The debug menu's page that logs in and out.
#pragma once

#include "game/debug_menu/api/blocks.h"
#include "game/debug_menu/api/debug_menu.h"
#include "game/social/api/facebook.h"
#include "game/social/authorization/authorization.h"

namespace social {

// Shows what the profile has noted about Facebook beside the state of the login itself, and lets a
// tester log in or out by hand.
class AuthorizationDebugMenu final : public debug_menu::BaseDebugMenu {
public:
    AuthorizationDebugMenu(debug_menu::IDebugMenuHolder& holder, authorization::IAuthorizationManager& authorization,
                           facebook::IFacebookWrapperManager& facebook)
        : BaseDebugMenu(holder, "Authorization"), authorization_(authorization), facebook_(facebook) {}

    void Draw() override {
        gui::DrawLabelField("Facebook: ");
        // These two come from the profile through the manager, so they are shown even while there
        // is no controller.
        debug_menu::DrawFact("Is Ever Logged In", facebook_.IsEverLoggedIn());
        debug_menu::DrawFact("Is First Login Reward Claimed", facebook_.IsFirstLoginRewardClaimed());
        // The menu can be opened before the start has created the controller.
        auto* const controller = authorization_.GetAuthorizationController(authorization::AuthorizationTypes::Facebook);
        if (!controller) return;
        debug_menu::DrawFact("Auth State", controller->LoginState().Value());
        // This takes the manager's way, which also notes the login in the profile and fetches the
        // waiting requests. Drawing can't wait for that, so the task runs on by itself.
        if (gui::DrawButton("Login")) facebook_.Login().Detach();
        if (gui::DrawButton("Logout")) controller->Logout();
    }

private:
    authorization::IAuthorizationManager& authorization_;
    facebook::IFacebookWrapperManager& facebook_;
};

} // namespace social
