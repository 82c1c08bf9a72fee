// The console: the one place where everything that went wrong leaves a trace.
#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class LogChannel { Plain, Warning, Error, Exception };

struct LogLine {
    LogChannel channel;
    std::string sender;
    std::string text;
};

// These can be called on any thread. `sender` is a room and a class, such as "scene.World".
void Log(std::string_view sender, std::string_view text);
void LogWarning(std::string_view sender, std::string_view text);
void LogError(std::string_view sender, std::string_view text);
void LogException(std::string_view sender, std::string_view text);
void LogException(std::string_view sender, const std::exception_ptr& exception);
// Logs the exception that is being handled: call it inside a catch block.
void LogCurrentException(std::string_view sender);

// The text of an exception and of those that are nested in it.
std::string Describe(const std::exception_ptr& exception);

// Keeps the lines written while it lives instead of printing them.
class LogCapture {
public:
    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    std::vector<LogLine> Lines() const;
    // How many lines of a channel hold the text.
    int Count(LogChannel channel, std::string_view text = "") const;
    void Clear();

private:
    LogCapture* outer_;
    std::vector<LogLine> lines_;
    friend void Write(LogChannel, std::string_view, std::string_view);
};

} // namespace engine
