/*
 * Log records that the output wants go to the provider, which turns them into a reason and raises
 * `GenerateEvent`. Failures pass once the output is active, and warnings need a switch of their
 * own. The raising happens on the main thread, whichever thread wrote the log.
 */
#include "library/diagnostics/reports/sources/log_reports.h"

namespace diagnostics::reports {

void LogReportProvider::CreateReport(const logs::LogData& record) {
    // The lambda holds a copy of the record, because the caller's reference may be gone when the
    // queue runs. There the check passes and the work goes on.
    if (!services_.app_helper.IsMainThread())
        return services_.app_helper.Posted()->Add([this, record] { CreateReport(record); });
    SessionManager& session = services_.session_manager;
    const ReasonInfo info{.session = session.ModuleSession(), .date = record.GetFormattedTime(), .type = Type()};
    ReasonData data{.type = engine::ToText(record.type),
                    .tag = record.tag,
                    .sender = record.sender ? record.sender->name : "",
                    .message = record.message};
    if (!record.stack_trace.IsEmpty()) {
        data.first_stack_line = record.stack_trace.FirstLine();
        data.stacktrace = record.stack_trace.GetStackTrace();
    }
    GenerateEvent.Raise({Reason::Build(info, std::move(data), session.SessionDirectory())});
}

void UploadLogToServerOutput::OutputLog(const logs::ILogProvider&, const logs::LogData& record) {
    const bool is_wanted = logs::IsFailure(record.type) || (takes_warnings_ && record.type == logs::TypeLog::Warning);
    if (!is_active_ || !is_wanted) return;
    if (const auto reports = reports_.lock()) reports->CreateReport(record);
}

void UploadLogToServerOutput::OnUpdateParameters(const Parameters& parameters) {
    // Without a value the first switch keeps its present state, while the second falls back to
    // false.
    is_active_ = parameters.Get<bool>("isCreateReportFromLogsForUploadEnable", is_active_);
    takes_warnings_ = parameters.Get<bool>("uploadWarningReportsEnable", false);
}

} // namespace diagnostics::reports
