#include "library/server/client/sign_in/authorize_service.h"

#include "library/server/client/sign_in/authorization_manager.h"
#include "library/server/http/messages/secrets.h"

namespace server {

using namespace core::logging;

void AuthorizeService::Initialize() {
    if (sign_ins_) return;
    sign_ins_ = manager_.SignInEnded.Subscribe([this](bool is_authorized) {
        if (is_authorized) OnAuthorizeComplete.RaiseToEach(Info());
    });
    LogBuilder(IsDebug(&logger_, this))
        .AddNode("IsAuthorized", Info().IsAuthorized())
        .AddNode("LinkInfo", Info().LinkInfo())
        .AddNode("Sid", http::MaskedValue(Info().Sid()))
        .Build();
    manager_.Init();
    if (!manager_.CheckValidateCache()) UpdateSid();
    is_init_ = true;
    OnInitEvent.RaiseToEach();
}

const AuthInfo& AuthorizeService::Info() const { return manager_.Info(); }
bool AuthorizeService::IsProcessAuthorize() const { return manager_.IsProcessAuthorize(); }

std::shared_ptr<core::tasks::ITaskSourceState> AuthorizeService::UpdateSid() {
    return manager_.SignIn(AuthType::Anonymous);
}

void AuthorizeService::ClearAuthInfo() {
    manager_.Clear();
    IsTrace(&logger_, this).Log("ClearAuthInfo");
}

bool AuthorizeService::IsCanAuthorizeToNetwork() const {
    if (system_ == ServerSystem::Plain) return true;
    const auto linked = Info().LinkInfo();
    return linked && !linked->IsAny();
}

AuthorizeService::NetworkSignIn AuthorizeService::SignIn(AuthType type, AuthNetworks network) {
    const auto sign_in = std::make_shared<core::tasks::DataSourceWrapper<AuthData, NetworkAuthData>>(
        manager_.SignIn(type),
        [network](const AuthData& data) { return NetworkAuthData{data.is_authorized, network, data.info}; });
    sign_in->Start();
    return sign_in;
}

} // namespace server
