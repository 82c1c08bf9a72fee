// The log for those who hold no logger. From any thread. Ask first, and put into words only what is wanted:
//
//     if (const auto log = DebugEx::IsLogDebug(this, "Shop")) log.Log(Describe(offer));
#pragma once

#include <atomic>

#include "library/core/logging/logging.h"

namespace diagnostics {

class DebugEx {
public:
    using TypeLog = core::logging::TypeLog;
    using LogName = core::logging::LogName;
    using LoggerFacade = core::logging::LoggerFacade;

    // From now on lines wait for `Init`: the last 1000 of them, for five minutes. Before this call, and after those
    // five minutes, they go to the console.
    static void InitDeferredLogs();
    // Gives the waiting lines, and all later ones, to this logger. With null it does what `Dispose` does.
    static void Init(std::shared_ptr<core::logging::ILogging> logger);
    // Takes the logger away. Lines wait for the next one.
    static void Dispose() { Init(nullptr); }
    // Writes the waiting lines, and all later ones, to the console. For the time when no logger will come any more.
    static void UseConsole();
    // The levels that the logger takes from at least one sender. Lines of other levels are dropped without asking it.
    static void SetPossibleLevels(TypeLog levels) { possible_levels_ = int(levels); }

    // A logger that does what this class does. It is the same one before and after `Init`.
    static std::shared_ptr<core::logging::ILogging> GetLogger();

    static bool IsLogEnable(TypeLog type);
    // The answer converts to false when nobody wants a line of this level.
    template <class Sender, class Tag>
    static LoggerFacade CreateLiteLogger(const Sender& sender, const Tag& tag, TypeLog type) {
        if (int(type) & ~possible_levels_.load(std::memory_order_relaxed)) return {};
        return Ask(sender, tag, type);
    }
    static auto IsLogTrace(const auto& sender, const auto& tag) {
        return CreateLiteLogger(sender, tag, TypeLog::Trace);
    }
    static auto IsLogDebug(const auto& sender, const auto& tag) {
        return CreateLiteLogger(sender, tag, TypeLog::Debug);
    }
    static auto IsLogInfo(const auto& sender, const auto& tag) { return CreateLiteLogger(sender, tag, TypeLog::Info); }
    static auto IsLogWarning(const auto& sender, const auto& tag) {
        return CreateLiteLogger(sender, tag, TypeLog::Warning);
    }
    static auto IsLogError(const auto& sender, const auto& tag) {
        return CreateLiteLogger(sender, tag, TypeLog::Error);
    }
    static auto IsLogException(const auto& sender, const auto& tag) {
        return CreateLiteLogger(sender, tag, TypeLog::Exception);
    }

    static void LogEx(const LogName& sender, TypeLog type, const LogName& tag, const auto& message) {
        CreateLiteLogger(sender, tag, type).Log(message);
    }
    static void LogTrace(const auto& message, const LogName& tag = {}, const LogName& sender = {}) {
        LogEx(sender, TypeLog::Trace, tag, message);
    }
    static void LogDebug(const auto& message, const LogName& tag = {}, const LogName& sender = {}) {
        LogEx(sender, TypeLog::Debug, tag, message);
    }
    static void LogInfo(const auto& message, const LogName& tag = {}, const LogName& sender = {}) {
        LogEx(sender, TypeLog::Info, tag, message);
    }
    static void LogWarning(const auto& message, const LogName& tag = {}, const LogName& sender = {}) {
        LogEx(sender, TypeLog::Warning, tag, message);
    }
    static void LogError(const auto& message, const LogName& tag = {}, const LogName& sender = {}) {
        LogEx(sender, TypeLog::Error, tag, message);
    }
    static void LogException(const auto& message, const LogName& tag = {}, const LogName& sender = {}) {
        LogEx(sender, TypeLog::Exception, tag, message);
    }

private:
    static LoggerFacade Ask(LogName sender, LogName tag, TypeLog type);
    static inline std::atomic<int> possible_levels_ = int(TypeLog::All);
};

} // namespace diagnostics
