// How the consent module is set up: by its config asset, and by its builder.
#pragma once

#include "engine/device/device.h"
#include "library/consent/platform/consent_platform.h"
#include "library/consent/platform/iab_strings.h"
#include "library/consent/popup/provider.h"
#include "library/consent/popup/view_texts.h"
#include "library/core/modules/module_config.h"

namespace server {
class IRlvManager;
}

namespace consent {

struct Config : core::modules::BaseConfig {
    // Version 2 asks the backend only while no answer is stored, version 3 at every check. With any other version the
    // check never ends.
    int protocol_version = 2;
    std::string privacy_policy_url = "https://www.numbergrove.invalid/privacy";
    // The language in which the backend is asked for the popup's texts: the device's, or the one named here.
    bool use_application_language = true;
    engine::device::Language language{};
    // How many seconds the backend has to answer.
    int timeout_check_status = 5;
    bool can_delete = false;
    // A player who has declined is asked again at every check.
    bool is_show_popup_on_decline = true;
    // What begins as soon as the module is built: the whole pipeline, or else the check alone.
    bool auto_consent_pipeline = true, auto_check_status = true;
    std::string popup_name = popup::default_popup_path;
    platform::UmpConsentSettings ump_consent_settings;

    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("protocol_version", &Config::protocol_version);
        type.Field("privacy_policy_url", &Config::privacy_policy_url);
        type.Field("use_application_language", &Config::use_application_language);
        type.Field("language", &Config::language);
        type.Field("timeout_check_status", &Config::timeout_check_status);
        type.Field("can_delete", &Config::can_delete);
        type.Field("is_show_popup_on_decline", &Config::is_show_popup_on_decline);
        type.Field("auto_check_status", &Config::auto_check_status);
        type.Field("auto_consent_pipeline", &Config::auto_consent_pipeline);
        type.Field("popup_name", &Config::popup_name);
        type.Field("ump_consent_settings", &Config::ump_consent_settings);
    }
};

// For tests.
class IMockProvider {
public:
    virtual ~IMockProvider() = default;
    // A value replaces the stored flag; none leaves it in force.
    virtual std::optional<bool> IsConsentRequired() const = 0;
};

struct ModuleParameters {
    Config config;
    std::shared_ptr<server::IRlvManager> server_manager;

    // --- optional ---
    std::optional<platform::UmpConsentSettings> ump_consent_settings;
    engine::outside::IConsentForm* form = nullptr;
    engine::files::Preferences* preferences = nullptr;
    platform::IabStringsSender::Firebase firebase;
    // The popup's texts when the backend has sent none.
    std::optional<popup::LocalizedViewData> view_data;
    std::shared_ptr<IMockProvider> mock_provider;

    engine::device::Language Language() const {
        return config.use_application_language ? engine::device::SystemLanguage() : config.language;
    }
    platform::UmpConsentSettings GetUmpConsentSettings() const {
        return ump_consent_settings.value_or(config.ump_consent_settings);
    }
};

} // namespace consent
