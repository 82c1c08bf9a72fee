/*
 * Keeps the logins and starts them once a condition holds. Logins added before that wait in the
 * list until the routine begun by the constructor reaches `Start`; later ones are started by
 * `TryAdd`. `AutoLogin` is a separate way in, which does not wait for the condition.
 */
#include "library/accounts/login_manager.h"

#include "library/accounts/login_base.h"
#include "library/core/tasks/sync_tasks_process.h"

namespace accounts {

using namespace core::logging;

// The routine works with the other members, so `start_` is declared last: it is built after them
// and destroyed before them.
LoginManager::LoginManager(Condition condition_before_start, std::shared_ptr<ILogging> logger)
    : logger_(std::move(logger)), start_(WaitConditionsBeforeStart(std::move(condition_before_start))) {
    start_.Start();
}

engine::Routine LoginManager::WaitConditionsBeforeStart(Condition condition) {
    SetState(LoginManagerState::WaitConditions);
    // The condition is asked about twice a second. Without one, an error is logged and the start
    // is held back only by the short wait below.
    if (!condition) StaticLogger::LogError(this, "WaitConditionsBeforeStart", "ConditionsBeforeStart is null");
    while (condition && !core::tasks::InvokeSafe(condition)) co_await engine::RealSeconds(0.5f);
    co_await engine::RealSeconds(0.1f);
    // A login that a listener adds from here on is started by `TryAdd`.
    const auto waiting = logins_;
    SetState(LoginManagerState::Start);
    for (const auto& login : waiting) login->AutoLogin();
}

void LoginManager::SetState(LoginManagerState state) {
    // Setting the same state again raises no event.
    if (std::exchange(state_, state) == state) return;
    IsInfo(logger_.get(), this).LogFormat("{0}.({1})", "LoginManagerState", state);
    ChangeState.RaiseToEach(state);
}

// The login must not be null, since its type is read first. `Find` is used instead of `Get`
// because a missing login is the normal case here and deserves no warning.
bool LoginManager::TryAdd(std::shared_ptr<ILogin> login) {
    const char* const refusal = Find(login->Type())                      ? " already exists."
                                : !dynamic_cast<LoginBase*>(login.get()) ? " not inherited from LoginBase"
                                                                         : nullptr;
    if (refusal) {
        IsError(logger_.get(), this, "TryAdd").Log("Login " + login->Type() + refusal);
        return false;
    }
    logins_.push_back(login);
    if (state_ == LoginManagerState::Start) login->AutoLogin();
    return true;
}

std::shared_ptr<ILogin> LoginManager::Find(std::string_view type) const {
    const auto found = std::ranges::find(logins_, type, &ILogin::Type);
    return found != logins_.end() ? *found : nullptr;
}

std::shared_ptr<ILogin> LoginManager::Get(std::string_view type) const {
    auto login = Find(type);
    if (!login) IsWarn(logger_.get(), this, "Get").Log(std::string(type) + " does not exists.");
    return login;
}

std::shared_ptr<core::tasks::ITaskSourceState> LoginManager::AutoLogin() {
    if (auto_login_) return auto_login_;
    std::vector<core::tasks::ITaskSourceState*> attempts;
    // Goes through a copy, because `Login` can raise status events, and a listener that adds a
    // login would change the list during the loop.
    for (const auto& login : std::vector(logins_)) {
        login->Login();
        attempts.push_back(login.get());
    }
    auto_login_ = std::make_shared<core::tasks::SyncTasksProcess>(attempts);
    auto_login_->Start();
    return auto_login_;
}

} // namespace accounts
