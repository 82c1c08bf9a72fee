#pragma once

#include "library/accounts/login_base.h"

namespace accounts::facebook_login {

struct Config : LoginBaseConfig {
    // Whether the network hears of it when the game comes back from the background during a login.
    bool activate_app_when_unpause = true;
    std::vector<std::string> read_permissions{"public_profile", "email"};
    // Width and height of the player's picture, in pixels.
    int avatar_quality = 256;

    static void Describe(auto& type) {
        type.template Base<LoginBaseConfig>();
        type.Field("activate_app_when_unpause", &Config::activate_app_when_unpause);
        type.Field("read_permissions", &Config::read_permissions);
        type.Field("avatar_quality", &Config::avatar_quality);
    }
};

} // namespace accounts::facebook_login
