// The messages between the game and the reports server.
#pragma once

#include "library/diagnostics/reports/upload/additional_data.h"

namespace diagnostics::reports {

struct UploadData {
    // Leaves the archive out. Throws `NullError` when the reason of the report is missing or damaged.
    static UploadData Of(const Report& report, ReportsParameters& parameters);
    std::string ToString() const;

    std::string type = "in.submit_crash_reports";
    std::string project_uid, platform, version;
    // False when a person has asked for the report.
    bool is_automatic = true;
    // The name of the archive, which is the id of the report, and its bytes as Base64.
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

// The result of one request.
struct UploadReportResponse {
    static constexpr std::int64_t not_sent = -1, request_fault = -1001;
    bool IsUploaded() const { return network_error.empty() && data_error.empty(); }
    std::string ToString() const;

    // The HTTP status, or one of the two constants above.
    std::int64_t network_response_code = not_sent;
    std::string network_error;
    // No value when the server has not answered, or its answer can't be read.
    std::optional<ServerResponse> server_response;
    // Why the report could not be sent at all; empty when it was.
    std::string data_error;
    // The upload leaves this empty. Listeners may use it.
    std::string file_path;
};

} // namespace diagnostics::reports
