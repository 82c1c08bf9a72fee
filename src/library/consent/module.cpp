/*
 * Builds the consent module from what the builder has gathered, and connects it to the other
 * modules. The controller fills the builder from shared parameters; the builder checks them, makes
 * the popup's presenter and the local storage, and hands both to the module with the parameters.
 * It then starts the pipeline or the check if the config says so. The published conditions look
 * the module up whenever they are asked.
 */
#include "library/consent/module.h"

#include "library/consent/state_machine.h"
#include "library/server/client/manager.h"

namespace consent {

namespace keys = core::modules::keys;
using core::modules::ParameterKey;
using popup::PopupProvider;

auto PersonalDataConsentBuilder::SetPopupProvider(std::function<popup::SceneObject*()> function) -> Builder& {
    return SetPopupProvider(std::make_shared<PopupProvider>(PopupProvider::Sources{.function = std::move(function)}));
}

auto PersonalDataConsentBuilder::SetPopupResourcesPath(std::string path) -> Builder& {
    return SetPopupProvider(std::make_shared<PopupProvider>(PopupProvider::Sources{.resource_path = std::move(path)}));
}

auto PersonalDataConsentBuilder::SetPrivacyPolicyUrl(std::string url) -> Builder& {
    if (!url.empty()) return Set(config_.privacy_policy_url, std::move(url));
    core::logging::StaticLogger::LogError(this, "SetPrivacyPolicyUrl", "PrivacyPolicyUrl is null or empty");
    return *this;
}

// Throws on the first thing missing and otherwise returns true. `CreateModule` uses the server
// manager without a check of its own, so it relies on this.
bool PersonalDataConsentBuilder::Validation() const {
    if (!parameters_.server_manager) throw engine::NullError("IRlvManager can't be null, use SetServerManager");
    if (!tracking_) throw engine::NullError("IAppTrackingTransparency can't be null, use SetAppTrackingTransparency");
    if (config_.privacy_policy_url.empty())
        throw engine::ArgumentError("PersonalDataConsentBuilder PrivacyPolicyUrl is null or empty");
    return true;
}

std::shared_ptr<IPersonalDataConsent> PersonalDataConsentBuilder::CreateModule(
    const core::modules::BuilderInfo& parts) {
    // The config's popup name counts only when no provider was set.
    if (!popup_provider_) SetPopupResourcesPath(config_.popup_name);
    const auto fallback = std::make_shared<PopupProvider>(PopupProvider::Sources{});
    // A provider of another class comes out of the cast as null and is skipped: it gets neither
    // logger nor resources from here. This has to happen before the presenter takes the provider
    // out of the builder.
    for (const auto& provider : {std::dynamic_pointer_cast<PopupProvider>(popup_provider_), fallback}) {
        if (!provider) continue;
        provider->SetLogger(parts.logger);
        provider->SetResources(resources_);
    }
    auto presenter = std::make_unique<popup::GdprViewPresenter>(std::exchange(popup_provider_, nullptr), fallback,
                                                                config_.privacy_policy_url, parts.logger);
    // Needs the device id from the server manager, so it must be made before the parameters are
    // moved into the module.
    LocalStorage storage(*parts.storage, parameters_.preferences,
                         parameters_.server_manager->Parameters().GetDeviceId(), parts.logger.get());

    // Copied rather than moved, because the config is still read below.
    parameters_.config = config_;
    // The exchanges leave the builder without parameters and tracking, so these must be set again
    // before another build.
    const auto module =
        std::make_shared<PersonalDataConsent>(std::exchange(parameters_, {}), std::move(storage), std::move(presenter),
                                              std::exchange(tracking_, nullptr), parts.logger);
    core::logging::IsInfo(parts.logger.get(), this).Log("PrivacyPolicyUrl=" + config_.privacy_policy_url);
    // The pipeline goes first: with both switches on, only its request is started here. With both
    // off, the caller has to start one.
    if (config_.auto_consent_pipeline)
        module->ConsentPipeline().StartRequest();
    else if (config_.auto_check_status)
        module->CheckStatus();
    return module;
}

PersonalDataConsentController::PersonalDataConsentController(core::modules::DynamicParametersObserver& observer)
    : ModuleControllerExtension(observer, Builder::module_tag) {
    // The condition keeps a reference to the observer, which must therefore outlive it. The module
    // is fetched at each call, so the condition can be published before there is one.
    const auto publish = [&observer](const auto& key, bool (*holds)(IPersonalDataConsent&)) {
        observer.SetParameter(key, [&observer, holds] {
            const auto module = observer.GetParameter<IPersonalDataConsent>();
            return module && holds(*module);
        });
    };
    publish(keys::consent_management_platform_wait,
            [](IPersonalDataConsent& module) { return module.ConsentManagementPlatform().IsConsentFormShowed(); });
    // True once the request is completed, whatever the player has answered.
    publish(keys::personal_consent_wait, [](IPersonalDataConsent& module) {
        return core::tasks::IsCompleted(module.ConsentPipeline().RequestState());
    });
    // False for a declined answer as well as for one that is still open.
    publish(keys::gdpr_apply_result, [](IPersonalDataConsent& module) {
        return module.ConsentPipeline().GetUserStatus(TypeRequest::Gdpr) == TypeUserStatus::Approved;
    });
}

std::vector<core::modules::ParameterInfo> PersonalDataConsentController::GetDependenciesParameters() const {
    return {ParameterKey(typeid(server::IRlvManager)), ParameterKey(typeid(firebase::IFirebaseWrapper)),
            ParameterKey(typeid(tracking::IAppTrackingTransparency))};
}

std::vector<ParameterKey> PersonalDataConsentController::GetAvailableParameters() const {
    return {keys::consent_management_platform_wait};
}

// A null server manager or tracking module is caught later by `Validation`; a null Firebase
// wrapper is let through.
void PersonalDataConsentController::OnInitModule(PersonalDataConsentBuilder& builder) {
    const auto& shared = Observer();
    builder.SetServerManager(shared.GetParameter<server::IRlvManager>())
        .SetFirebaseWrapper(shared.GetParameter<firebase::IFirebaseWrapper>())
        .SetAppTrackingTransparency(shared.GetParameter<tracking::IAppTrackingTransparency>())
        .SetResources(shared.GetParameter<engine::assets::Assets>());
}

} // namespace consent
