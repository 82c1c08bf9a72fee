#include "engine/base/log.h"

#include <cstdio>
#include <mutex>

namespace engine {
namespace {

std::mutex& Lock() {
    static std::mutex& lock = *new std::mutex;
    return lock;
}
LogCapture* capture = nullptr;

} // namespace

void Write(LogChannel channel, std::string_view sender, std::string_view text) {
    static constexpr const char* names[] = {"", "warning: ", "error: ", "exception: "};
    const std::scoped_lock lock(Lock());
    if (capture)
        capture->lines_.push_back({channel, std::string(sender), std::string(text)});
    else
        std::fprintf(channel == LogChannel::Plain ? stdout : stderr, "%s[%.*s] %.*s\n", names[int(channel)],
                     int(sender.size()), sender.data(), int(text.size()), text.data());
    // The last lines of a program that is killed are the ones that are wanted.
    if (!capture) std::fflush(stdout);
}

void Log(std::string_view sender, std::string_view text) { Write(LogChannel::Plain, sender, text); }
void LogWarning(std::string_view sender, std::string_view text) { Write(LogChannel::Warning, sender, text); }
void LogError(std::string_view sender, std::string_view text) { Write(LogChannel::Error, sender, text); }
void LogException(std::string_view sender, std::string_view text) { Write(LogChannel::Exception, sender, text); }
void LogException(std::string_view sender, const std::exception_ptr& exception) {
    LogException(sender, Describe(exception));
}
void LogCurrentException(std::string_view sender) { LogException(sender, std::current_exception()); }

std::string Describe(const std::exception_ptr& exception) {
    if (!exception) return "no exception";
    try {
        std::rethrow_exception(exception);
    } catch (const std::exception& error) {
        std::string text = error.what();
        if (const auto* nested = dynamic_cast<const std::nested_exception*>(&error); nested && nested->nested_ptr())
            text += ": " + Describe(nested->nested_ptr());
        return text;
    } catch (...) {
        return "something that is no std::exception";
    }
}

LogCapture::LogCapture() {
    const std::scoped_lock lock(Lock());
    outer_ = std::exchange(capture, this);
}
LogCapture::~LogCapture() {
    const std::scoped_lock lock(Lock());
    capture = outer_;
}
std::vector<LogLine> LogCapture::Lines() const {
    const std::scoped_lock lock(Lock());
    return lines_;
}
int LogCapture::Count(LogChannel channel, std::string_view text) const {
    const std::scoped_lock lock(Lock());
    int count = 0;
    for (const LogLine& line : lines_) count += line.channel == channel && line.text.find(text) != std::string::npos;
    return count;
}
void LogCapture::Clear() {
    const std::scoped_lock lock(Lock());
    lines_.clear();
}

} // namespace engine
