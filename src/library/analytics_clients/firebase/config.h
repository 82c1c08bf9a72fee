#pragma once

#include "library/core/modules/module_config.h"

namespace firebase {

struct Config : core::modules::BaseConfig {
    bool crashlytics_enable = true;
    // The time-out of one attempt, in seconds; below 1 there is no time-out.
    int timeout = -1;
    bool auto_start = true;
    bool need_restart = true;
    // How often a failed attempt is repeated; below 0 there is no limit.
    int restart_attempts = -1;

    // Replaces Firebase by a fake, to test the game with a slow or failing start.
    bool fake_firebase = false;
    int fake_firebase_init_time_secs = 30;
    bool fake_firebase_init_result_success = true;
    // `fake_fcm` and `fake_fcm_token_success` are not used: the push-token module has its own settings.
    bool fake_fcm = false;
    bool fake_fcm_token_success = true;

    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("crashlytics_enable", &Config::crashlytics_enable);
        type.Field("timeout", &Config::timeout);
        type.Field("auto_start", &Config::auto_start);
        type.Field("need_restart", &Config::need_restart);
        type.Field("restart_attempts", &Config::restart_attempts);
        type.Field("fake_firebase", &Config::fake_firebase);
        type.Field("fake_firebase_init_time_secs", &Config::fake_firebase_init_time_secs);
        type.Field("fake_firebase_init_result_success", &Config::fake_firebase_init_result_success);
        type.Field("fake_fcm", &Config::fake_fcm);
        type.Field("fake_fcm_token_success", &Config::fake_fcm_token_success);
    }
};

} // namespace firebase
