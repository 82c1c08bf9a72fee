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

    // From now on lines wait for a logger: the last 1000, for five minutes. Until then, and when none has come in that
    // time, they go to the console.
    static void InitDeferredLogs();
    // It gets what has waited. Null is `Dispose`.
    static void Init(std::shared_ptr<core::logging::ILogging> logger);
    // Lines wait again.
    static void Dispose() { Init(nullptr); }
    // No logger will come: what has waited goes to the console, and so does what follows.
    static void UseConsole();
    // The logger refuses all other levels, whoever asks: it need not be asked.
    static void SetPossibleLevels(TypeLog levels) { possible_levels_ = int(levels); }

    // Always the same.
    static std::shared_ptr<core::logging::ILogging> GetLogger();

    static bool IsLogEnable(TypeLog type);
    // False when the line is not wanted.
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
