// The game's log.
#pragma once

#include <exception>
#include <memory>
#include <string_view>

namespace core::logging {
class ILogging;
}

namespace game_foundation::logger {

class ProjectLogger {
public:
    static void Log(std::string_view message);
    static void LogWarning(std::string_view message);
    static void LogError(std::string_view message);
    static void LogException(const std::exception_ptr& exception);

    // The logger that library modules are given.
    static std::shared_ptr<core::logging::ILogging> GetLogger();
    // Where the lines of library modules go. Null sends them the same way as the game's own lines.
    static void SetLogger(std::shared_ptr<core::logging::ILogging> logger);
};

} // namespace game_foundation::logger
