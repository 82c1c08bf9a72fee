// The game's one door to the ways of signing in. Each couples a network's login to the backend's sign-in, by which the
// player finds the same progress on every device.
//
// The backend takes a device's changes for those of whoever has signed in there last. So where the profile has an
// account already, the backend hears of the next person only once it has all of the last one's changes.
#pragma once

#include "game/app/api/library_modules.h"
#include "game/app/api/saving.h"
#include "library/accounts/login_status.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace social::authorization {

NAMED_ENUM(AuthorizationTypes, std::int32_t, Unknown, Facebook)

struct LoginResultModel {
    // Whether the player is logged in with the network; what the backend made of that does not count.
    bool result = false;
    // The login was undone, because the backend did not get the last player's changes in time.
    bool is_last_player_unfinished = false;
};

// Whether a login may show the network's dialog.
enum class Dialog { Allowed, Never };

class IAuthorizationController {
public:
    virtual ~IAuthorizationController() = default;

    virtual ui_framework::values::IDynamicValueModelReadonly<accounts::LoginStatus>& LoginState() = 0;
    // When an attempt is already running, this waits for its result. A login for which another player has to be
    // finished ends when the person's own profile is there.
    virtual engine::Task<LoginResultModel> Login(Dialog dialog = Dialog::Allowed) = 0;
    // False after a login with the network, until the backend has signed in the same person. That may replace the
    // profile by one from another device.
    virtual bool IsKnownToBackend() const = 0;
    // Whether the profile on this device is the one with which the person goes on who has logged in last.
    virtual bool HasProfileArrived() const = 0;
    // Undoes a login that still waits for the last player to be finished.
    virtual void StopWaiting() = 0;
    virtual void Logout() = 0;
};

class LastPlayer;

class AuthorizationControllersFactory {
public:
    AuthorizationControllersFactory(app::library_modules::IMasterModuleController& registry,
                                    app::saving::ISaveProgress& saves, LastPlayer& last_player)
        : registry_(registry), saves_(saves), last_player_(last_player) {}

    // Null for an unknown type, and when a library module that it needs is not there.
    std::unique_ptr<IAuthorizationController> CreateAuthorizationController(AuthorizationTypes type) const;

private:
    app::library_modules::IMasterModuleController& registry_;
    app::saving::ISaveProgress& saves_;
    LastPlayer& last_player_;
};

class AuthorizationManager {
public:
    explicit AuthorizationManager(AuthorizationControllersFactory& factory) : factory_(factory) {}

    // Only the first call for a type counts.
    void RegisterAuthorizationMethod(AuthorizationTypes type);
    // Null for a type without a controller.
    IAuthorizationController* GetAuthorizationController(AuthorizationTypes type) const;

private:
    AuthorizationControllersFactory& factory_;
    std::map<AuthorizationTypes, std::unique_ptr<IAuthorizationController>> controllers_;
};
using IAuthorizationManager = AuthorizationManager;

} // namespace social::authorization
