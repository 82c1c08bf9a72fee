/*
 * Turns freezes and crashes into reasons for reports and raises them through GenerateEvent. Both
 * handlers share BuildReason, which picks the session number and the text to group by; a freeze
 * also brings an AnrInfo with its stack as an attachment.
 */
#include "library/diagnostics/reports/sources/glitch_reports.h"

#include <fmt/format.h>

#include "engine/device/device.h"
#include "library/diagnostics/reports/model/anr_info.h"
#include "library/diagnostics/reports/reports_manager.h"

namespace diagnostics::reports {

using glitches::GlitchSession;

static std::string NameOf(GlitchSession session) { return session == GlitchSession::Current ? "Current" : "Previous"; }

void PlatformReportsProvider::OnAnrCaught(const std::string& stack, GlitchSession session) {
    const std::string tag = "ANDROID_ANR";
    Reason reason = BuildReason(tag, tag + " [" + NameOf(session) + "]", stack, session);
    const auto freeze = std::make_shared<AnrInfo>();
    freeze->is_current_session = session == GlitchSession::Current;
    freeze->thread = "android_main";
    freeze->stacktrace = stack;
    const SessionManager& running = services_.session_manager;
    // The session is read from `reason` here, before the Raise below moves it away. The freeze
    // follows the encryption setting of the session it belongs to, or of the running one if no
    // earlier session is found.
    const auto earlier = FindEarlierSession(running, reason.info.session);
    freeze->SetContent(CryptControl(earlier ? earlier->IsCrypt() : running.IsCrypt()));
    GenerateEvent.Raise({std::move(reason), {freeze}});
}

void PlatformReportsProvider::OnCrashCaught(const std::string& tag, const std::string& stack) {
    GenerateEvent.Raise({BuildReason(tag, tag + " ", stack, GlitchSession::Previous)});
}

Reason PlatformReportsProvider::BuildReason(const std::string& tag, std::string message, const std::string& stack,
                                            GlitchSession session) const {
    SessionManager& running = services_.session_manager;
    ReasonInfo info{.session = running.ModuleSession(), .type = Type()};
    // Session 7 becomes 6 for a glitch of the previous run; 0 stays 0, so the step cannot make it
    // negative.
    if (session == GlitchSession::Previous && info.session >= 1) --info.session;
    ReasonData data{.sender = Type(), .message = std::move(message), .stacktrace = stack};
    // An empty stack gets the substitute even when the override is off. The stack as caught stays
    // in `stacktrace`. A crash tagged X in version 1.4 with app number #12 gives
    // "X::1.4::#12::Previous".
    if (overrides_stacktrace_ || stack.empty())
        data.stacktrace_report =
            fmt::format("{}::{}::{}::{}", tag, engine::device::application_version, app_number_, NameOf(session));
    return Reason::Build(std::move(info), std::move(data), running.SessionDirectory());
}

void PlatformReportsProvider::OnUpdateParameters(const Parameters& parameters) {
    overrides_stacktrace_ = parameters.Get<bool>("overrideGlitchesStacktrace", overrides_stacktrace_);
}

} // namespace diagnostics::reports
