// Configures and creates the client. Empty texts are ignored.
#pragma once

#include "library/analytics_clients/ulvo/basics/options.h"
#include "library/core/modules/builder.h"

namespace ulvo {

class UlvoClientBuilder final : public core::modules::ModuleBuilder<UlvoClientBuilder, IUlvoClient, Config> {
public:
    // --- required ---
    UlvoClientBuilder& SetAppId(std::string id) { return SetText(config_.app_id, std::move(id)); }
    UlvoClientBuilder& SetAppVersion(std::string version) { return SetText(config_.app_version, std::move(version)); }
    UlvoClientBuilder& SetSettings(UMDSettings settings) { return Set(options_.settings, std::move(settings)); }
    UlvoClientBuilder& SetPreferences(engine::files::Preferences& preferences) {
        return Set(options_.preferences, &preferences);
    }

    // --- the device ---
    UlvoClientBuilder& SetPlatform(std::string platform) { return SetText(config_.platform, std::move(platform)); }
    UlvoClientBuilder& SetStaticDeviceId(std::string id) { return SetText(options_.static_device_id, std::move(id)); }
    UlvoClientBuilder& SetSystemInfo(std::shared_ptr<const core::modules::Parameters> info) {
        return Set(options_.system_info, std::move(info));
    }
    // Also reads the packaged `UMDSettings`, if there are any.
    UlvoClientBuilder& SetResources(engine::assets::Assets& resources);
    UlvoClientBuilder& SetObserverDataListener(std::shared_ptr<ObserverDataListener> listener) {
        return Set(options_.observer_data_listener, std::move(listener));
    }

    // --- sending ---
    UlvoClientBuilder& SetServerType(ServerType type) { return Set(config_.server_type, type); }
    UlvoClientBuilder& SetMinPauseBetweenSendRequests(std::int32_t seconds) {
        return Set(config_.min_pause_between_send_requests, seconds);
    }
    UlvoClientBuilder& SetIsTest(bool is_test) { return Set(config_.is_test, {is_test}); }

    // --- sessions ---
    UlvoClientBuilder& SetSessionTimeout(std::int32_t seconds) { return Set(config_.session_timeout, seconds); }
    UlvoClientBuilder& SetFirstSessionParameters(Parameters parameters) {
        return Set(options_.first_session_parameters, std::move(parameters));
    }
    UlvoClientBuilder& SetStartSessionParameters(Parameters parameters) {
        return Set(options_.start_session_parameters, std::move(parameters));
    }
    UlvoClientBuilder& SetEndSessionParameters(Parameters parameters) {
        return Set(options_.end_session_parameters, std::move(parameters));
    }

    // `config` in the options is overwritten with the builder's config when the client is built.
    UMDOptions& GetOptions() { return options_; }

private:
    UlvoClientBuilder& SetText(std::string& setting, std::string text) {
        return text.empty() ? *this : Set(setting, std::move(text));
    }
    core::modules::ModuleInfo GetModuleInfo() const override { return {Consts::ModuleTag, Consts::Version}; }
    bool Validation() const override;
    std::shared_ptr<IUlvoClient> CreateModule(const core::modules::BuilderInfo& parts) override;

    UMDOptions options_;
};

} // namespace ulvo
