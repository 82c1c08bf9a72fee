// The game's log.
#pragma once

#include <concepts>
#include <exception>
#include <string_view>

namespace app::logger {

class ProjectLogger {
public:
    static void Log(std::string_view message);
    static void LogWarning(std::string_view message);
    static void LogError(std::string_view message);
    static void LogException(const std::exception_ptr& exception);
};

} // namespace app::logger
