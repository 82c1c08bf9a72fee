// The login with the social network as a library module, which adds itself to the login manager.
#pragma once

#include "engine/outside/facebook.h"
#include "library/accounts/facebook_login/config.h"
#include "library/accounts/login_manager.h"
#include "library/consent/tracking/tracking.h"

namespace accounts::facebook_login {

// Collects the settings that `CreateModule` passes to the login it picks. The SDK and, on iOS, the
// tracking service have to be set before that, or the stub is made.
class FacebookBuilder final : public LoginBuilderBase<FacebookBuilder, Config> {
public:
    static constexpr const char* module_tag = "LoginManager.Facebook";

    // Without an SDK, the platform counts as one on which nobody can log in.
    FacebookBuilder& SetSdk(engine::outside::IFacebookSdk& sdk) { return Set(sdk_, &sdk); }
    FacebookBuilder& SetActivateAppWhenUnpause(bool is_on) { return Set(config_.activate_app_when_unpause, is_on); }
    FacebookBuilder& SetReadPermissions(std::vector<std::string> permissions) {
        return Set(config_.read_permissions, std::move(permissions));
    }
    // Nothing is checked here: `Validation` throws later for zero or less.
    FacebookBuilder& SetAvatarQuality(int pixels) { return Set(config_.avatar_quality, pixels); }
    FacebookBuilder& SetAppTrackingTransparency(std::shared_ptr<consent::tracking::IAppTrackingTransparency> tracking) {
        return Set(tracking_, std::move(tracking));
    }

private:
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, "1.2.2"}; }
    bool Validation() const override;
    std::shared_ptr<ILogin> CreateModule(const core::modules::BuilderInfo& parts) override;

    // Not owned. The login built from it keeps a reference, so the SDK must outlive that login.
    engine::outside::IFacebookSdk* sdk_ = nullptr;
    std::shared_ptr<consent::tracking::IAppTrackingTransparency> tracking_;
};

class FacebookController final : public core::modules::ModuleControllerExtension<ILogin, FacebookBuilder> {
public:
    explicit FacebookController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, Builder::module_tag) {}

    // Names the two parameters that `OnInitModule` and `OnPostInitModule` read through the
    // observer.
    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override;

private:
    void OnInitModule(FacebookBuilder& builder) override;
    void OnPostInitModule(ILogin& login) override;
};

// Looks the login up by the text of the enum value, `Facebook`. The result is null, with a warning
// in the log, when no such login was added.
struct LoginExtension {
    static std::shared_ptr<ILogin> GetFacebook(const ILoginManager& manager) {
        return manager.Get(LoginType::Facebook);
    }
};

} // namespace accounts::facebook_login
