// The settings of the backend client: `SubmodulesConfigs/RlvClient/RlvClientConfig`.
#pragma once

#include "library/core/modules/module_config.h"
#include "library/core/runtime/platform.h"
#include "library/core/serialize/nullable_serialize_any.h"
#include "library/server/http/request_settings.h"

namespace server {

// The attribution services whose id must be known before a sign-in. The flag `Adjust` has no effect.
NAMED_FLAGS(AuthorizeAnalyticId, std::int32_t, None = 0, Appsflyer = 1, Adjust = 2)

struct Config : core::modules::BaseConfig {
    static constexpr std::int32_t DefaultLifeTimeAuthorizeData = 86400;

    std::string server_url;
    // What the backend calls this application.
    std::string app_server_domain_name;
    std::int32_t app_version_code = 1;
    std::string physical_platform{core::runtime::CommonInfo::physical_platform};
    std::string app_version{engine::device::application_version};
    std::string platform{core::runtime::CommonInfo::platform};
    // Whether every attempt of every request is written to the log, at its lowest levels.
    bool active_analytic = true;
    // How long a session is used by later starts. With 0 every start signs in anew, with less none does.
    std::int32_t life_time_authorize_data_in_sec = DefaultLifeTimeAuthorizeData;
    // Whether the first start after a removal was requested calls the removal off.
    bool cancel_remove_user_profile = false;
    std::int32_t ntp_timeout = 5;
    http::RequestSettings request_settings;
    core::serialize::NullableSerializeAny<bool> is_first_authorize;
    bool sand_box_authorize = false;
    AuthorizeAnalyticId authorize_analytic_id = AuthorizeAnalyticId::Appsflyer;
    bool update_sid_after_change_device = true;

    // The public time server; without one only the backend tells the time.
    std::string ntp_host;
    std::int32_t ntp_port = 123;
    // The secret shared with the backend which proves that a removal comes from the application. Without it no profile
    // can be removed.
    std::string remove_profile_secret;

    // Fills in the platforms and the version where they are empty.
    void SetDefault();
    // The names of what the client can't do without.
    std::vector<std::string> MissingFields() const;

    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("ServerUrl", &Config::server_url);
        type.Field("AppServerDomainName", &Config::app_server_domain_name);
        type.Field("AppVersionCode", &Config::app_version_code);
        type.Field("PhysicalPlatform", &Config::physical_platform);
        type.Field("AppVersion", &Config::app_version);
        type.Field("Platform", &Config::platform);
        type.Field("ActiveAnalytic", &Config::active_analytic);
        type.Field("LifeTimeAuthorizeDataInSec", &Config::life_time_authorize_data_in_sec);
        type.Field("CancelRemoveUserProfile", &Config::cancel_remove_user_profile);
        type.Field("NtpTimeout", &Config::ntp_timeout);
        type.Field("RequestSettings", &Config::request_settings);
        type.Field("IsFirstAuthorize", &Config::is_first_authorize);
        type.Field("SandBoxAuthorize", &Config::sand_box_authorize);
        type.Field("AuthorizeAnalyticId", &Config::authorize_analytic_id);
        type.Field("UpdateSidAfterChangeDevice", &Config::update_sid_after_change_device);
        type.Field("NtpHost", &Config::ntp_host);
        type.Field("NtpPort", &Config::ntp_port);
        type.Field("RemoveProfileSecret", &Config::remove_profile_secret);
    }
};

} // namespace server
