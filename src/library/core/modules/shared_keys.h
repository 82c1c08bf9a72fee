// Every key that library modules share, with the kind of its value and who publishes it. The names are part of configs
// and of what servers send: they stay as they are.
#pragma once

#include "library/core/modules/dynamic_parameters.h"
#include "library/core/modules/parameters.h"

namespace core::modules {

class IModuleController;

namespace keys {

using Text = std::string;
using Condition = std::function<bool()>;
using ConfigGetter = std::function<std::shared_ptr<IConfigControl>(const Text& config_name)>;

// --- the game, before any module begins ---
inline constexpr SharedKey<Text> project_uid{"project_uid"};
inline constexpr SharedKey<std::int32_t> session_number{"session_number"};
inline constexpr SharedKey<Text> application_version{"application_version"};
inline constexpr SharedKey<std::int32_t> application_version_code{"application_version_code"};
inline constexpr SharedKey<Text> application_platform{"application_platform"};
inline constexpr SharedKey<Text> server_platform{"server_platform"};
// Whether modules scramble their files.
inline constexpr SharedKey<bool> data_crypt{"data_crypt"};
inline constexpr SharedKey<std::shared_ptr<logging::ILogging>> logger{"logger"};

// --- StartConfiguration; the game may set them first ---
inline constexpr SharedKey<bool> is_release{"is_release"};
inline constexpr SharedKey<Text> server_url{"server_url"};
// For one module alone there is its id with "_logger_filter_state" after it, a number.
inline constexpr SharedKey<logging::FilterState> logger_filter_state{"logger_filter_state"};

// --- DeviceInfo, SharingDeviceId, PushTokens ---
inline constexpr SharedKey<Text> static_device_id{"static_device_id"};
inline constexpr SharedKey<std::vector<Text>> sharing_device_ids{"sharing_device_ids"};
inline constexpr SharedKey<Text> push_token{"push_token"};

// --- RlvClient, the client of the game's server ---
inline constexpr SharedKey<Text> rlv_device_uid{"rlv_device_uid"};
inline constexpr SharedKey<Text> rlv_user_id{"rlv_user_id"};
inline constexpr SharedKey<Text> rlv_email{"rlv_email"};

// --- GeneralConfigs; the first as soon as there is a controller ---
inline constexpr SharedKey<ConfigGetter> base_config_getter{"GeneralConfigs_get_base_config_parameters"};
inline constexpr SharedKey<ConfigGetter> dynamic_config_getter{"GeneralConfigs_get_dynamic_config_parameters"};
inline constexpr SharedKey<ConfigGetter> static_config_getter{"GeneralConfigs_get_static_config_parameters"};

// --- PersonalDataConsent and TrackingTransparency, as soon as there is a controller ---
inline constexpr SharedKey<Condition> personal_consent_wait{"personal_consent_wait"};
inline constexpr SharedKey<Condition> consent_management_platform_wait{"consent_management_platform_wait"};
inline constexpr SharedKey<Condition> gdpr_apply_result{"gdpr_apply_result"};
inline constexpr SharedKey<Condition> app_tracking_transparency_wait{"app_tracking_transparency_wait"};
inline constexpr SharedKey<Text> identifier_for_advertisers{"identifier_for_advertisers"};

// --- SystemHelper ---
inline constexpr SharedKey<std::function<bool(const Text& package)>> application_install_checker{
    "system_helper_application_install_checker"};
inline constexpr SharedKey<std::shared_ptr<Parameters>> system_info{"system_helper_system_info"};

// --- AppsFlyer, UlVOClient, StoreServices ---
inline constexpr SharedKey<Text> appsflyer_id{"appsflyer_id"};
inline constexpr SharedKey<Text> appsflyer_app_id{"appsflyer_app_id"};
inline constexpr SharedKey<Dictionary> conversion_data{"conversion_data"};
inline constexpr SharedKey<std::function<void(const Text& event, const Dictionary& parameters)>> ulvo_send_method{
    "UlvoClient_send_method"};
inline constexpr SharedKey<Value> play_pass_status{"play_pass_status"};

// --- the game, for one module, where it wants something else than the default ---
inline constexpr SharedKey<Text> rlv_server_domain{"rlv_server_domain"};
inline constexpr SharedKey<Text> adjust_id{"adjust_id"};
inline constexpr SharedKey<Text> ulvo_app_id{"UlvoClient_app_id"};
inline constexpr SharedKey<bool> diagnostics_is_debug{"DiagnosticCenter_is_debug"};
inline constexpr SharedKey<Text> diagnostics_config_name{"DiagnosticCenter_internal_config_name"};
inline constexpr SharedKey<Text> reports_project_uid{"reports_project_uid"};
inline constexpr SharedKey<Text> reports_server_url{"reports_server_url"};
inline constexpr SharedKey<std::function<Text()>> cross_promo_donor_campaign{"cross_promo_donor_campaign_func"};
// Any key that holds this text: an analytics service as name, log, run and stop.
inline constexpr SharedKey<engine::List> analytic_parameters{"AnalyticServices_analytic_parameters"};

// --- the registry: each controller under the id of its module, each module under its type ---
using Controller = std::shared_ptr<IModuleController>;
inline constexpr SharedKey<Controller> general_configs{"GeneralConfigs"};
inline constexpr SharedKey<Controller> rlv_client{"RlvClient"};
inline constexpr SharedKey<Controller> appsflyer{"AppsFlyer"};

} // namespace keys
} // namespace core::modules
