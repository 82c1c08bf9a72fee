// The game's log.
#pragma once

#include <exception>
#include <memory>
#include <string_view>

namespace core::logging {
class ILogging;
}

namespace app::logger {

class ProjectLogger {
public:
    static void Log(std::string_view message);
    static void LogWarning(std::string_view message);
    static void LogError(std::string_view message);
    static void LogException(const std::exception_ptr& exception);

    // Where the lines go, and which levels. Without one they go to the console.
    static void SetLogger(std::shared_ptr<core::logging::ILogging> logger);
    // For library modules. Keeps their lines until there is a logger.
    static std::shared_ptr<core::logging::ILogging> GetLogger();
};

} // namespace app::logger
