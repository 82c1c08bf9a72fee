// The client's log. Lines that are written before `SetLogger` are kept for the logger.
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace core::logging {
class ILogging;
}

namespace ulvo {

class DebugLogger {
public:
    using Lines = std::vector<std::string>;

    static void SetLogger(std::shared_ptr<core::logging::ILogging> logger);

    // Whether debug lines are logged at all; ask before putting an expensive one together.
    static bool IsDebug();
    static void Debug(const std::string& message);
    // `information` and `parameters` are further lines below the message, with the parameters indented further.
    static void Log(const std::string& message, const Lines& information = {}, const Lines& parameters = {});
    static void LogWarning(const std::string& message, const Lines& information = {}, const Lines& parameters = {});
    static void LogError(const std::string& message, const Lines& information = {}, const Lines& parameters = {});
};

} // namespace ulvo
