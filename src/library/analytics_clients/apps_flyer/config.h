#pragma once

#include "engine/files/preferences.h"
#include "engine/outside/apps_flyer.h"
#include "library/core/modules/module_controller.h"
#include "library/core/modules/observer_data_listener.h"

namespace server {
class IRlvManager;
}

namespace apps_flyer {

constexpr const char *module_tag = "AppsFlyer", *module_version = "1.27.2", *default_currency = "USD";

NAMED_ENUM(LaunchMode, std::int32_t, AutoWithConditions, Manual, Auto)

struct Config : core::modules::BaseConfig {
    LaunchMode launch_mode = LaunchMode::AutoWithConditions;
    // `dev_key` is a secret: it may not be logged.
    std::string dev_key, app_id;
    std::string currency_code = default_currency;
    // Ignored on Android.
    bool ios_sandbox_mode = false;
    bool is_sdk_debug_mode = false;
    bool need_track_uninstalls = false;
    std::string app_version;

    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("launch_mode", &Config::launch_mode);
        type.Field("dev_key", &Config::dev_key);
        type.Field("app_id", &Config::app_id);
        type.Field("currency_code", &Config::currency_code);
        type.Field("ios_sandbox_mode", &Config::ios_sandbox_mode);
        type.Field("is_sdk_debug_mode", &Config::is_sdk_debug_mode);
        type.Field("need_track_uninstalls", &Config::need_track_uninstalls);
        type.Field("app_version", &Config::app_version);
    }
};

using IRlvClientController = core::modules::ModuleController<server::IRlvManager>;

// What the module is connected to when it is built. Only `sdk` and `preferences` are required.
struct Connections {
    engine::outside::IAppsFlyerSdk* sdk = nullptr;
    engine::files::Preferences* preferences = nullptr;
    std::function<std::string()> get_device_uid;
    // The module starts only after this has returned true once.
    std::function<bool()> manual_conditions;
    std::function<void(const engine::Dictionary&)> conversion_data_setter;
    std::shared_ptr<IRlvClientController> rlv_controller;
    // Delivers the push token, by which uninstalls are tracked.
    std::shared_ptr<core::modules::ObserverDataListener> observer_data_listener;
    bool disable_start = false;
};

} // namespace apps_flyer
