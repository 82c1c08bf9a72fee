// Stands in for the log of the diagnostics until they are built. Without one, nobody would hear the library modules.
#pragma once

#include "engine/base/log.h"
#include "library/core/logging/logging.h"

namespace not_yet {

class ConsoleLog final : public core::logging::ILogging {
public:
    using TypeLog = core::logging::TypeLog;
    using LogName = core::logging::LogName;

    bool IsLog(TypeLog level, const LogName&, const LogName&) override {
        return Passes(level, core::logging::FilterState::Default);
    }
    void Log(TypeLog level, const LogName& sender, const LogName&, std::string_view message) override {
        if (level == TypeLog::Exception) return engine::LogException(sender.Text(), message);
        if (level == TypeLog::Error) return engine::LogError(sender.Text(), message);
        if (level == TypeLog::Warning) return engine::LogWarning(sender.Text(), message);
        engine::Log(sender.Text(), message);
    }
};

} // namespace not_yet
