// The login with the social network, in a variant for each kind of platform.
#pragma once

#include "library/accounts/facebook_login/get_user_data.h"
#include "library/consent/tracking/tracking.h"

namespace accounts::facebook_login {

using engine::outside::IFacebookSdk;

// Logs in without a dialog while the network's library still knows the player, refreshes the token, and finds out name,
// e-mail address and picture.
class FacebookLoginBase : public LoginBase {
protected:
    FacebookLoginBase(IFacebookSdk& sdk, const core::modules::BuilderInfo& parts, const Config& config,
                      NativeTimeout timeout);

    // Chooses between the dialog and the library's own login.
    virtual void LoginInternal();
    // Shows the dialog.
    virtual IFacebookSdk::Login LoginNormalInternal() = 0;

    IFacebookSdk& sdk_;
    const Config facebook_config_;

private:
    void OnLogin(bool only_silently) override;
    void OnLogout() override { sdk_.LogOut(); }
    void OnApplyLogin() override { pause_changes_.End(); }
    bool IsDialogInGame() const override { return sdk_.IsLoginDialogInGame(); }

    engine::Task<> InitializeAndLogIn();
    engine::Task<> LogInByDialog();
    void SilentLogin();
    engine::Task<> RefreshToken();
    void FetchProfile(const IFacebookSdk::AccessToken& token);

    // What is wrong with the result; empty when nothing is.
    enum class Step { Dialog, Refresh };
    std::string FaultOf(const std::optional<IFacebookSdk::LoginResult>& result, Step step) const;

    const std::shared_ptr<GetUserData> get_user_data_;
    engine::Subscription pause_changes_, user_data_end_;
};

class FacebookLoginAndroid final : public FacebookLoginBase {
public:
    FacebookLoginAndroid(IFacebookSdk& sdk, const core::modules::BuilderInfo& parts, const Config& config);

private:
    IFacebookSdk::Login LoginNormalInternal() override;
};

// Available only to a player who has allowed tracking.
class FacebookLoginIos final : public FacebookLoginBase {
public:
    FacebookLoginIos(IFacebookSdk& sdk, const core::modules::BuilderInfo& parts, const Config& config,
                     std::shared_ptr<consent::tracking::IAppTrackingTransparency> tracking);

private:
    void LoginInternal() override;
    IFacebookSdk::Login LoginNormalInternal() override;

    const std::shared_ptr<consent::tracking::IAppTrackingTransparency> tracking_;
    engine::Subscription first_answer_;
};

// For platforms without the network's library: never available.
class FacebookLoginStub final : public LoginBase {
public:
    FacebookLoginStub(const core::modules::BuilderInfo& parts, const Config& config);

private:
    void OnLogin(bool) override { throw engine::StateError("not implemented on this platform"); }
    void OnLogout() override { throw engine::StateError("not implemented on this platform"); }
};

} // namespace accounts::facebook_login
