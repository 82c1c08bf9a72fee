/*
 * Gathers what the consent module needs, through setters that can be chained, and offers a
 * controller that fills the builder from shared parameters. Setters write either to the
 * parameters, which are handed over at the build, or to the config, whose values they replace.
 * Where two setters write the same field, the last call wins.
 */
#pragma once

#include "library/consent/config.h"
#include "library/consent/personal_data_consent.h"
#include "library/consent/tracking/tracking.h"
#include "library/core/modules/module_controller.h"

namespace consent {

// The build throws without a backend client, a tracking module or the address of the privacy policy.
class PersonalDataConsentBuilder final
    : public core::modules::ModuleBuilder<PersonalDataConsentBuilder, IPersonalDataConsent, Config> {
public:
    using Builder = PersonalDataConsentBuilder;
    static constexpr const char* module_tag = "PersonalDataConsent";

    // --- what it works with ---
    Builder& SetServerManager(std::shared_ptr<server::IRlvManager> client) {
        return Set(parameters_.server_manager, std::move(client));
    }
    Builder& SetAppTrackingTransparency(std::shared_ptr<tracking::IAppTrackingTransparency> module) {
        return Set(tracking_, std::move(module));
    }
    Builder& SetFirebaseWrapper(std::shared_ptr<firebase::IFirebaseWrapper> module) {
        return Set(parameters_.firebase.module, std::move(module));
    }
    // Only the address is kept here and passed on to the module, so the analytics object must
    // outlive both. The same goes for the consent form and the preferences below.
    Builder& SetFirebaseAnalytics(engine::outside::IFirebaseAnalytics& analytics) {
        return Set(parameters_.firebase.analytics, &analytics);
    }
    Builder& SetConsentForm(engine::outside::IConsentForm& form) { return Set(parameters_.form, &form); }
    // Goes before the settings in the config, which apply only while none are set here.
    Builder& SetUmpConsentSettings(platform::UmpConsentSettings settings) {
        return Set(parameters_.ump_consent_settings, std::optional(std::move(settings)));
    }
    Builder& SetPreferences(engine::files::Preferences& preferences) {
        return Set(parameters_.preferences, &preferences);
    }
    // The mock's answer replaces the stored flag only when it has a value.
    Builder& SetMock(std::shared_ptr<IMockProvider> mock) { return Set(parameters_.mock_provider, std::move(mock)); }

    // --- the popup ---
    Builder& SetViewData(popup::LocalizedViewData texts) {
        return Set(parameters_.view_data, std::optional(std::move(texts)));
    }
    // Handed on to popup providers of the class `PopupProvider`, the fallback among them.
    Builder& SetResources(std::shared_ptr<engine::assets::Assets> resources) {
        return Set(resources_, std::move(resources));
    }
    Builder& SetPopupProvider(std::shared_ptr<popup::IPopupProvider> provider) {
        return Set(popup_provider_, std::move(provider));
    }
    // This and the path below each wrap their source in a new provider, and so replace one set
    // earlier.
    Builder& SetPopupProvider(std::function<popup::SceneObject*()> function);
    Builder& SetPopupResourcesPath(std::string path);

    // --- in place of what the config says ---
    // Any version above 2 becomes 3, any other 2.
    Builder& SetProtocolVersion(int version) { return Set(config_.protocol_version, version > 2 ? 3 : 2); }
    // An empty address is logged as an error, and changes nothing.
    Builder& SetPrivacyPolicyUrl(std::string url);
    // Has no effect at the build while the config's automatic pipeline is on, which is the
    // default.
    Builder& SetAutoCheckStatus(bool is_on) { return Set(config_.auto_check_status, is_on); }
    Builder& SetTimeoutCheckStatus(int seconds) { return Set(config_.timeout_check_status, seconds); }
    // Counts only when the config turns `use_application_language` off; by default the device's
    // language is used, and this call doesn't change that.
    Builder& SetLanguage(engine::device::Language language) { return Set(config_.language, language); }
    Builder& SetShowPopupOnDeclineStatus(bool is_on) { return Set(config_.is_show_popup_on_decline, is_on); }
    Builder& SetCanDelete(bool can_delete) { return Set(config_.can_delete, can_delete); }

private:
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, "3.5.0"}; }
    bool Validation() const override;
    // Moves the parameters, the tracking module and the popup provider out of the builder, but
    // leaves the config and the resources in it.
    std::shared_ptr<IPersonalDataConsent> CreateModule(const core::modules::BuilderInfo& parts) override;

    // Its own config stays at the defaults until `CreateModule` copies the builder's into it.
    ModuleParameters parameters_;
    std::shared_ptr<tracking::IAppTrackingTransparency> tracking_;
    // May be null: the build then makes a provider from the config's popup name.
    std::shared_ptr<popup::IPopupProvider> popup_provider_;
    std::shared_ptr<engine::assets::Assets> resources_;
};

// Publishes the conditions that other modules wait for as soon as it is made. They are false until the module is there.
class PersonalDataConsentController final
    : public core::modules::ModuleControllerExtension<IPersonalDataConsent, PersonalDataConsentBuilder> {
public:
    // Keeps using the observer in the published conditions, so it must live as long as they can be
    // asked.
    explicit PersonalDataConsentController(core::modules::DynamicParametersObserver& observer);

    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override;
    std::vector<core::modules::ParameterKey> GetAvailableParameters() const override;

private:
    void OnInitModule(PersonalDataConsentBuilder& builder) override;
};

} // namespace consent
