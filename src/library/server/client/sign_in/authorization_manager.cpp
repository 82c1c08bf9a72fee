#include "library/server/client/sign_in/authorization_manager.h"

#include "engine/base/text.h"
#include "library/server/client/manager.h"
#include "library/server/client/storage.h"
#include "library/server/http/messages/secrets.h"

namespace server {

using namespace core::logging;

static std::string HashOf(const std::optional<Device>& device) { return device ? device->GetHash() : ""; }

AuthorizationManager::AuthorizationManager(IRlvManager& client, DeviceProvider& device, core::io::IDataStorage& storage,
                                           ILogging& logger)
    : client_(client),
      device_(device),
      logger_(logger),
      info_(storage),
      device_hash_(storage, SaveKeys::device_hash),
      sign_in_again_(engine::TimeSpan::Seconds(1), [this] { SignInAnonymously(); }) {}

void AuthorizationManager::Init() {
    device_updates_ = device_.OnDeviceUpdated.Subscribe(this, &AuthorizationManager::OnDeviceUpdated);
    if (device_.IsActualDevice()) OnDeviceUpdated();
}

bool AuthorizationManager::CheckValidateCache() {
    const Config& config = client_.Parameters().GetConfig();
    return info_.Validate(config.app_version, config.life_time_authorize_data_in_sec);
}

// ---- starting

std::shared_ptr<core::tasks::IDataSource<AuthData>> AuthorizationManager::SignIn(AuthType type) {
    if (current_ && current_->Type() == type) return current_;
    if (!current_ && type == AuthType::None) {
        IsError(&logger_, this).LogFormat("AuthType don't is {0}", type);
        return nullptr;
    }
    if (const auto reason = ReasonToRefuse(type))
        return std::make_shared<core::tasks::DataSourceMock<AuthData>>(false, AuthData{.type = type, .error = *reason});

    const auto started = current_ = std::make_shared<Authorization>(type, client_, device_);
    current_ends_ += started->OnEventSuccess.Subscribe([this] { Complete(current_->GetData()); });
    for (engine::Event<>* const end : {&started->OnEventStop, &started->OnEventDispose})
        current_ends_ += end->Subscribe(this, &AuthorizationManager::Abandon);
    TryStartAuth();
    return started;
}

std::optional<TypeAuthError> AuthorizationManager::ReasonToRefuse(AuthType type) {
    if (current_) {
        IsWarn(&logger_, this).LogFormat("Don't start {0} because was started {1}", type, current_->Type());
        return TypeAuthError::OtherAuthorizeRun;
    }
    const TypeAuthError error = info_.GetError();
    if (info_.IsCurrentSession() && (error == TypeAuthError::LowVersion || error == TypeAuthError::ParseResponse)) {
        Tell().LogFormat("{0} not started, because has error({1}). Update version and try again.", type, error);
        return error;
    }
    if (type != AuthType::Anonymous && !device_.IsActualDevice()) {
        Tell().LogFormat("{0} not started, because device not actual yet. Try later.", type);
        return TypeAuthError::DeviceNotActual;
    }
    return std::nullopt;
}

void AuthorizationManager::TryStartAuth() {
    const bool can_start = device_.IsActualDevice();
    Tell().LogFormat(can_start ? "{0} started" : "{0} is waiting for actual device", current_->Type());
    if (can_start) current_->Start();
}

void AuthorizationManager::OnDeviceUpdated() {
    const bool waits_for_device = current_ && current_->IsDisposed();
    if (waits_for_device) {
        Tell().Log("Wait actual device");
        return TryStartAuth();
    }
    const bool follows_device = client_.Parameters().GetConfig().update_sid_after_change_device;
    if (!follows_device || current_)
        return Tell().LogFormat("Ignored. {0}({1}) ProcessAuthorize({2})", "UpdateSidAfterChangeDevice", follows_device,
                                IsProcessAuthorize());

    const std::string hash = HashOf(device_.GetDevice());
    if (engine::EqualIgnoringCase(hash, device_hash_.Value()))
        return Tell().LogFormat("Device hash is equals, don't call signin, hash({0})", hash);
    Tell().LogFormat("Device is changed, call signin, prevHash({0}) newHash({1})", device_hash_.Value(), hash);
    SignInAnonymously();
}

// ---- ending

void AuthorizationManager::Complete(const AuthData& data) {
    current_ends_.EndAll();
    current_ = nullptr;
    info_.TakeFrom(data, client_.Parameters().GetAppVersion());
    if (data.is_authorized) RememberDevice();
    LogEnd(data);
    OnEventComplete.RaiseToEach(data);
    SignInEnded.RaiseToEach(data.is_authorized);
}

void AuthorizationManager::RememberDevice() {
    const std::string sent = HashOf(device_.GetLastActualDevice());
    device_hash_.SetValue(sent);
    if (!client_.Parameters().GetConfig().update_sid_after_change_device) return;
    const std::string now = HashOf(device_.GetDevice());
    if (now == sent) return;
    Tell().LogFormat("Device was changed in process authorize, recall signin through 1 sec, prevHash({0}) newHash({1})",
                     sent, now);
    sign_in_again_.Restart();
}

// Whoever asked for the sign-in has stopped it.
void AuthorizationManager::Abandon() {
    current_ends_.EndAll();
    current_ = nullptr;
    IsError(&logger_, this).Log("WTF? Authorize end with fail state");
    // The requests that have waited for this one start the next.
    SignInEnded.RaiseToEach(false);
}

void AuthorizationManager::LogEnd(const AuthData& data) {
    const std::string failure =
        "fail(" + data.info.errorMessage + ") TypeError(" + engine::ToText(data.info.typeError) + ")";
    LogBuilder(Tell())
        .AddNode("End Authorize")
        .AddNode(data.type)
        .AddNode(data.is_authorized ? "success" : failure)
        .AddNode("Sid", http::MaskedValue(data.sid))
        .AddNode("DataToken", http::MaskedValue(data.data_token))
        .AddNode("LinkInfo", data.link_auth_networks)
        .AddNode("RecommendedVersion", data.recommended_version)
        .Build();
}

} // namespace server
