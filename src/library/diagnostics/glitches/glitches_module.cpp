/*
 * Connects a native watcher for freezes and crashes with the rest of the center. The builder
 * creates the module, then sets the timeout and links reports and logs, which has to happen before
 * the runner starts the timer. `StartWatchers` hands the watcher callbacks that post each stack to
 * the main thread, where the handlers log it and raise `AnrCaught` or `CrashCaught`. In the other
 * direction, log records are passed to the watcher to be remembered.
 */
#include "library/diagnostics/glitches/glitches_module.h"

#include "library/diagnostics/logs/log_module.h"
#include "library/diagnostics/reports/reports_module.h"

namespace diagnostics::glitches {
namespace {

using engine::outside::INativeWatcher;

constexpr const char* anr_tag = "[ANR Watcher]";
constexpr const char* crash_tag = "[CRASH Watcher]";

// Hands each log record to the watcher as text. The buffer is a member so that its memory is
// reused, and it needs no lock of its own because outputs are called under the mutex of the log.
class LastLinesOutput final : public logs::ILogOutput {
public:
    explicit LastLinesOutput(INativeWatcher& watcher) : watcher_(watcher) {}
    void OutputLog(const logs::ILogProvider&, const logs::LogData& record) override {
        lines_.clear();
        record.AppendTo(lines_);
        watcher_.Remember(lines_);
    }

private:
    INativeWatcher& watcher_;
    std::string lines_;
};

} // namespace

GlitchesModule::GlitchesModule(ModuleParameters& services, INativeWatcher* watcher)
    : services_(services), watcher_(watcher) {
    // Without a watcher nothing is registered, so the timer is not started from here and
    // `watcher_` is not used while null.
    if (watcher) services.runner.Register(this, [this] { start_timer_.Start(); });
}

void GlitchesModule::SetAnrTimeout(std::int64_t seconds) {
    // Shorter times are raised to the minimum. `StartWatchers` reads the value when it starts the
    // watchdog, so a later change does not reach it.
    anr_timeout_ = std::max<std::int64_t>(seconds, ModuleSettings::min_anr_timeout);
}

INativeWatcher::Callback GlitchesModule::OnMainThread(std::function<void(const std::string&)> hear) {
    // The callback holds the queue and not the module, as it may be called on another thread and
    // after the center is gone; a call posted then is never made. An empty stack means that there
    // is nothing to report and is dropped.
    return [posted = services_.app_helper.Posted(), hear = std::move(hear)](std::string stack) {
        if (!stack.empty()) posted->Add([hear, stack = std::move(stack)] { hear(stack); });
    };
}

void GlitchesModule::StartWatchers() {
    // Each watcher starts under its own guard: if the watchdog throws, that is logged under its
    // tag and the crashes are still checked.
    const auto guarded = [this](const char* tag, const auto& start) {
        try {
            start();
        } catch (...) {
            core::logging::IsException(&services_.logger, this, tag).Log(std::current_exception());
        }
    };
    const auto freeze_of = [this](GlitchSession session) {
        return OnMainThread([this, session](const std::string& stack) { OnAndroidAnrCaught(stack, session); });
    };
    guarded(anr_tag, [&] {
        // Seconds become milliseconds: 5 is passed as 5000. The first callback is for a freeze in
        // this session, the second for one in the previous session.
        watcher_->StartWatchdog(anr_timeout_ * 1000,
                                {freeze_of(GlitchSession::Current), freeze_of(GlitchSession::Previous)});
    });
    guarded(crash_tag, [&] {
        watcher_->CheckCrashes(OnMainThread([this](const std::string& stack) { OnAndroidCrashCaught(stack); }));
    });
}

void GlitchesModule::OnAndroidAnrCaught(const std::string& stack, GlitchSession session) {
    core::logging::IsDebug(&services_.logger, this, anr_tag)
        .LogFormat("Android ANR was detected in {0} session.",
                   session == GlitchSession::Current ? "current" : "previous");
    // Comes before the event: when nobody listens, the log is the place where the stack is kept.
    WarnIfUnheard(AnrCaught.HasListeners(), stack);
    AnrCaught.Raise(stack, session);
}

void GlitchesModule::OnAndroidCrashCaught(const std::string& stack) {
    core::logging::IsDebug(&services_.logger, this, crash_tag).Log("Android crash was detected in previous session.");
    WarnIfUnheard(CrashCaught.HasListeners(), stack);
    CrashCaught.Raise("ANDROID_CRASH", stack);
}

void GlitchesModule::OnIosCrashCaught(engine::DateTime, const std::string& text) {
    WarnIfUnheard(CrashCaught.HasListeners(), text);
    CrashCaught.Raise("IOS_CRASH", text);
}

void GlitchesModule::WarnIfUnheard(bool has_listeners, const std::string& stack) const {
    if (has_listeners) return;
    // The stack is part of the message, so it isn't lost with the unheard event.
    core::logging::IsWarn(&services_.logger, this, "CreateReport").Log("GenerateEvent is null.\n" + stack);
}

void GlitchesBuilder::OnBuild() { Center().Glitches = std::make_shared<GlitchesModule>(Center().Services(), watcher_); }

void GlitchesBuilder::OnCrossBuild() {
    // `Glitches` exists by now, as `OnBuild` made it. Reports and logs are optional and are linked
    // only if they were built.
    Center().Glitches->SetAnrTimeout(Apply().GetConfig().time_to_anr);
    if (Center().Reports) Center().Reports->Follow(*Center().Glitches);
    if (watcher_ && Center().Logs) Center().Logs->RegisterLogOutput(std::make_shared<LastLinesOutput>(*watcher_));
}

} // namespace diagnostics::glitches
