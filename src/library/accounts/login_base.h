// What every login has in common: the status, the choice at the start, a time-out for callbacks that never come, and
// the memory of who was logged in. A network's login fills in `OnLogin` and `OnLogout`, and is held by shared pointer.
#pragma once

#include "library/accounts/login.h"
#include "library/core/io/data_storage_parameter.h"
#include "library/core/modules/builder.h"
#include "library/core/runtime/timers.h"
#include "library/core/tasks/data_source.h"

namespace accounts {

class RunOnMainThread;

struct LoginBaseConfig : core::modules::BaseConfig {
    float native_callback_timeout = 3; // seconds
    bool can_silent_login = true;
    // At the start the first of these three that applies decides.
    bool auto_login_on_start = false;
    bool auto_login_on_start_if_before_was_logged = false;
    bool silent_login_on_start_if_before_was_logged = true;
    // Whether a device that remembers nothing counts as logged in before.
    bool was_logged_early = false;

    static void Describe(auto& type) {
        using Config = LoginBaseConfig;
        type.template Base<BaseConfig>();
        type.Field("native_callback_timeout", &Config::native_callback_timeout);
        type.Field("can_silent_login", &Config::can_silent_login);
        type.Field("auto_login_on_start", &Config::auto_login_on_start);
        type.Field("auto_login_on_start_if_before_was_logged", &Config::auto_login_on_start_if_before_was_logged);
        type.Field("silent_login_on_start_if_before_was_logged", &Config::silent_login_on_start_if_before_was_logged);
        type.Field("was_logged_early", &Config::was_logged_early);
    }
};

class LoginBase : public core::tasks::TemplateDataSource<LoginData>, public ILogin {
public:
    LoginData GetData() const override { return data_; }
    const std::string& Type() const override { return type_; }

    void Login() override { Login(LoginBehaviour::Default); }
    void LoginSilent() override { Login(LoginBehaviour::Silent); }
    void AutoLogin() override { Login(BehaviourOnStart()); }
    void CancelLogin() override;
    void Logout() override;

    LoginStatus GetLoginStatus() const override { return data_.login_status; }
    bool IsAvailable() const override { return data_.login_status == LoginStatus::Available; }
    bool IsCanLoginSilent() const override { return config_.can_silent_login; }

protected:
    // With `FollowsFocus` the time-out begins whenever the network's dialog has given the focus back to the game.
    enum class NativeTimeout { Manual, FollowsFocus };
    LoginBase(core::modules::BuilderInfo parts, std::string type, const LoginBaseConfig& config, NativeTimeout timeout);

    // Begins the network's login, which ends with `LoginSuccess` or `LoginError`.
    virtual void OnLogin(bool only_silently) = 0;
    virtual void OnLogout() = 0;
    // Called when an attempt has succeeded or failed, to release what was set up for it.
    virtual void OnApplyLogin() {}
    // While a dialog waits for the player within the game's window, the focus does not start the time-out.
    virtual bool IsDialogInGame() const { return false; }

    // To be called from any thread. The main thread handles the result in the next update.
    void LoginSuccess(UserInfo user);
    void LoginError(std::string message);

    void SetAvailable(bool is_available);
    bool IsCurrentSilentLogin() const { return data_.silent_login; }
    LoginBehaviour GetTargetLogin() const { return data_.target_login; }
    // The user of the last login, without the token.
    UserInfo GetSavedUserInfo() const;
    // The attempt fails when the timer runs out. The timer stops by itself when the attempt ends.
    void StartNativeTimeoutTimer() { native_timeout_.Start(); }
    void StopNativeTimeoutTimer() { native_timeout_.Stop(); }

    core::logging::LoggerFacade InfoLog(const char* tag) const;
    core::logging::LoggerFacade DebugLog(const char* tag) const;

private:
    LoginBehaviour BehaviourOnStart();
    void Login(LoginBehaviour behaviour);
    // Logs an error when the login is not initialised.
    bool IsInitialized(const char* tag) const;

    void OnLoadData() override;
    void OnStopLoadData() override;
    void OnClear() override;

    // The action is dropped when the login no longer exists by then.
    void OnMainThread(std::function<void()> action);
    void ApplyLogin(UserInfo user);
    void FailLogin(const std::string& message);
    void SaveUserInfo(const UserInfo& user);
    void UpdateInfo(LoginStatus status, UserInfo user = {}, std::string message = {});

    const core::modules::BuilderInfo parts_;
    const std::string type_;
    const LoginBaseConfig config_;
    LoginData data_;
    core::io::DataStorageParameter<bool> is_logged_;
    core::runtime::TimerOnTask native_timeout_;
    RunOnMainThread& main_thread_;
    engine::Subscription focus_changes_;
};

template <class TBuilder, class TConfig>
class LoginBuilderBase : public core::modules::ModuleBuilder<TBuilder, ILogin, TConfig> {
public:
    TBuilder& SetWasLoggedEarly(bool was_logged) { return this->Set(this->config_.was_logged_early, was_logged); }
    // Less than three seconds is refused, with an error in the log.
    TBuilder& SetTimeoutNativeCallback(float seconds) {
        if (seconds >= 3) return this->Set(this->config_.native_callback_timeout, seconds);
        core::logging::StaticLogger::LogError(this, "SetTimeoutNativeCallback", "Timeout cannot be less than 3 sec");
        return static_cast<TBuilder&>(*this);
    }
};

} // namespace accounts
