// The player's login with one network. It is a task that succeeds with the user, and has a status to watch:
//
//     subscription = login.OnLoginStatusChanged.Subscribe([&](LoginStatus status) {
//         if (status == LoginStatus::Logged) Greet(login.GetData().user_info.user_name);
//     });
//     login.Login();
//
// Nothing is thrown: a call that makes no sense now is logged, and a failure is `LoginData::error_message`.
#pragma once

#include <optional>

#include "library/accounts/login_status.h"
#include "library/core/tasks/task_source.h"

namespace accounts {

// `Default` may show the network's dialog and `Silent` never does; `Auto` tries silently first.
NAMED_ENUM(LoginBehaviour, std::int32_t, None, Default, Silent, Auto)
// The name of each is the `Type` of its login.
NAMED_ENUM(LoginType, std::int32_t, None, Apple, Facebook, Google, PlayGamesServices, AppleGameCenter)

struct UserInfo {
    // The network's own object from which the rest was taken.
    engine::Value result;
    std::string token, user_id, user_name, user_email, avatar_url;
};

struct LoginData {
    bool IsTargetAutoLogin() const { return target_login == LoginBehaviour::Auto; }

    UserInfo user_info;
    LoginStatus login_status = LoginStatus::NotAvailable;
    // Why the last attempt failed or was stopped.
    std::string error_message;
    float native_timeout = 0; // seconds
    // A success that came after its attempt had ended. The next attempt uses it.
    std::optional<UserInfo> user_cache_info;
    bool is_initialized = false;
    // Both describe the attempt that runs now.
    bool silent_login = false;
    LoginBehaviour target_login = LoginBehaviour::None;
};

class ILogin : public virtual core::tasks::IDataSourceReadonly<LoginData> {
public:
    // Raised after every update, even when the status stays the same.
    engine::Event<LoginStatus> OnLoginStatusChanged;
    virtual const std::string& Type() const = 0;

    virtual void Login() = 0;
    virtual void LoginSilent() = 0;
    // Does what the config demands at the start of the game: by default, a silent login for a player who was logged in
    // before.
    virtual void AutoLogin() = 0;
    virtual void CancelLogin() = 0;
    virtual void Logout() = 0;

    virtual LoginStatus GetLoginStatus() const = 0;
    virtual bool IsAvailable() const = 0;
    virtual bool IsCanLoginSilent() const = 0;
};

// Reads a login that may be null.
struct LoginExtensions {
    static accounts::LoginStatus LoginStatus(const ILogin* login) {
        return login ? login->GetLoginStatus() : accounts::LoginStatus::NotAvailable;
    }
    static accounts::UserInfo UserInfo(const ILogin* login) {
        return login ? login->GetData().user_info : accounts::UserInfo();
    }
};

} // namespace accounts
