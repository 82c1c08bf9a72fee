/*
 * Sends each log line to the console or a capture, and then to the listeners. The log functions
 * all meet in `Write`, which holds one lock while it stores or prints the line and releases it
 * before the listeners are called. That lock guards the current capture, the captured lines and
 * the list of listeners. The settings are atomics instead, and `console_only` belongs to each
 * thread.
 */
#include "engine/base/log.h"

#include <unistd.h>

#include <cerrno>
#include <mutex>

#include "engine/base/log_listener.h"
#include "engine/base/stack.h"

namespace engine {
namespace {

std::mutex& Lock() {
    // Not freed on purpose: code that logs while static objects are being destroyed still finds a
    // lock.
    static std::mutex& lock = *new std::mutex;
    return lock;
}
// The innermost capture; those around it are reached through `outer_`.
LogCapture* capture = nullptr;

std::vector<std::weak_ptr<ILogListener>>& Listeners() {
    // Weak pointers, so being listed here does not keep a listener alive.
    static auto& listeners = *new std::vector<std::weak_ptr<ILogListener>>;
    return listeners;
}
// Indexed by channel, like `names` in `Print`; both must follow the order of `LogChannel`.
std::atomic<LogStack> stacks[]{LogStack::None, LogStack::None, LogStack::Names, LogStack::Names};
std::atomic<ConsoleLines> console_lines = ConsoleLines::All;
// A count and not a flag, so that `ConsoleOnly` objects can be nested.
thread_local int console_only = 0;

// Not under the lock: listeners have locks of their own, under which they write here.
void TellListeners(LogChannel channel, std::string_view sender, std::string_view text) {
    if (console_only) return;
    std::unique_lock lock(Lock());
    // A copy, so that other threads can change the list while the listeners run.
    const auto listeners = Listeners();
    lock.unlock();
    // What a listener logs from here on this thread does not come back to the listeners, which
    // could go on without end.
    const ConsoleOnly no_echo;
    for (const auto& each : listeners)
        if (const auto listener = each.lock())
            listener->HandleLog({channel, std::string(sender), std::string(text)},
                                stacks[int(channel)] == LogStack::Names ? StackText(CaptureStack()) : "");
}

// Under the lock.
void Print(LogChannel channel, std::string_view sender, std::string_view text) {
    static constexpr const char* names[] = {"", "warning: ", "error: ", "exception: "};
    // One shared buffer that keeps its memory between lines, which is why the lock is needed.
    static std::string& line = *new std::string;
    line.assign(names[int(channel)]).append("[").append(sender).append("] ").append(text) += '\n';
    const int console = channel == LogChannel::Plain ? STDOUT_FILENO : STDERR_FILENO;
    // Past all buffers: the last lines of a program that is killed are the ones that are wanted.
    for (std::string_view left = line; !left.empty();) {
        // May take only part of the line; the loop goes on with the rest. An interrupted call is
        // repeated, and any other error drops what is left.
        const ssize_t written = write(console, left.data(), left.size());
        if (written > 0)
            left.remove_prefix(std::size_t(written));
        else if (written == 0 || errno != EINTR)
            return;
    }
}

} // namespace

void Write(LogChannel channel, std::string_view sender, std::string_view text) {
    std::unique_lock lock(Lock());
    // A capture takes lines from all threads and keeps them off the console. Listeners still get
    // them.
    if (capture)
        capture->lines_.push_back({channel, std::string(sender), std::string(text)});
    else if (channel != LogChannel::Plain || console_lines == ConsoleLines::All)
        Print(channel, sender, text);
    lock.unlock();
    TellListeners(channel, sender, text);
}

// Under the lock.
static void Forget(const ILogListener& listener) {
    // Also clears out listeners that no longer exist.
    std::erase_if(Listeners(), [&](const auto& each) { return each.expired() || each.lock().get() == &listener; });
}

void AddLogListener(const std::shared_ptr<ILogListener>& listener) {
    // Removing a known listener and adding it again happens under one lock. Otherwise it would miss what another thread
    // logs in between.
    const std::scoped_lock lock(Lock());
    Forget(*listener);
    Listeners().push_back(listener);
}
void RemoveLogListener(const ILogListener& listener) {
    const std::scoped_lock lock(Lock());
    Forget(listener);
}
void SetLogStack(LogChannel channel, LogStack stack) { stacks[int(channel)] = stack; }
void SetConsoleLines(ConsoleLines lines) { console_lines = lines; }
ConsoleOnly::ConsoleOnly() { ++console_only; }
ConsoleOnly::~ConsoleOnly() { --console_only; }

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
        // Throwing it again is how the type behind the pointer can be found out.
        std::rethrow_exception(exception);
    } catch (const std::exception& error) {
        std::string text = error.what();
        // Follows nested exceptions from the outside in, joined as "outer: inner".
        if (const auto* nested = dynamic_cast<const std::nested_exception*>(&error); nested && nested->nested_ptr())
            text += ": " + Describe(nested->nested_ptr());
        return text;
    } catch (...) {
        return "something that is no std::exception";
    }
}

LogCapture::LogCapture() {
    const std::scoped_lock lock(Lock());
    // Captures form a stack. They must end in reverse order, because each one puts back the
    // capture it found.
    outer_ = std::exchange(capture, this);
}
LogCapture::~LogCapture() {
    const std::scoped_lock lock(Lock());
    capture = outer_;
}
std::vector<LogLine> LogCapture::Lines() const {
    const std::scoped_lock lock(Lock());
    // A copy made under the lock, as other threads may still be adding lines.
    return lines_;
}
int LogCapture::Count(LogChannel channel, std::string_view text) const {
    const std::scoped_lock lock(Lock());
    int count = 0;
    // An empty text is found in every line, so it counts the whole channel.
    for (const LogLine& line : lines_) count += line.channel == channel && line.text.find(text) != std::string::npos;
    return count;
}
void LogCapture::Clear() {
    const std::scoped_lock lock(Lock());
    lines_.clear();
}

} // namespace engine
