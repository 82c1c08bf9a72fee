/*
 * Turns a request to log in into one attempt at a time and brings the network's answer back to the
 * main thread. A request passes the checks in `Login`, starts the task, and reaches the network
 * through `OnLoadData` and `OnLogin`. The answer arrives in `LoginSuccess` or `LoginError` and
 * ends in `ApplyLogin` or `FailLogin`, where a failed silent step may first lead to a second one
 * with the dialog. Status, user and error message change together in `UpdateInfo`, which then
 * tells the listeners.
 */
#include "library/accounts/login_base.h"

#include "engine/scene/world.h"
#include "library/accounts/run_on_main_thread.h"
#include "library/server/http/messages/secrets.h"

namespace accounts {

using namespace core::logging;
using server::http::MaskedEmails;
using server::http::MaskedValue;

// The suffixes of the keys under which the last user is stored.
constexpr std::pair<const char*, std::string UserInfo::*> saved_user_keys[]{{"_UserEmail", &UserInfo::user_email},
                                                                            {"_UserId", &UserInfo::user_id},
                                                                            {"_UserName", &UserInfo::user_name},
                                                                            {"_AvatarUrl", &UserInfo::avatar_url}};

LoginBase::LoginBase(core::modules::BuilderInfo parts, std::string type, const LoginBaseConfig& config,
                     NativeTimeout timeout)
    : parts_(std::move(parts)),
      type_(std::move(type)),
      config_(config),
      data_{.native_timeout = config.native_callback_timeout, .is_initialized = true},
      is_logged_(*parts_.storage, type_ + "::isLogged", config.was_logged_early ? "true" : "false"),
      native_timeout_(engine::TimeSpan::Seconds(data_.native_timeout),
                      [this] { LoginError("Native callback timeout"); }),
      main_thread_(RunOnMainThread::Instance()) {
    // Only the time with the focus counts. With a limit of 3 seconds, a dialog that covers the
    // game for a minute uses up none of it, and the count begins when the focus returns.
    if (timeout == NativeTimeout::FollowsFocus)
        focus_changes_ = main_thread_.GetWorld().FocusChanged.Subscribe([this](bool has_focus) {
            if (IsProcess()) has_focus && !IsDialogInGame() ? StartNativeTimeoutTimer() : StopNativeTimeoutTimer();
        });
    InfoLog("Created").Log(engine::WriteJson(engine::ToValue(config_)));
}

LoggerFacade LoginBase::InfoLog(const char* tag) const { return IsInfo(parts_.logger.get(), this, tag); }
LoggerFacade LoginBase::DebugLog(const char* tag) const { return IsDebug(parts_.logger.get(), this, tag); }

// --- what callers ask for ---

LoginBehaviour LoginBase::BehaviourOnStart() {
    // With the default config, a player who was logged in before gets `Silent`. A new device gets
    // `None`, for which `Login` does nothing.
    if (config_.auto_login_on_start) return LoginBehaviour::Auto;
    if (!is_logged_.Value()) return LoginBehaviour::None;
    if (config_.auto_login_on_start_if_before_was_logged) return LoginBehaviour::Auto;
    return config_.silent_login_on_start_if_before_was_logged ? LoginBehaviour::Silent : LoginBehaviour::None;
}

bool LoginBase::IsInitialized(const char* tag) const {
    if (!data_.is_initialized) IsError(parts_.logger.get(), this, tag).Log("Not initialized");
    return data_.is_initialized;
}

void LoginBase::Login(LoginBehaviour behaviour) {
    if (behaviour == LoginBehaviour::None) return;
    const LoggerFacade log = InfoLog("Login");
    if (IsProcess())
        return log.LogFormat("Try login({0}), but already running was target({1})", behaviour, data_.target_login);
    // A player who is already logged in is turned away here too, since the status is then `Logged`
    // and not `Available`.
    if (!IsAvailable()) return log.Log("Don't login, because not available");
    if (!IsInitialized("Login")) return;
    if (behaviour == LoginBehaviour::Silent && !IsCanLoginSilent())
        return log.Log("Don't silent login, because disable in config(CanSilentLogin)");
    if (IsSuccess()) return;

    Dispose();
    // `Silent` and `Auto` both begin silently. They differ only after a failure, when `FailLogin`
    // looks at the target.
    data_.silent_login = behaviour != LoginBehaviour::Default;
    data_.target_login = behaviour;
    LogBuilder(log).AddNode("Start").AddNode("TargetLogin", behaviour).Build();
    Start();
}

void LoginBase::CancelLogin() {
    if (!IsInitialized("CancelLogin") || !IsProcess()) return;
    InfoLog("CancelLogin").Log("Start");
    Stop("User cancel login");
}

void LoginBase::Logout() {
    if (!IsInitialized("Logout")) return;
    // A running attempt is only stopped, and `OnStopLoadData` then reports "Logout" as the error
    // message.
    if (IsProcess()) return Stop("Logout");
    if (!IsSuccess()) return;
    InfoLog("Logout").Log("Logout");
    OnLogout();
    Dispose();
}

// The status begins as `NotAvailable`, and `Login` refuses until it is `Available`. Either value
// also empties the user and the error message and stops the time-out.
void LoginBase::SetAvailable(bool is_available) {
    InfoLog("SetAvailable").LogFormat("{0}=({1})", "available", is_available);
    UpdateInfo(is_available ? LoginStatus::Available : LoginStatus::NotAvailable);
}

// --- the task ---

void LoginBase::OnLoadData() {
    if (!IsAvailable()) {
        InfoLog("OnLoadData").Log("Login is not available, fail");
        TaskFail();
    } else if (data_.user_cache_info) {
        InfoLog("OnLoadData").Log("Cached data is used for login");
        // The network is not asked again: the late success completes this attempt at once.
        ApplyLogin(*data_.user_cache_info);
    } else {
        UpdateInfo(LoginStatus::Process);
        OnMainThread([this] { OnLogin(data_.silent_login); });
    }
}

void LoginBase::OnStopLoadData() {
    // `CancelLogin` and `Logout` stop the task with a text, which becomes the error message. A
    // reason of another type gives the fallback text.
    const auto* const reason = GetReason().If<std::string>();
    const std::string message = reason ? *reason : "unknown cancelled";
    InfoLog("OnStopLoadData").Log(message);
    UpdateInfo(LoginStatus::Available, {}, message);
}

void LoginBase::OnClear() {
    InfoLog("OnClear").Log("Login logout");
    // Has to come before `UpdateInfo`, which overwrites the status tested here.
    if (data_.login_status == LoginStatus::Logged) OnLogout();
    is_logged_.SetValue(false);
    SaveUserInfo({});
    UpdateInfo(LoginStatus::Available, {}, "logout");
}

// --- the network's results ---

void LoginBase::OnMainThread(std::function<void()> action) {
    main_thread_.Execute([login = weak_from_this(), action = std::move(action)] {
        if (const auto kept = login.lock()) action();
    });
}

void LoginBase::LoginSuccess(UserInfo user) {
    OnMainThread([this, user = std::move(user)] {
        // Tested on the main thread and not in the caller's, because the attempt may have ended
        // while the result was waiting. A late result without a token is dropped.
        if (!IsProcess()) {
            if (!user.token.empty()) data_.user_cache_info = user;
        } else if (user.token.empty()) {
            FailLogin("LoginSuccess return token is null or empty");
        } else {
            ApplyLogin(user);
        }
    });
}

void LoginBase::LoginError(std::string message) {
    OnMainThread([this, message = std::move(message)] {
        // An error that comes late, or while the attempt is being stopped, is ignored, so it
        // cannot replace the message of the stop.
        if (IsProcess() && State() != core::tasks::TaskState::StopProcess) FailLogin(message);
    });
}

// Takes the user by value because the argument may be the cached user, which is reset before
// `user` is used for the last time.
void LoginBase::ApplyLogin(UserInfo user) {
    SaveUserInfo(user);
    data_.silent_login = false;
    data_.user_cache_info.reset();
    is_logged_.SetValue(true);
    // The status and the user are in place before `TaskSuccess` ends the task, so whoever waits
    // for it can read them.
    UpdateInfo(LoginStatus::Logged, std::move(user));
    OnApplyLogin();
    TaskSuccess();
}

void LoginBase::FailLogin(const std::string& message) {
    // The exchange allows the dialog only once. With `Auto`, the first failure finds true and
    // calls `OnLogin` again; the second finds false and ends the attempt. With `Silent`, the first
    // failure is final. A time-out comes through here as well, so a silent step without an answer
    // also leads to the dialog.
    if (std::exchange(data_.silent_login, false) && data_.IsTargetAutoLogin()) {
        InfoLog("FailLogin").Log("Silent login was not success, try default login");
        return OnLogin(/*only_silently=*/false);
    }
    InfoLog("FailLogin").Log("Login error message=(" + MaskedEmails(message) + ")");
    OnApplyLogin();
    UpdateInfo(LoginStatus::Available, {}, message);
    TaskFail();
}

// --- what is remembered and told ---

void LoginBase::SaveUserInfo(const UserInfo& user) {
    // The token is a secret, and every login fetches a fresh one: its key stays empty.
    parts_.storage->Save(type_ + "_Token", "");
    // `GetSavedUserInfo` goes through the same table, so a field added there is both saved and
    // restored.
    for (const auto& [suffix, field] : saved_user_keys) parts_.storage->Save(type_ + suffix, user.*field);
}

UserInfo LoginBase::GetSavedUserInfo() const {
    UserInfo user;
    for (const auto& [suffix, field] : saved_user_keys) user.*field = parts_.storage->Load(type_ + suffix);
    return user;
}

// A user or message that the caller leaves out is emptied, so neither survives from an earlier
// status.
void LoginBase::UpdateInfo(LoginStatus status, UserInfo user, std::string message) {
    if (status != LoginStatus::Process) StopNativeTimeoutTimer();
    data_.error_message = std::move(message);
    data_.user_info = std::move(user);
    data_.login_status = status;
    LogBuilder(InfoLog("UpdateInfo"))
        .AddNode("loginStatus", status)
        .AddNode("UserId", data_.user_info.user_id)
        .AddNode("UserName", MaskedValue(data_.user_info.user_name))
        .AddNode("UserEmail", MaskedValue(data_.user_info.user_email))
        .AddNode("AvatarUrl", server::http::Masked(data_.user_info.avatar_url))
        .AddNode("errorMessage", MaskedEmails(data_.error_message))
        .Build();
    // Comes last, so a listener that calls `GetData` sees the new status together with its user
    // and message.
    OnLoginStatusChanged.RaiseToEach(status);
}

} // namespace accounts
