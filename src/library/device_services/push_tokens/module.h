/*
 * Settings, builder and controller that make push tokens available as a module. The controller
 * hands the builder a listener, the builder picks a provider from the settings and the services it
 * holds, and the controller then publishes what the module obtains. Whatever the builder is to use
 * has to be set before CreateModule runs, because the provider is chosen there once.
 */
#pragma once

#include "engine/outside/firebase.h"
#include "library/core/modules/module_controller.h"
#include "library/core/modules/observer_data_listener.h"
#include "library/device_services/push_tokens/push_tokens.h"

namespace device_services::push_tokens {

struct Config : core::modules::BaseConfig {
    // When off, no token is requested until someone calls GetPushTokenAsync on the module.
    bool auto_collect = true;
    // These two settings are for the plug-in of another store; the key is the path of a packaged text.
    bool debug_mode = false;
    std::string amazon_api_key;
    // To try the game without the messaging service.
    bool fake_fcm = false;
    // Read only by the fake provider. With false each of its requests throws, which the module
    // takes as a reason to retry.
    bool fake_fcm_token_success = true;

    // The strings are the names used in the settings data, so a member can be renamed freely but
    // its string cannot.
    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("auto_collect", &Config::auto_collect);
        type.Field("debug_mode", &Config::debug_mode);
        type.Field("amazon_api_key", &Config::amazon_api_key);
        type.Field("fake_fcm", &Config::fake_fcm);
        type.Field("fake_fcm_token_success", &Config::fake_fcm_token_success);
    }
};

// CreateProvider looks at fake_fcm first, then at messaging_ and shared_, which must both be set
// for Firebase.
class PushTokensBuilder final : public core::modules::ModuleBuilder<PushTokensBuilder, IPushTokens, Config> {
public:
    static constexpr const char* module_tag = "PushTokens";

    PushTokensBuilder& SetDebugMode(bool is_on) { return Set(config_.debug_mode, is_on); }
    PushTokensBuilder& SetAutoCollect(bool is_on) { return Set(config_.auto_collect, is_on); }
    PushTokensBuilder& SetFakeFCM(bool is_on) { return Set(config_.fake_fcm, is_on); }
    PushTokensBuilder& SetFakeFCMTokenSuccess(bool succeeds) { return Set(config_.fake_fcm_token_success, succeeds); }
    // Without a messaging service and a listener, the platform counts as one that has no push messages.
    PushTokensBuilder& SetMessaging(engine::outside::IFirebaseMessaging& service) { return Set(messaging_, &service); }
    PushTokensBuilder& SetObserverDataListener(std::shared_ptr<core::modules::ObserverDataListener> listener) {
        return Set(shared_, std::move(listener));
    }

private:
    // The version is also written to the log when the module is created.
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, "1.0.3"}; }
    std::shared_ptr<IPushTokens> CreateModule(const core::modules::BuilderInfo& parts) override;
    std::unique_ptr<IPushTokenProvider> CreateProvider(std::shared_ptr<core::logging::ILogging> logger) const;

    // Not owned. The Firebase provider keeps a reference to the same service, so the service must
    // outlive that provider as well as the builder.
    engine::outside::IFirebaseMessaging* messaging_ = nullptr;
    // The Firebase provider gets its own share, so the listener stays alive when the builder is
    // gone.
    std::shared_ptr<core::modules::ObserverDataListener> shared_;
};

class PushTokensController final : public core::modules::ModuleControllerExtension<IPushTokens, PushTokensBuilder> {
public:
    explicit PushTokensController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, Builder::module_tag) {}

    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override;
    std::vector<core::modules::ParameterKey> GetAvailableParameters() const override;

private:
    void OnInitModule(PushTokensBuilder& builder) override;
    void OnPostInitModule(IPushTokens& module) override;
    // Serves both the module's event and the one direct call in OnPostInitModule.
    void Publish(const std::string& token);

    engine::Subscription tokens_;
};

} // namespace device_services::push_tokens
