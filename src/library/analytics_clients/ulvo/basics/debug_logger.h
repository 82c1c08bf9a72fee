// The log of the client. What is written before it has a logger is kept for that.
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

    // For lines that cost something to put together.
    static bool IsDebug();
    static void Debug(const std::string& message);
    // Further lines stand below the message, the parameters further in than the information.
    static void Log(const std::string& message, const Lines& information = {}, const Lines& parameters = {});
    static void LogWarning(const std::string& message, const Lines& information = {}, const Lines& parameters = {});
    static void LogError(const std::string& message, const Lines& information = {}, const Lines& parameters = {});
};

} // namespace ulvo
