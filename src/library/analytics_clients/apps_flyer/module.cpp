/*
 * Builds the AppsFlyer module and ties it to the parameters that modules share through the
 * observer. The controller fills the builder from those parameters, `Validation` refuses
 * incomplete settings, and `CreateModule` makes the decorator and starts it unless the launch mode
 * is manual. Once the module is initialized, the controller publishes its ids for others. Some
 * parameters are read while the builder is filled, others only when the module asks for them.
 */
#include "library/analytics_clients/apps_flyer/module.h"

#include "library/analytics_clients/apps_flyer/decorator.h"
#include "library/core/runtime/errors.h"
#include "library/core/tasks/invoke_safe.h"

namespace apps_flyer {

using namespace core::modules;

bool AppsFlyerBuilder::Validation() const {
    // Throws at the first unmet need, so `return true` is reached only when all of them are met.
    // The tag leads the message, as in the tag followed by " AppId is null or empty".
    const auto need = [](bool is_there, const std::string& complaint) {
        if (!is_there) throw engine::ArgumentError(module_tag + (" " + complaint));
    };
    need(!config_.dev_key.empty(), "DevKey is null or empty");
    need(!config_.app_id.empty(), "AppId is null or empty");
    need(!config_.app_version.empty(), "AppVersion is null or empty");
    need(!config_.currency_code.empty(), "CurrencyCode is null or empty");
    // Only this launch mode needs the getter. The test is whether a function was set, not whether
    // it returns an id yet.
    need(config_.launch_mode != LaunchMode::AutoWithConditions || connections_.get_device_uid,
         "GetDeviceUid can't is null when set LaunchMode=(AutoWithConditions)");
    need(connections_.sdk && connections_.preferences, "needs SetSdk and SetPreferences before build");
    return true;
}

// The module receives copies of the config and the connections, so later calls of the builder's
// setters don't change it.
std::shared_ptr<IAppsFlyerDecorator> AppsFlyerBuilder::CreateModule(const BuilderInfo& parts) {
    const auto module = std::make_shared<AppsFlyerDecorator>(config_, connections_, parts.logger);
    switch (config_.launch_mode) {
        case LaunchMode::AutoWithConditions:
        case LaunchMode::Auto:
            // Exceptions are caught: a failed build would stop the modules that are initialized later, such as the
            // sign-in and the player's profile.
            core::tasks::InvokeSafe([&] {
                // If `Init` throws, `Start` is skipped, yet the module is still returned; callers
                // can ask `IsInited`.
                module->Init();
                module->Start();
            });
            return module;
        case LaunchMode::Manual:
            // Here the owner of the module has to call `Init` and `Start`.
            return module;
    }
    // Reached only by a number that is none of the named modes, since each case above returns.
    throw core::runtime::NotImplementationSwitchCaseEnum(config_.launch_mode);
}

std::vector<ParameterInfo> AppsflyerController::GetDependenciesParameters() const {
    constexpr auto optional = TypeParameter::Optional;
    return {keys::application_version,
            {keys::rlv_device_uid, optional},
            {keys::push_token, optional},
            {keys::personal_consent_wait, optional},
            keys::is_release};
}

std::vector<ParameterKey> AppsflyerController::GetAvailableParameters() const {
    // These are the two keys that `OnPostInitModule` sets; keep both places in step.
    return {keys::appsflyer_id, keys::appsflyer_app_id};
}

void AppsflyerController::OnInitModule(AppsFlyerBuilder& builder) {
    // The lambdas below refer to the observer itself, not to this local name, and are called after
    // this method has returned, so the observer must outlive the module. The version is read now,
    // but the device id on each call, so it may be published later.
    DynamicParametersObserver& shared = Observer();
    builder.SetAppVersion(shared.GetParameter(keys::application_version))
        .SetDeviceUid([&shared] { return shared.GetParameter(keys::rlv_device_uid); })
        .SetServerManager(std::dynamic_pointer_cast<IRlvClientController>(shared.GetParameter(keys::rlv_client)))
        .SetObserverDataListener(std::make_shared<ObserverDataListener>(shared))
        .SetConversionDataSetter(
            [&shared](const Dictionary& data) { shared.SetParameter(keys::conversion_data, data); })
        .SetManualConditions(shared.GetParameter(keys::personal_consent_wait));
    // The flag is inverted: a release gives `SetSdkDebugMode(false)`. Without the parameter the
    // config's own value stays.
    if (shared.IsExistParameter(keys::is_release)) builder.SetSdkDebugMode(!shared.GetParameter(keys::is_release));
}

// In the automatic modes `Init` has already run inside `CreateModule`, so a subscription made here
// could come too late; hence the question first. The callback refers to this controller and the
// module, and both must exist when it runs.
void AppsflyerController::OnPostInitModule(IAppsFlyerDecorator& module) {
    const auto publish = [this, &module] {
        Observer().SetParameter(keys::appsflyer_id, module.Id());
        Observer().SetParameter(keys::appsflyer_app_id, module.AppId());
    };
    if (module.IsInited())
        publish();
    else
        initialised_ = module.InitEvent.Subscribe(publish);
}

} // namespace apps_flyer
