// The client's configuration, which lies among the content in `SubmodulesConfigs/UlVOClient`.
#pragma once

#include "library/analytics_clients/ulvo/basics/constants.h"
#include "library/core/modules/module_config.h"
#include "library/core/serialize/nullable_serialize_any.h"

namespace ulvo {

NAMED_ENUM(ServerType, std::int32_t, Test, Live)

// The data asset "UlVOClientConfig".
struct Config : core::modules::BaseConfig {
    Config() { logger_filter_state = core::logging::FilterState::Critical; }

    ServerType server_type = ServerType::Live;
    // Both in seconds. The pause is added to each of the sender's own pauses, and is at least 1.
    std::int32_t min_pause_between_send_requests = 0;
    std::int32_t session_timeout = UMDConstant::DefaultSessionTimeout;
    std::string app_id, app_version, platform;
    core::serialize::NullableSerializeAny<bool> is_test{false, true};

    bool DetailedLogOfEventPackageBeforeSend() const { return logger_filter_state == core::logging::FilterState::Full; }
    std::optional<bool> GetIsTest() const { return is_test.HasValue() ? std::optional(is_test.Value()) : std::nullopt; }

    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("ServerType", &Config::server_type);
        type.Field("MinPauseBetweenSendRequests", &Config::min_pause_between_send_requests);
        type.Field("SessionTimeout", &Config::session_timeout);
        type.Field("AppId", &Config::app_id);
        type.Field("AppVersion", &Config::app_version);
        type.Field("Platform", &Config::platform);
        type.Field("IsTest", &Config::is_test);
    }
};

// Settings that were agreed with those who run the collector. None of them may be logged.
struct UMDSettings {
    // The packaged JSON text that holds the settings.
    static constexpr const char* resource = "SubmodulesConfigs/UlVOClient/Settings";

    // The collector's addresses, without a slash at the end.
    std::string server_url_test, server_url_live;
    // The parts of the key that scrambles the saved queue. A queue that was saved with one key can't be read with
    // another.
    std::vector<std::string> queue_key;
    // The parts of the secret that signs events, in Base64.
    std::vector<std::string> signing_secret;

    static void Describe(auto& type) {
        type.Field("server_url_test", &UMDSettings::server_url_test);
        type.Field("server_url_live", &UMDSettings::server_url_live);
        type.Field("queue_key", &UMDSettings::queue_key);
        type.Field("signing_secret", &UMDSettings::signing_secret);
    }
};

} // namespace ulvo
