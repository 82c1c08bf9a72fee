// The reason for a report, in two small records that are files in its archive.
#pragma once

#include <filesystem>

#include "engine/base/enumeration.h"

namespace diagnostics::reports {

NAMED_ENUM(ReportType, std::int32_t, Unknown, Log, PlatformGlitch, Unique, Lags)

// Identifies a reason, so that repeats are noticed.
struct HashReport {
    static HashReport Of(std::string_view text);
    bool operator==(const HashReport&) const = default;

    std::int32_t value = 0;
    // The length of the text in UTF-16 units.
    std::int32_t length = 0;
};

struct ReasonInfo {
    static constexpr const char* item_name = "ReasonInfo";
    HashReport Hash() const { return {hash, data_length}; }

    std::int32_t session = 0;
    std::string date;
    // True for a reason that is reported every time, also when it repeats.
    bool unique_hash = false;
    std::int32_t hash = 0, data_length = 0;
    // The source of the report, usually the name of a `ReportType`.
    std::string type;
    std::filesystem::path file_path;

    static void Describe(auto& type) {
        type.Field("session", &ReasonInfo::session);
        type.Field("date", &ReasonInfo::date);
        type.Field("unique_hash", &ReasonInfo::unique_hash);
        type.Field("hash", &ReasonInfo::hash);
        type.Field("data_length", &ReasonInfo::data_length);
        type.Field("type", &ReasonInfo::type);
    }
};

struct ReasonData {
    static constexpr const char* item_name = "ReasonData";

    // What happened: the level of a log line, the detector of a lag, who asked for the report.
    std::string type;
    std::string tag, sender, message, first_stack_line, stacktrace, title;
    // Sent to the server in place of the stack, unless it is empty. The server groups reports by it.
    std::string stacktrace_report;
    std::filesystem::path file_path;

    static void Describe(auto& type) {
        type.Field("type", &ReasonData::type);
        type.Field("tag", &ReasonData::tag);
        type.Field("sender", &ReasonData::sender);
        type.Field("message", &ReasonData::message);
        type.Field("first_stack_line", &ReasonData::first_stack_line);
        type.Field("stacktrace", &ReasonData::stacktrace);
        type.Field("title", &ReasonData::title);
        type.Field("stacktrace_report", &ReasonData::stacktrace_report);
    }
};

struct Reason {
    // Fills in the hash, the date if it is empty, and the paths of the two files in the folder of the session. Without
    // a folder the paths stay empty.
    static Reason Build(ReasonInfo info, ReasonData data, const std::filesystem::path& session_folder);

    ReasonInfo info;
    ReasonData data;
};

} // namespace diagnostics::reports
