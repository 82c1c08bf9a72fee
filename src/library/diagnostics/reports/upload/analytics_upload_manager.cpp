/*
 * Translates a report into one or two named events with a dictionary of parameters and passes them
 * to the callback. `UploadReport` checks the switches, `Announce` picks the event by report type,
 * and a builder for that type collects the parameters from the report's data. Custom keys and the
 * stack are added by shared helpers, each under a switch from the configuration. The completion
 * event follows in the same call, whatever came of the sending.
 */
#include "library/diagnostics/reports/upload/analytics_upload_manager.h"

#include "library/diagnostics/reports/model/anr_info.h"
#include "library/diagnostics/reports/snapshots/snapshots.h"

namespace diagnostics::reports {

using engine::Dictionary;

UlVoUploadManager::UlVoUploadManager(core::logging::ILogging* logger, UlvoCallback send)
    : logger_(logger), send_(std::move(send)) {
    // A missing callback is accepted here, and `UploadReport` tests for it before sending.
    if (!send_) core::logging::IsInfo(logger_, this).Log("Callback is null");
}

void UlVoUploadManager::OnUpdateParameters(const Parameters& parameters) {
    // The present value is the default for each switch, so a configuration that lacks a parameter
    // leaves that switch as it was.
    is_active_ = parameters.Get<bool>("isSendReportToUlvoEnable", is_active_);
    sends_states_ = parameters.Get<bool>("isSendStatesToUlvo", sends_states_);
    sends_stacktrace_ = parameters.Get<bool>("isSendStacktraceToUlvo", sends_stacktrace_);
}

// Failures are logged and go no further. The completion event stands outside the `try`, so it is
// raised for skipped and failed reports too, and whoever waits for this upload can go on.
void UlVoUploadManager::UploadReport(const Report& report) {
    try {
        if (send_ && CanUpload(report)) Announce(report);
    } catch (...) {
        core::logging::IsException(logger_, this, "UploadReport")
            .LogFormat("[UlVoUploadManager] fail upload report({0}): {1}", report.type, std::current_exception());
    }
    UploadReportComplete.Raise(report);
}

static Dictionary LagsParameters(const Report& report) {
    const auto reason = report.data.GetData<ReasonData>();
    return reason ? Dictionary{{"type", reason->type}} : Dictionary();
}

void UlVoUploadManager::Announce(const Report& report) const {
    // A type that can't be parsed counts as `Unknown` and sends nothing. The main event of a known
    // type is sent even when its builder returns an empty dictionary.
    switch (engine::ParseEnum<ReportType>(report.type).value_or(ReportType::Unknown)) {
        case ReportType::Log:
            return SendData("bug_report", LogParameters(report));
        case ReportType::Unique:
            return SendData("user_report", UserParameters(report));
        case ReportType::Lags:
            return SendData("framerate_leaks", LagsParameters(report));
        case ReportType::PlatformGlitch:
            SendData("glitch_report", GlitchParameters(report));
            // A glitch that holds a freeze with a stack sends a second event; here an empty
            // dictionary means that there is no such freeze.
            if (const Dictionary freeze = FreezeParameters(report); !freeze.empty()) SendData("ANR_ERROR", freeze);
            return;
        case ReportType::Unknown:
            return;
    }
}

void UlVoUploadManager::SendData(const std::string& event, const Dictionary& parameters) const {
    core::logging::IsTrace(logger_, this, "SendData").LogFormat("Send to UlVo({0})", event);
    core::tasks::InvokeSafe(send_, event, parameters);
}

Dictionary UlVoUploadManager::LogParameters(const Report& report) const {
    const auto reason = report.data.GetData<ReasonData>();
    if (!reason || reason->message.empty()) return {};
    // The order decides who wins on equal names. Custom keys are merged over the parameters, and
    // the stack is set last. A custom key "tag" therefore replaces the tag of the log, but a
    // custom key "stacktrace" is overwritten.
    return WithStack(reason->stacktrace, WithCustomKeys(report, {{"type", reason->type},
                                                                 {"is_current_session", report.is_current_session},
                                                                 {"sender", reason->sender},
                                                                 {"tag", reason->tag},
                                                                 {"message", reason->message}}));
}

Dictionary UlVoUploadManager::GlitchParameters(const Report& report) const {
    const auto freeze = report.data.GetData<AnrInfo>();
    const auto reason = report.data.GetData<ReasonData>();
    // One of the two is enough. The choice of stack below relies on this check, as it reads the
    // reason when there is no freeze.
    if (!freeze && !reason) return {};
    // The freeze takes precedence when both are present. A crash has no `AnrInfo`, so
    // "happened_on_current_session" is false for it.
    Dictionary parameters{{"type", freeze ? "AppNotRespond" : "AppCrash"},
                          {"is_current_session", report.is_current_session},
                          {"happened_on_current_session", freeze && freeze->is_current_session}};
    if (freeze) parameters["anr_thread"] = freeze->thread;
    return WithStack(freeze ? freeze->stacktrace : reason->stacktrace, WithCustomKeys(report, std::move(parameters)));
}

Dictionary UlVoUploadManager::FreezeParameters(const Report& report) const {
    const auto freeze = report.data.GetData<AnrInfo>();
    if (!freeze || freeze->stacktrace.empty()) return {};
    Dictionary parameters = WithCustomKeys(
        report, {{"anr_thread", freeze->thread}, {"happened_on_current_session", freeze->is_current_session}});
    // Set after the custom keys, so that none of them can replace it.
    parameters["anr_stacktrace"] = freeze->stacktrace;
    return parameters;
}

Dictionary UlVoUploadManager::UserParameters(const Report& report) const {
    const auto reason = report.data.GetData<ReasonData>();
    // Either text alone is enough for a user report.
    if (!reason || (reason->title.empty() && reason->message.empty())) return {};
    return WithCustomKeys(report, {{"type", reason->sender},
                                   {"is_current_session", report.is_current_session},
                                   {"title", reason->title},
                                   {"message", reason->message}});
}

Dictionary UlVoUploadManager::WithCustomKeys(const Report& report, Dictionary parameters) const {
    // With the switch off the states aren't even read, and the parameters come back unchanged.
    // States with an empty key are skipped.
    if (const auto custom = sends_states_ ? report.data.GetData<CustomStates>() : std::nullopt)
        for (const auto& [key, value] : custom->states)
            if (!key.empty()) parameters[key] = value;
    return parameters;
}

Dictionary UlVoUploadManager::WithStack(const std::string& stack, Dictionary parameters) const {
    // The parameter is present in both cases; "disabled" tells a stack that was held back from one
    // that is empty.
    parameters["stacktrace"] = sends_stacktrace_ ? stack : "disabled";
    return parameters;
}

} // namespace diagnostics::reports
