// Signing in, as the rest of the game sees it. The anonymous sign-in happens by itself. For a network, its credentials
// go into the client's `Parameters` first:
//
//     client.Parameters().SetFacebookToken(token);
//     const auto sign_in = client.AuthorizeService().FacebookAuthorize();
#pragma once

#include "library/core/tasks/task_source.h"
#include "library/server/client/sign_in/auth_info.h"

namespace server {

class AuthorizationManager;
class EmailAuthorizeService; // email/email_service.h

class AuthorizeService {
public:
    // A hybrid server lets a player link one network only.
    enum class ServerSystem { Plain, Hybrid };
    AuthorizeService(AuthorizationManager& manager, EmailAuthorizeService& email, ServerSystem system,
                     core::logging::ILogging& logger)
        : manager_(manager), email_(email), system_(system), logger_(logger) {}

    // To be called once. Signs in, unless the stored session is still good.
    void Initialize();
    bool IsInit() const { return is_init_; }
    engine::Event<> OnInitEvent;

    const AuthInfo& Info() const;
    bool IsProcessAuthorize() const;
    // Raised after every sign-in that has succeeded, when the player's ids are known and waiting requests were sent.
    engine::Event<const AuthInfo&> OnAuthorizeComplete;

    // An anonymous sign-in.
    std::shared_ptr<core::tasks::ITaskSourceState> UpdateSid();
    void ClearAuthInfo();

    // --- networks ---
    bool IsCanAuthorizeToNetwork() const;
    // The source fails when the sign-in may not start. It succeeds when the request has ended, authorized or not.
    using NetworkSignIn = std::shared_ptr<core::tasks::IDataSourceReadonly<NetworkAuthData>>;
    NetworkSignIn FacebookAuthorize() { return SignIn(AuthType::Facebook, AuthNetworks::Facebook); }
    NetworkSignIn AppleAuthorize() { return SignIn(AuthType::Apple, AuthNetworks::Apple); }
    NetworkSignIn GoogleAuthorize() { return SignIn(AuthType::Google, AuthNetworks::Google); }
    NetworkSignIn PlayGamesServicesAuthorize() {
        return SignIn(AuthType::PlayGamesServices, AuthNetworks::PlayGamesServices);
    }
    NetworkSignIn EmailAuthorize() { return SignIn(AuthType::Email, AuthNetworks::Email); }

    EmailAuthorizeService& EmailServices() { return email_; }
    AuthorizationManager& GetAuthorizationManager() { return manager_; }

private:
    NetworkSignIn SignIn(AuthType type, AuthNetworks network);

    AuthorizationManager& manager_;
    EmailAuthorizeService& email_;
    const ServerSystem system_;
    core::logging::ILogging& logger_;
    bool is_init_ = false;
    engine::Subscription sign_ins_;
};

} // namespace server
