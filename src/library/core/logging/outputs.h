// Where the lines of the library modules go. Every logger here can be called from any thread.
#pragma once

#include <filesystem>
#include <mutex>

#include "engine/files/files.h"
#include "library/core/io/crypt_control.h"
#include "library/core/logging/logging.h"

namespace core::logging {

// The log file of one module, `<directory>/<tag>Log.txt` in the folder of all modules. The file holds the lines of one
// run.
class DebugLogger final : public ILogging {
public:
    // Without a directory it writes nothing.
    DebugLogger(const std::string& tag, const std::filesystem::path& directory, const io::CryptControl& crypto);
    void SetFilterState(FilterState filter) { filter_ = filter; }

    bool IsLog(TypeLog level, const LogName& sender, const LogName& tag) override;
    void Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) override;

private:
    std::atomic<FilterState> filter_ = FilterState::Full;
    std::mutex lock_;
    std::filesystem::path file_;
    // One scrambled stream from the first byte of the file to the last.
    io::CryptControl crypto_;
};

// For a module that writes to the console as well. Its file stands in the folder of the player's data and has a form of
// its own: "[time] tag: message", and an empty line after each. When the disk is full, only the console goes on.
class ConsoleLogger final : public ILogging {
public:
    ConsoleLogger(std::string module_tag, const io::CryptControl& crypto);
    // A logger that is switched off still writes exceptions.
    void SetEnabled(bool is_enabled) { is_enabled_ = is_enabled; }

    bool IsLog(TypeLog level, const LogName& sender, const LogName& tag) override;
    // A line without a tag gets the tag of the module.
    void Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) override;

private:
    const std::string module_tag_;
    std::atomic<bool> is_enabled_ = true;
    std::mutex lock_;
    // The file of the last run stays until this run writes its first line.
    bool has_written_ = false;
    engine::files::Appender file_;
    io::CryptControl crypto_;
};

// Takes the place of a `ConsoleLogger` where there is a logger already. It passes the lines on, and those without a tag
// get the tag of the module.
class ModuleTagLogger final : public ILogging {
public:
    ModuleTagLogger(std::string module_tag, std::shared_ptr<ILogging> logger)
        : module_tag_(std::move(module_tag)), logger_(std::move(logger)) {}
    bool IsLog(TypeLog level, const LogName& sender, const LogName& tag) override {
        return logger_->IsLog(level, sender, tag.Or(module_tag_));
    }
    void Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) override {
        logger_->Log(level, sender, tag.Or(module_tag_), message);
    }

private:
    LogName module_tag_;
    std::shared_ptr<ILogging> logger_;
};

// Passes lines on, with its prefix before their tags. While it has no logger it keeps the last 1000, for five minutes
// after the first; from then on it drops everything until it gets one.
class LoggerProxy final : public ILogging {
public:
    explicit LoggerProxy(std::string prefix = {}, std::shared_ptr<ILogging> logger = {});

    // The new logger also gets the lines that were kept.
    void Set(std::shared_ptr<ILogging> logger);
    // Chooses the levels that are passed on. The filter of the logger itself may still refuse them.
    void SetFilterState(FilterState filter) { filter_ = filter; }

    bool IsLog(TypeLog level, const LogName& sender, const LogName& tag) override;
    void Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) override;

private:
    struct Line {
        TypeLog level;
        LogName sender, tag;
        std::string message;
    };

    LogName WithPrefix(const LogName& tag) const;
    bool IsTooLate() const;

    const std::string prefix_;
    std::atomic<std::optional<FilterState>> filter_;
    // Guards the members below.
    std::mutex lock_;
    std::shared_ptr<ILogging> logger_;
    std::deque<Line> kept_;
    std::optional<engine::DateTime> first_kept_;
};

// The logger of a library module: the given one, or a file of its own in a folder of its own, under the module's tag.
std::shared_ptr<ILogging> CreateProxyLogger(const std::string& tag, bool crypt, std::optional<FilterState> filter = {},
                                            std::shared_ptr<ILogging> logger = {});

} // namespace core::logging
