/*
 * Drives the start of Firebase as a task with repeated attempts. `Init` begins an attempt, and the
 * timer then calls `Poll` until the dependency check ends or the time runs out. A finished check
 * goes through `ContinueInit` to success or to `FailAttempt`, which either begins the next attempt
 * or fails the whole task. Listeners hear of each failed attempt, but the task fails only after
 * the last.
 */
#include "library/analytics_clients/firebase/initializator.h"

namespace firebase {

using core::logging::LogBuilder;
using core::logging::TypeLog;

core::tasks::ITaskSourceState& FirebaseInitializator::Init() {
    // A failed start is disposed first, so that the next condition lets it begin again. A running
    // or successful one is returned untouched.
    if (IsFailed()) Dispose();
    if (IsDisposed()) {
        Start();
        BeginAttempt();
    }
    return *this;
}

void FirebaseInitializator::BeginAttempt() {
    // A check that outlived its attempt's time-out is waited for again instead of starting a
    // second one beside it.
    const bool is_new = !check_ || check_->IsDone();
    if (is_new) check_ = Check();
    At(TypeLog::Info).LogFormat("started(task={0}, timeout={1})", is_new ? "new" : "running", config_.timeout);
    seconds_left_ = float(config_.timeout);
    timer_.Restart();
}

// A coroutine, so that an exception of `GetInitTask` itself ends up in the task too.
engine::Task<DependencyStatus> FirebaseInitializator::Check() { co_return co_await connector_->GetInitTask(); }

void FirebaseInitializator::Poll() {
    // Comes before the time-out, so a result that arrives by the last look still counts.
    if (check_->IsDone()) return ContinueInit();
    // With a time-out of 2, the looks leave 1.5, 1, 0.5 and 0 seconds, and the fourth fails the
    // attempt. Below 1 nothing is counted down and the looks go on until the check ends.
    if (config_.timeout < 1 || (seconds_left_ -= poll_seconds) >= 0.1f) return timer_.Restart();
    const std::string reason = "Timeout(" + engine::ToText(config_.timeout) + ")";
    At(TypeLog::Info).Log("fail error=(" + reason + ")");
    FailAttempt({InitErrorType::Timeout, std::nullopt, reason});
}

void FirebaseInitializator::ContinueInit() {
    DependencyStatus status;
    try {
        status = check_->Result();
        // Inside the `try`, so that an exception of the connector fails the attempt just like one
        // of the check.
        TakeStatus(status);
    } catch (...) {
        const std::string reason = "Exception(" + engine::Describe(std::current_exception()) + ")";
        At(TypeLog::Warning).Log("fail error=(" + reason + ")");
        return FailAttempt({InitErrorType::Exception, std::nullopt, reason});
    }
    At(TypeLog::Info).Log("ContinueInit callback calling");
    if (status == DependencyStatus::Available) return TaskSuccess();
    FailAttempt({InitErrorType::BadStatus, status, "Bad status(" + engine::ToText(status) + ")"});
}

void FirebaseInitializator::TakeStatus(DependencyStatus status) {
    LogBuilder(At(TypeLog::Info))
        .AddNode("ContinueInit entered")
        .AddNode("crashlyticsEnable", config_.crashlytics_enable)
        .AddNode("status", status)
        .Build();
    if (status != DependencyStatus::Available)
        return At(TypeLog::Warning).LogFormat("ContinueInit fail status=({0})", status);
    const auto* const app = connector_->App();
    connector_->SetCrashlyticsEnabled(config_.crashlytics_enable);
    // Assigned last: if a connector call throws, `App` still returns null.
    app_ = app;
}

void FirebaseInitializator::FailAttempt(FailureInfo failure) {
    failure.TryAttempt = attempt_;
    // With `restart_attempts` at 2, attempts 1 and 2 are followed by another and attempt 3 is the
    // last; with 0 there is only one.
    failure.IsAutoRestartInit =
        config_.need_restart && (config_.restart_attempts < 0 || config_.restart_attempts >= attempt_);
    InitFailed.RaiseToEach(failure);
    if (!failure.IsAutoRestartInit) return TaskFail(failure.Error);
    ++attempt_;
    BeginAttempt();
}

void FirebaseInitializator::OnSuccess() {
    // The logger is released here, so `ContinueInit` must write its last line before
    // `TaskSuccess`.
    logger_ = nullptr;
    OnEndSuccess();
    InitSucceed.RaiseToEach();
}

core::logging::LoggerFacade FirebaseInitializator::At(TypeLog level) const {
    return {logger_.get(), level, "[LOADING]", "FirebaseInitializator"};
}

} // namespace firebase
