#pragma once

#include "library/core/logging/logging.h"

namespace analytics {

// Keeps warnings and worse.
struct TestLog final : core::logging::ILogging {
    using LogName = core::logging::LogName;
    using TypeLog = core::logging::TypeLog;
    bool IsLog(TypeLog level, const LogName&, const LogName&) override { return level <= TypeLog::Warning; }
    void Log(TypeLog, const LogName&, const LogName&, std::string_view message) override {
        lines.emplace_back(message);
    }

    std::vector<std::string> lines;
};

} // namespace analytics
