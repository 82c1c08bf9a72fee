// Decides whether a sign-in may start, runs one at a time, and keeps the session that comes of it.
#pragma once

#include "library/core/runtime/timers.h"
#include "library/server/client/sign_in/auth_info.h"
#include "library/server/client/sign_in/authorization.h"
#include "library/server/requests/session.h"

namespace server {

class AuthorizationManager final : public requests::ISession {
public:
    AuthorizationManager(IRlvManager& client, DeviceProvider& device, core::io::IDataStorage& storage,
                         core::logging::ILogging& logger);

    // Begins to watch the device's ids, and signs in whenever they differ from those of the last sign-in.
    void Init();
    // The one that runs, when it is of this type. One that may not start has failed already, and its data says why;
    // an anonymous one waits until the device is known. Null for no type.
    std::shared_ptr<core::tasks::IDataSource<AuthData>> SignIn(AuthType type);

    const AuthInfo& Info() const { return info_; }
    bool IsAuthorized() const { return info_.IsAuthorized(); }
    // Whether the session that is kept needs no renewal.
    bool CheckValidateCache();
    void Clear() { info_.ClearCache(); }

    std::string Sid() const override { return info_.Sid(); }
    bool IsProcessAuthorize() const override { return current_ != nullptr; }
    void SignInAnonymously() override { SignIn(AuthType::Anonymous); }

    // Raised at the end of every sign-in, before `SignInEnded`, which lets the waiting requests go.
    engine::Event<const AuthData&> OnEventComplete;

private:
    // None when the sign-in may start.
    std::optional<TypeAuthError> ReasonToRefuse(AuthType type);
    void TryStartAuth();
    void OnDeviceUpdated();
    void Complete(const AuthData& data);
    void RememberDevice();
    void Abandon();
    void LogEnd(const AuthData& data);
    core::logging::LoggerFacade Tell() const { return core::logging::IsInfo(&logger_, this); }

    IRlvManager& client_;
    DeviceProvider& device_;
    core::logging::ILogging& logger_;
    AuthInfo info_;
    core::io::DataStorageParameter<std::string> device_hash_;

    std::shared_ptr<Authorization> current_;
    engine::Subscriptions current_ends_;
    core::runtime::TimerOnFrameLogic sign_in_again_;
    engine::Subscription device_updates_;
};

} // namespace server
