// What the game and the reports server say to each other.
#pragma once

#include "library/diagnostics/reports/upload/additional_data.h"

namespace diagnostics::reports {

struct UploadData {
    // Without the archive. Throws as the additional data does.
    static UploadData Of(const Report& report, ReportsParameters& parameters);
    std::string ToString() const;

    std::string type = "in.submit_crash_reports";
    std::string project_uid, platform, version;
    // Nobody has asked for the report.
    bool is_automatic = true;
    // The archive: its name, which is the report's id, and its bytes as Base64.
    std::string log_name, log_data;
    bool auto_compression = false;
    std::string message;
    AdditionalData additional_data;
    std::string subject;
    bool need_email = true;
    std::string stacktrace;

    static void Describe(auto& type) {
        type.Field("type", &UploadData::type);
        type.Field("project_uid", &UploadData::project_uid);
        type.Field("platform", &UploadData::platform);
        type.Field("version", &UploadData::version);
        type.Field("is_automatic", &UploadData::is_automatic);
        type.Field("log_name", &UploadData::log_name);
        type.Field("log_data", &UploadData::log_data);
        type.Field("auto_compression", &UploadData::auto_compression);
        type.Field("message", &UploadData::message);
        type.Field("additional_data", &UploadData::additional_data);
        type.Field("subject", &UploadData::subject);
        type.Field("need_email", &UploadData::need_email);
        type.Field("stacktrace", &UploadData::stacktrace);
    }
};

struct ServerResponse {
    enum Code { Accepted = 0, Refused = 406, WantsArchive = 449, ServerError = 500 };
    std::string ToString() const;

    std::string report_link, type;
    std::int64_t rc = -1;

    static void Describe(auto& type) {
        type.Field("report_link", &ServerResponse::report_link);
        type.Field("type", &ServerResponse::type);
        type.Field("rc", &ServerResponse::rc);
    }
};

// What came of one request.
struct UploadReportResponse {
    static constexpr std::int64_t not_sent = -1, request_fault = -1001;
    bool IsUploaded() const { return network_error.empty() && data_error.empty(); }
    std::string ToString() const;

    // The status of HTTP, or one of the two above.
    std::int64_t network_response_code = not_sent;
    std::string network_error;
    // None when there was no answer that could be read.
    std::optional<ServerResponse> server_response;
    // Why the report was given up in place of being sent.
    std::string data_error;
    // For the listener's own use: the upload leaves it empty.
    std::string file_path;
};

} // namespace diagnostics::reports
