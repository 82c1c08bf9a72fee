/*
 * Fills the request to the server from the summary of a report, and turns requests and answers
 * into text.
 */
#include "library/diagnostics/reports/upload/messages.h"

#include <fmt/format.h>

#include "library/diagnostics/frame/file_store.h"

namespace diagnostics::reports {

UploadData UploadData::Of(const Report& report, ReportsParameters& parameters) {
    // `log_data` stays empty here, and `ServerReportUploadManager` relies on that to tell whether
    // the archive was already sent. Message and title are copied into the request because
    // `Describe` leaves them out of the summary.
    const AdditionalData facts = AdditionalData::Of(report, parameters);
    return {.project_uid = parameters.project_uid,
            .platform = facts.platform,
            .version = facts.app_version,
            .is_automatic = !report.IsUnique(),
            .log_name = report.Id(),
            .message = facts.log_message,
            .additional_data = facts,
            .subject = facts.log_title,
            .stacktrace = facts.stacktrace};
}

std::string UploadData::ToString() const { return Converter::ToJson(*this); }

std::string ServerResponse::ToString() const {
    return fmt::format("report_link({}), rc({}), type({})", report_link, rc, type);
}

// Without an answer from the server the last line is empty.
std::string UploadReportResponse::ToString() const {
    return fmt::format("File path({}), network rc({}), network error({}), server response\n{}", file_path,
                       network_response_code, network_error, server_response ? server_response->ToString() : "");
}

} // namespace diagnostics::reports
