// The settings that all parts of the remote configs share, and their log.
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
    // A cached copy counts only when the server has sent or confirmed it under the running version.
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
    // How long requests for configs are collected. Below 100 they go out in the next frame.
    int sending_delay_in_ms = 99;
    std::optional<std::string> app_version;

    int GlobalTimeoutInSec() const;
    // The engine's when none is set.
    std::string GetAppVersion() const;
    // None when cached copies are good for any version.
    std::optional<std::string> GetAppVersionForCacheValidation() const;
    std::string ToString() const;
};

// How a request of a family ended.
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

// The log of this library. Configs are asked for before the module is built: those lines wait for its logger.
struct DebugLogger {
    static core::logging::ILogging* GetLogger();
    // Null when the module ends.
    static void SetLogger(std::shared_ptr<core::logging::ILogging> logger);
};
core::logging::LoggerFacade LogAt(core::logging::TypeLog level, core::logging::LogName sender = {},
                                  core::logging::LogName tag = {});

// Every time that this library saves.
std::uint32_t SecondsFromUnixEra();

} // namespace remote_configs
