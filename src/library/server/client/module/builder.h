// How the backend client is set up:
//
//     RlvClientBuilder builder;
//     builder.SetServerUrl(address).SetAppServerDomainName(name).Parameters().SetDeviceId(id).SetDeviceTokens({id});
//     const std::shared_ptr<IRlvManager> client = builder.Build();
#pragma once

#include "library/core/modules/builder.h"
#include "library/server/client/manager.h"

namespace server {

// All that a client is made from.
struct ModuleParameters {
    Config config;
    Credentials credentials;
    AuthorizeService::ServerSystem server_system = AuthorizeService::ServerSystem::Plain;
    // The locale that the client tells the backend at the start, unless it is empty.
    core::runtime::LocaleData auto_locale;
    http::WebServicesMocks mocks;
    bool data_crypt = true;
    std::shared_ptr<core::logging::ILogging> logger;
};

class RlvClientBuilder;

// Every text that is no setting of the config may also be a function, which is asked whenever it is needed.
class RequestParametersBuilder {
public:
    explicit RequestParametersBuilder(RlvClientBuilder& client) : client_(client) {}

    RequestParametersBuilder& SetDeviceId(auto id) { return Set(credentials_.device.device_id_, std::move(id)); }
    RequestParametersBuilder& SetAppsFlyerId(auto id) { return Set(credentials_.device.appsflyer_id_, std::move(id)); }
    RequestParametersBuilder& SetAdjustId(auto id) { return Set(credentials_.device.adjust_id_, std::move(id)); }
    RequestParametersBuilder& SetDeviceTokens(const std::vector<std::string>& tokens);

    RequestParametersBuilder& SetAppleId(auto id) { return Set(credentials_.apple_id, std::move(id)); }
    RequestParametersBuilder& SetGoogleId(auto id) { return Set(credentials_.google_id, std::move(id)); }
    RequestParametersBuilder& SetFacebookToken(auto token) {
        return Set(credentials_.facebook_token, std::move(token));
    }
    RequestParametersBuilder& SetEmailLogin(auto address) { return Set(credentials_.email_login, std::move(address)); }
    RequestParametersBuilder& SetEmailPassword(auto text) { return Set(credentials_.email_password, std::move(text)); }

    // An empty text, and a code below 1, leave the config as it is.
    RequestParametersBuilder& SetAppVersion(const std::string& version);
    RequestParametersBuilder& SetPlatform(const std::string& platform);
    RequestParametersBuilder& SetAppVersionCode(std::int32_t code);

    RlvClientBuilder& Apply() { return client_; }
    // Returns what was set, and forgets it.
    Credentials Build() { return std::exchange(credentials_, {}); }

private:
    RequestParametersBuilder& Set(TextParameter& parameter, auto value) {
        parameter.Set(std::move(value));
        return *this;
    }

    RlvClientBuilder& client_;
    Credentials credentials_;
};

// `Build` throws when `Parameters` was never asked for, and when the config lacks something.
class RlvClientBuilder final : public core::modules::ModuleBuilder<RlvClientBuilder, IRlvManager, Config> {
public:
    static constexpr const char* module_tag = "RlvClient";

    // An empty one leaves the config as it is.
    RlvClientBuilder& SetServerUrl(const std::string& url) { return SetUnlessEmpty(config_.server_url, url); }
    RlvClientBuilder& SetAppServerDomainName(const std::string& name) {
        return SetUnlessEmpty(config_.app_server_domain_name, name);
    }

    RlvClientBuilder& SetRequestSettings(http::RequestSettings settings) {
        return Set(config_.request_settings, std::move(settings));
    }
    RlvClientBuilder& SetFirstAuthorize(bool is_first) { return Set(config_.is_first_authorize, {true, is_first}); }
    RlvClientBuilder& SetSandboxAuthorize(bool is_sandbox) { return Set(config_.sand_box_authorize, is_sandbox); }
    RlvClientBuilder& ActiveAnalytic(bool is_active) { return Set(config_.active_analytic, is_active); }
    RlvClientBuilder& LifeTimeAuthorizeDataInSec(std::int32_t seconds) {
        return Set(config_.life_time_authorize_data_in_sec, seconds);
    }
    RlvClientBuilder& AutoCancelRemoveUser(bool cancels) { return Set(config_.cancel_remove_user_profile, cancels); }
    RlvClientBuilder& SetAutoLocale(core::runtime::LocaleData locale) {
        return Set(module_.auto_locale, std::move(locale));
    }
    RlvClientBuilder& SetHybridServerSystem(bool is_hybrid);
    RlvClientBuilder& SetMocks(http::ResponseFactory factory) { return Set(module_.mocks, {std::move(factory)}); }

    const Config& GetConfig() const { return config_; }
    RequestParametersBuilder& Parameters();

private:
    friend class RequestParametersBuilder;
    RlvClientBuilder& SetUnlessEmpty(std::string& setting, const std::string& text) {
        return text.empty() ? *this : Set(setting, text);
    }

    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, "2.5.14"}; }
    bool Validation() const override;
    std::shared_ptr<IRlvManager> CreateModule(const core::modules::BuilderInfo& parts) override;

    ModuleParameters module_;
    std::optional<RequestParametersBuilder> parameters_;
};

} // namespace server
