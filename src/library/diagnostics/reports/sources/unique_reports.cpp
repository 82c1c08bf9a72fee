/*
 * Builds a reason from a title and a message and raises it marked as unique. The static helpers
 * find the controller through a weak pointer or through the module that is passed in.
 */
#include "library/diagnostics/reports/sources/unique_reports.h"

#include "library/diagnostics/reports/reports_module.h"

namespace diagnostics::reports {

void UniqueReportController::CreateReport(TypeUniqueReport kind, std::string title, std::string message) {
    const std::string who = engine::ToText(kind);
    if (title.empty())
        core::logging::IsError(&services_.logger, this, "CreateReport")
            .LogFormat("[UniqueReport][{0}] Title is null", who);
    SessionManager& session = services_.session_manager;
    const ReasonInfo info{.session = session.ModuleSession(), .type = Type()};
    // The kind goes into both type and sender; `UserParameters` in the analytics upload later
    // reads it from the sender.
    const ReasonData data{.type = who, .sender = who, .message = std::move(message), .title = std::move(title)};
    GenerateEvent.Raise({.reason = Reason::Build(info, data, session.SessionDirectory()), .is_unique_report = true});
}

void ReportsExtensions::CreateReport(const core::logging::LogName& sender, TypeUniqueReport kind,
                                     std::optional<std::string> title, std::optional<std::string> message) {
    // An empty title counts as given, so it isn't replaced by the sender's name and ends in the
    // logged error.
    if (const auto reports = controller.lock())
        reports->CreateReport(kind, title.value_or(sender.Text()), message.value_or(sender.Text()));
}

void ReportsExtensions::CreateReport(ReportsModule* reports, const core::logging::LogName&, std::string tag,
                                     std::string message) {
    if (reports) reports->UniqueReport().CreateUserReport(std::move(tag), std::move(message));
}

} // namespace diagnostics::reports
