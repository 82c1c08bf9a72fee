// The game's one door to the ways of signing in. Each couples a network's login to the backend's sign-in, by which the
// player finds the same progress on every device.
#pragma once

#include "game/app/api/library_modules.h"
#include "library/accounts/login_status.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace social::authorization {

NAMED_ENUM(AuthorizationTypes, std::int32_t, Unknown, Facebook)

struct LoginResultModel {
    // Whether the player is logged in with the network; what the backend made of that does not count.
    bool result = false;
};

// Whether a login may show the network's dialog.
enum class Dialog { Allowed, Never };

class IAuthorizationController {
public:
    virtual ~IAuthorizationController() = default;

    virtual ui_framework::values::IDynamicValueModelReadonly<accounts::LoginStatus>& LoginState() = 0;
    // When an attempt is already running, this waits for its result.
    virtual engine::Task<LoginResultModel> Login(Dialog dialog = Dialog::Allowed) = 0;
    // False after a login with the network, until the backend has signed in the same person. That may replace the
    // profile by one from another device.
    virtual bool IsKnownToBackend() const = 0;
    virtual void Logout() = 0;
};

class AuthorizationControllersFactory {
public:
    explicit AuthorizationControllersFactory(app::library_modules::IMasterModuleController& registry)
        : registry_(registry) {}

    // Null for an unknown type, and when a library module that it needs is not there.
    std::unique_ptr<IAuthorizationController> CreateAuthorizationController(AuthorizationTypes type) const;

private:
    app::library_modules::IMasterModuleController& registry_;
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
