// What is known of a freeze. It is attached from memory, as the run that froze had no chance to write it.
#pragma once

#include "library/diagnostics/frame/file_store.h"
#include "library/diagnostics/reports/model/report_info.h"

namespace diagnostics::reports {

struct AnrInfo final : ReportInfo {
    static constexpr const char* item_name = "AnrInfo";
    AnrInfo() : ReportInfo(item_name) {}

    // Once the fields are filled.
    void SetContent(const CryptControl& scrambler) {
        const std::string key = Paths::InfoFile(item_name);
        content = scrambler.IsActive()
                      ? ContentData{TypeContent::Bytes, {{key, Converter::ToBinaryJsonWithCrypt(*this, scrambler)}}}
                      : ContentData{TypeContent::String, {{key, Converter::ToJson(*this)}}};
    }

    bool is_current_session = false;
    std::string thread, stacktrace;

    static void Describe(auto& type) {
        type.Field("isCurrentSession", &AnrInfo::is_current_session);
        type.Field("thread", &AnrInfo::thread);
        type.Field("stacktrace", &AnrInfo::stacktrace);
    }
};

} // namespace diagnostics::reports
