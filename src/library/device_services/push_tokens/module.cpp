/*
 * Builds the push token module and passes its tokens on to the other modules. The builder chooses
 * a provider, logs the settings and may start the first request; the controller supplies the
 * builder's listener beforehand and publishes the tokens afterwards.
 */
#include "library/device_services/push_tokens/module.h"

#include "library/device_services/push_tokens/providers.h"

namespace device_services::push_tokens {

using namespace core::modules;

std::unique_ptr<IPushTokenProvider> PushTokensBuilder::CreateProvider(Logger logger) const {
    // The fake wins even when a real messaging service has been set.
    if (config_.fake_fcm)
        return std::make_unique<FakeFirebaseMessagingPushTokenProvider>(config_.fake_fcm_token_success);
    if (!messaging_ || !shared_) return std::make_unique<UnknownPlatformTokenProvider>(std::move(logger));
    return std::make_unique<FirebaseMessagingPushTokenProvider>(*messaging_, shared_, std::move(logger));
}

std::shared_ptr<IPushTokens> PushTokensBuilder::CreateModule(const BuilderInfo& parts) {
    auto provider = CreateProvider(parts.logger);
    core::logging::LogBuilder(core::logging::IsDebug(parts.logger.get(), this))
        .AddNode("PushTokens init info:")
        .AddNode("ModuleVersion", GetModuleInfo().version)
        .AddNode("DebugMode", config_.debug_mode)
        .AddNode("AutoCollect", config_.auto_collect)
        .AddNode("FakeFCM", config_.fake_fcm)
        .AddNode("FakeFCMTokenSuccess", config_.fake_fcm_token_success)
        .AddNode("Push Token provider type", *provider)
        .Build();
    // The provider is moved away here, so the log above has to come first.
    const auto module = std::make_shared<IPushTokens>(std::move(provider), parts.logger);
    // Nobody waits for this request; its coroutine keeps the module alive by itself.
    if (config_.auto_collect) module->GetPushTokenAsync().Detach();
    return module;
}

std::vector<ParameterInfo> PushTokensController::GetDependenciesParameters() const {
    return {{typeid(firebase::IFirebaseWrapper), TypeParameter::Optional}};
}

std::vector<ParameterKey> PushTokensController::GetAvailableParameters() const { return {keys::push_token}; }

void PushTokensController::OnInitModule(PushTokensBuilder& builder) {
    // Without this listener CreateProvider would fall back to the provider for unknown platforms.
    builder.SetObserverDataListener(std::make_shared<ObserverDataListener>(Observer()));
}

void PushTokensController::OnPostInitModule(IPushTokens& module) {
    tokens_ = module.PushTokenObtained.Subscribe(this, &PushTokensController::Publish);
    // The request started in CreateModule may have ended before the subscription, and its event
    // would then have been missed.
    Publish(module.PushToken());
}

void PushTokensController::Publish(const std::string& token) {
    // The event is also raised with an empty token, which must not be published as a parameter.
    if (!token.empty()) Observer().SetParameter(keys::push_token, token);
}

} // namespace device_services::push_tokens
