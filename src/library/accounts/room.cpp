/*
 * Makes the accounts library known to the program: two module configs become types, and the login
 * manager's and Facebook's controllers become modules, in that order.
 */
#include "library/accounts/room.h"

#include "library/accounts/facebook_login/module.h"
#include "library/accounts/login_manager.h"
#include "library/core/modules/catalogue.h"

namespace accounts {

void RegisterTypes(engine::TypeList& types) {
    types.Add<core::modules::ModuleConfig<Config>, core::modules::ModuleConfig<facebook_login::Config>>();
}

void RegisterServices(engine::Container& services) {
    core::modules::AddModule<LoginManagerController>(services);
    core::modules::AddModule<facebook_login::FacebookController>(services);
}

} // namespace accounts
