#include "library/core/logging/outputs.h"

#include <cstring>

#include "engine/base/log_listener.h"
#include "library/core/io/system_io.h"

namespace core::logging {
namespace {

// Held while a logger writes to its file. That the file can't be written is told to the console alone meanwhile: a
// listener could write to the same logger, and wait for this lock for ever.
class FileLock {
public:
    explicit FileLock(std::mutex& mutex) : lock_(mutex) {}

private:
    const std::scoped_lock<std::mutex> lock_;
    const engine::ConsoleOnly no_listeners_;
};

} // namespace

// --- a file for a module ---

DebugLogger::DebugLogger(const std::string& tag, const std::filesystem::path& directory, const io::CryptControl& crypto)
    : crypto_(crypto) {
    if (directory.empty()) return;
    file_ = io::ApplicationRoot::CreatePath(directory / (tag + "Log.txt"));
    io::SystemIO().OverWriteAllText(file_, "", io::Encoding::Utf8);
}

bool DebugLogger::IsLog(TypeLog level, const LogName&, const LogName&) { return Passes(level, filter_); }

void DebugLogger::Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) {
    if (!Passes(level, filter_) || file_.empty()) return;
    std::string line = runtime::StringBuilderPool::GetStringBuilder(256);
    const FileLock lock(lock_);
    LogStringFactory::CreateStringBuilder(line, level, sender, tag, message);
    io::SystemIO().AppendWriteAllTextWithCrypt(file_, line, io::Encoding::Utf8, crypto_);
    runtime::StringBuilderPool::Recycle(std::move(line));
}

// --- console and file ---

ConsoleLogger::ConsoleLogger(std::string module_tag, const io::CryptControl& crypto)
    : module_tag_(std::move(module_tag)), crypto_(crypto) {}

bool ConsoleLogger::IsLog(TypeLog level, const LogName&, const LogName&) {
    return is_enabled_ || level == TypeLog::Exception;
}

void ConsoleLogger::Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) {
    if (!IsLog(level, sender, tag)) return;
    const std::string name = tag.Or(module_tag_).Text();
    if (level == TypeLog::Exception || level == TypeLog::Error)
        engine::LogError(name, message);
    else if (level == TypeLog::Warning)
        engine::LogWarning(name, message);
    else
        engine::Log(name, message);

    {
        const FileLock lock(lock_);
        if (!std::exchange(has_written_, true)) {
            const auto path = engine::files::DataFolder() / (module_tag_ + "Log.txt");
            std::error_code missing;
            std::filesystem::resize_file(path, 0, missing);
            file_.Open(path);
        }
        std::string entry = "[" + runtime::GetFormattedTime(engine::Clock::LocalNow()) + "] " + name + ": ";
        entry.append(message).append("\n\n");
        crypto_.Crypt(entry);
        if (file_.Append(entry) != engine::files::Result::DiskFull) return;
        file_.Close();
    }
    engine::LogError(module_tag_, "DebugLogger: disk full exception (code " + engine::ToText(ENOSPC) + ") \n" +
                                      std::strerror(ENOSPC));
}

// --- passing on ---

static constexpr std::size_t most_kept = 1000;
static constexpr engine::TimeSpan longest_kept(300 * engine::TimeSpan::ticks_per_second);

LoggerProxy::LoggerProxy(std::string prefix, std::shared_ptr<ILogging> logger)
    : prefix_(std::move(prefix)), logger_(std::move(logger)) {}

LogName LoggerProxy::WithPrefix(const LogName& tag) const {
    std::string text;
    AppendWithBrackets(text, prefix_);
    AppendWithBrackets(text, tag.Text());
    return text;
}

bool LoggerProxy::IsLog(TypeLog level, const LogName& sender, const LogName& tag) {
    if (const auto filter = filter_.load()) return Passes(level, *filter);
    std::unique_lock lock(lock_);
    const auto logger = logger_;
    lock.unlock();
    return !logger || logger->IsLog(level, sender, WithPrefix(tag));
}

void LoggerProxy::Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) {
    if (!IsLog(level, sender, tag)) return;
    std::unique_lock lock(lock_);
    if (const auto logger = logger_) {
        lock.unlock();
        return logger->Log(level, sender, WithPrefix(tag), message);
    }
    if (!first_kept_) first_kept_ = engine::Clock::UtcNow();
    if (IsTooLate()) return kept_.clear();
    if (kept_.size() == most_kept) kept_.pop_front();
    kept_.push_back({level, sender, tag, std::string(message)});
}

bool LoggerProxy::IsTooLate() const { return first_kept_ && engine::Clock::UtcNow() - *first_kept_ > longest_kept; }

void LoggerProxy::Set(std::shared_ptr<ILogging> logger) {
    std::unique_lock lock(lock_);
    if (logger == logger_) return;
    logger_ = std::move(logger);
    if (IsTooLate()) kept_.clear();
    const std::deque<Line> kept = std::exchange(kept_, {});
    first_kept_.reset();
    lock.unlock();
    for (const Line& line : kept) Log(line.level, line.sender, line.tag, line.message);
}

std::shared_ptr<ILogging> CreateProxyLogger(const std::string& tag, bool crypt, std::optional<FilterState> filter,
                                            std::shared_ptr<ILogging> logger) {
    if (!logger) {
        const auto file = std::make_shared<DebugLogger>(tag, tag, io::CryptControl(crypt));
        if (filter) file->SetFilterState(*filter);
        logger = file;
    }
    const auto proxy = std::make_shared<LoggerProxy>(tag, std::move(logger));
    if (filter) proxy->SetFilterState(*filter);
    return proxy;
}

} // namespace core::logging
