// The record of a freeze. It is attached to the report from memory, because the game could not write it to a file while
// it was frozen.
#pragma once

#include "library/diagnostics/frame/file_store.h"
#include "library/diagnostics/reports/model/report_info.h"

namespace diagnostics::reports {

struct AnrInfo final : ReportInfo {
    static constexpr const char* item_name = "AnrInfo";
    AnrInfo() : ReportInfo(item_name) {}

    // Makes the record ready to be attached. To be called when all fields are set.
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
