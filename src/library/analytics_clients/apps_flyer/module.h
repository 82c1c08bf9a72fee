/*
 * Declares how the AppsFlyer module is put together. The builder starts from the config, lets its
 * setters override single values and gathers the connections to the SDK, the preferences and other
 * modules; then it validates them and creates the decorator. The controller drives this from the
 * shared parameters and afterwards publishes the module's ids. Objects passed by reference are not
 * owned and must outlive the module.
 */
#pragma once

#include "library/analytics_clients/apps_flyer/apps_flyer.h"
#include "library/analytics_clients/apps_flyer/config.h"

namespace apps_flyer {

class AppsFlyerBuilder final : public core::modules::ModuleBuilder<AppsFlyerBuilder, IAppsFlyerDecorator, Config> {
public:
    using Builder = AppsFlyerBuilder;

    // --- override the config, unless they are empty ---
    Builder& SetDevKey(std::string key) { return SetText(config_.dev_key, std::move(key)); }
    Builder& SetAppId(std::string id) { return SetText(config_.app_id, std::move(id)); }
    Builder& SetCurrencyCode(std::string code) { return SetText(config_.currency_code, std::move(code)); }
    Builder& SetAppVersion(std::string version) { return SetText(config_.app_version, std::move(version)); }
    // Without a value the config's setting stays, so a caller can pass on an optional without
    // looking into it.
    Builder& SetSdkDebugMode(std::optional<bool> is_on) {
        return is_on ? Set(config_.is_sdk_debug_mode, *is_on) : *this;
    }
    // Unlike the setters above, this one has no value that means "not set": each call replaces the
    // config's setting.
    Builder& SetNeedTrackUninstalls(bool is_needed) { return Set(config_.need_track_uninstalls, is_needed); }

    // --- its connections ---
    Builder& SetSdk(engine::outside::IAppsFlyerSdk& sdk) { return Set(connections_.sdk, &sdk); }
    // Only the address is kept, as in `SetSdk`. `Validation` demands both, and so both setters
    // must be called before the build.
    Builder& SetPreferences(engine::files::Preferences& kept) { return Set(connections_.preferences, &kept); }
    // Takes a function instead of the text, because the id may not be known yet when the module is
    // built. It is required only for `LaunchMode::AutoWithConditions`.
    Builder& SetDeviceUid(std::function<std::string()> get) { return Set(connections_.get_device_uid, std::move(get)); }
    Builder& SetManualConditions(std::function<bool()> hold) {
        return Set(connections_.manual_conditions, std::move(hold));
    }
    Builder& SetConversionDataSetter(std::function<void(const engine::Dictionary&)> setter) {
        return Set(connections_.conversion_data_setter, std::move(setter));
    }
    Builder& SetServerManager(std::shared_ptr<IRlvClientController> controller) {
        return Set(connections_.rlv_controller, std::move(controller));
    }
    Builder& SetObserverDataListener(std::shared_ptr<core::modules::ObserverDataListener> listener) {
        return Set(connections_.observer_data_listener, std::move(listener));
    }
    Builder& DEBUG_DisableStart(bool is_disabled) { return Set(connections_.disable_start, is_disabled); }

private:
    // An empty text leaves the setting as it is: with "A" in the config, `SetAppId("")` keeps "A"
    // and `SetAppId("B")` gives "B". A setting can therefore not be cleared in this way, and
    // `Validation` sees the config's value.
    Builder& SetText(std::string& setting, std::string text) {
        return text.empty() ? *this : Set(setting, std::move(text));
    }
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, module_version}; }
    bool Validation() const override;
    std::shared_ptr<IAppsFlyerDecorator> CreateModule(const core::modules::BuilderInfo& parts) override;

    // Copied into the decorator by `CreateModule`; the pointers in it still lead to the same
    // objects.
    Connections connections_;
};

// "personal_consent_wait" must be published before this module is initialized: without it the service starts before the
// player has been asked for consent.
class AppsflyerController final
    : public core::modules::ModuleControllerExtension<IAppsFlyerDecorator, AppsFlyerBuilder> {
public:
    explicit AppsflyerController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, module_tag) {}

    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override;
    std::vector<core::modules::ParameterKey> GetAvailableParameters() const override;

private:
    void OnInitModule(AppsFlyerBuilder& builder) override;
    void OnPostInitModule(IAppsFlyerDecorator& module) override;

    // Set only when the module was not yet initialized in `OnPostInitModule`. It is a member so
    // that the subscription lasts beyond that method.
    engine::Subscription initialised_;
};

} // namespace apps_flyer
