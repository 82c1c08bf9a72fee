#pragma once

#include "library/core/logging/logging.h"

namespace analytics {

// Keeps warnings and worse, behind their [tag] if they have one.
struct TestLog final : core::logging::ILogging {
    using LogName = core::logging::LogName;
    using TypeLog = core::logging::TypeLog;
    bool IsLog(TypeLog level, const LogName&, const LogName&) override { return level <= TypeLog::Warning; }
    void Log(TypeLog, const LogName&, const LogName& tag, std::string_view message) override {
        lines.push_back((tag.Text().empty() ? "" : "[" + tag.Text() + "]") + std::string(message));
    }

    std::vector<std::string> lines;
};

} // namespace analytics
