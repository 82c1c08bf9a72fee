#include "game/social/authorization/authorization.h"

#include <fmt/format.h>

#include "game/game_foundation/logger/project_logger.h"
#include "library/accounts/facebook_login/module.h"
#include "library/core/runtime/texts.h"
#include "library/core/tasks/waiting.h"
#include "library/server/client/manager.h"
#include "library/server/http/messages/secrets.h"

namespace social::authorization {
namespace {

using accounts::LoginStatus;

void LogLogin(const std::string& message) { game_foundation::logger::ProjectLogger::Log("[FacebookLogin] " + message); }

class FacebookAuthorizationController final : public IAuthorizationController {
public:
    FacebookAuthorizationController(std::shared_ptr<accounts::ILogin> login,
                                    std::shared_ptr<server::IRlvManager> backend)
        : login_(std::move(login)),
          backend_(std::move(backend)),
          login_state_(login_->GetLoginStatus()),
          changes_(login_->OnLoginStatusChanged.Subscribe(this, &FacebookAuthorizationController::Follow)) {}

    ui_framework::values::IDynamicValueModelReadonly<LoginStatus>& LoginState() override { return login_state_; }

    engine::Task<LoginResultModel> Login(Dialog dialog) override {
        if (login_state_.Value() != LoginStatus::Logged)
            dialog == Dialog::Allowed ? login_->Login() : login_->LoginSilent();
        while (login_state_.Value() == LoginStatus::Process) co_await engine::EndOfFrame();
        co_return LoginResultModel{login_state_.Value() == LoginStatus::Logged};
    }

    bool IsKnownToBackend() const override {
        return !sign_in_ || (sign_in_->IsSuccess() && sign_in_->GetData().is_authorized);
    }

    void Logout() override { login_->Logout(); }

private:
    void Follow(LoginStatus status) {
        LogLogin("Facebook login state changed to " + engine::ToText(status));
        if (const std::string error = login_->GetData().error_message; !error.empty())
            LogLogin("Error message " + server::http::MaskedEmails(error));
        if (status == LoginStatus::Logged && login_state_.Value() != LoginStatus::Logged) SignInWithBackend();
        login_state_.SetValue(status);
    }

    void SignInWithBackend() {
        backend_->Parameters().SetFacebookToken(accounts::LoginExtensions::UserInfo(login_.get()).token);
        LogLogin("Start Rlv Facebook Authorization");
        sign_in_ = backend_->AuthorizeService().FacebookAuthorize();
        core::tasks::WaitLoadData(
            *sign_in_,
            [](const server::NetworkAuthData& data) {
                LogLogin(fmt::format("Rlv Facebook Authorization completed with response code: {}, isAuthorized: {}",
                                     data.info.responseCode, core::runtime::ToText(data.is_authorized)));
            },
            [] {
                LogLogin(
                    "Rlv Facebook Authorization failed - no data received. Check your network connection or server "
                    "status.");
            });
    }

    const std::shared_ptr<accounts::ILogin> login_;
    const std::shared_ptr<server::IRlvManager> backend_;
    ui_framework::values::DynamicValueModel<LoginStatus> login_state_;
    server::AuthorizeService::NetworkSignIn sign_in_;
    engine::Subscription changes_;
};

} // namespace

std::unique_ptr<IAuthorizationController> AuthorizationControllersFactory::CreateAuthorizationController(
    AuthorizationTypes type) const {
    using app::library_modules::FindModule;
    if (type != AuthorizationTypes::Facebook) return nullptr;
    const auto logins = FindModule<accounts::ILoginManager>(registry_);
    auto login = logins ? accounts::facebook_login::LoginExtension::GetFacebook(*logins) : nullptr;
    auto backend = FindModule<server::IRlvManager>(registry_);
    if (!login || !backend) return nullptr;
    return std::make_unique<FacebookAuthorizationController>(std::move(login), std::move(backend));
}

void AuthorizationManager::RegisterAuthorizationMethod(AuthorizationTypes type) {
    if (!controllers_.contains(type)) controllers_.emplace(type, factory_.CreateAuthorizationController(type));
}

IAuthorizationController* AuthorizationManager::GetAuthorizationController(AuthorizationTypes type) const {
    const auto found = controllers_.find(type);
    return found != controllers_.end() ? found->second.get() : nullptr;
}

} // namespace social::authorization
