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

    // For library modules.
    static std::shared_ptr<core::logging::ILogging> GetLogger();
    // Where their lines go. Without one they take the way of the game's own.
    static void SetLogger(std::shared_ptr<core::logging::ILogging> logger);
};

} // namespace game_foundation::logger
