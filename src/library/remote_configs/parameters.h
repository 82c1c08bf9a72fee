// The settings and the log that all parts of the remote configs share.
#pragma once

#include "library/core/modules/module_config.h"

namespace remote_configs {

// The families of configs. Base ones need no sign-in, dynamic ones do and know of A/B tests, static ones are files, and
// local ones never leave the device.
NAMED_ENUM(TypeConfig, std::int32_t, Local, Base, Static, Dynamic)

inline constexpr const char* module_tag = "GeneralConfigs";

struct Config : core::modules::BaseConfig {
    static constexpr int default_global_timeout = 15, max_timeout = 90;

    int request_global_timeout = default_global_timeout; // seconds
    // Whether a cached copy is valid only if the server has sent or confirmed it under the running version of the game.
    bool validation_cache_on_app_version_changed = true;

    Config() { logger_filter_state = core::logging::FilterState::Critical; }
    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("request_global_timeout", &Config::request_global_timeout);
        type.Field("validation_cache_on_app_version_changed", &Config::validation_cache_on_app_version_changed);
    }
};

struct GeneralConfigParameters {
    Config config;
    // How long requests for configs are collected into one. Below 100 ms they are sent in the next frame.
    int sending_delay_in_ms = 99;
    std::optional<std::string> app_version;

    int GlobalTimeoutInSec() const;
    // `app_version` or, when that is not set, the version that the engine knows.
    std::string GetAppVersion() const;
    // `nullopt` when cached copies are valid under any version.
    std::optional<std::string> GetAppVersionForCacheValidation() const;
    std::string ToString() const;
};

// How a request for the configs of one family ended.
struct LoadStatusArgs {
    std::string type; // "base", "static" or "dynamic"
    std::string request_type;
    std::string url;
    std::int64_t network_response_code = 0, server_response_code = -1;
    std::string error;

    std::string ToString() const;
    static void Describe(auto& type) {
        type.Field("Type", &LoadStatusArgs::type);
        type.Field("RequestType", &LoadStatusArgs::request_type);
        type.Field("Url", &LoadStatusArgs::url);
        type.Field("NetworkResponseCode", &LoadStatusArgs::network_response_code);
        type.Field("ServerResponseCode", &LoadStatusArgs::server_response_code);
        type.Field("Error", &LoadStatusArgs::error);
    }
};

// The log of this library. Other modules ask for configs before this module is built; what is logged by then waits for
// the module's logger.
struct DebugLogger {
    static core::logging::ILogging* GetLogger();
    // The module sets its logger when it is built, and null when it ends.
    static void SetLogger(std::shared_ptr<core::logging::ILogging> logger);
};
core::logging::LoggerFacade LogAt(core::logging::TypeLog level, core::logging::LogName sender = {},
                                  core::logging::LogName tag = {});

// The present time in the form in which this library saves times: whole seconds since 1970, in UTC.
std::uint32_t SecondsFromUnixEra();

} // namespace remote_configs
