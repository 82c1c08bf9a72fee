// The three ways into the log. All may be used on any thread. When a line can't be logged, the reason is written to the
// console and the line is lost.
#pragma once

#include "engine/base/log_listener.h"
#include "library/diagnostics/logs/filter.h"

namespace diagnostics::logs {

// Ignores all lines until the configuration switches it on, with the setting that is its name followed by "Enable".
class LogProviderBase : public ILogProvider, public IParametersUpdate {
public:
    explicit LogProviderBase(std::string name) : name_(std::move(name)) {}

    bool IsActive() const { return is_active_; }
    virtual void SetActive(bool is_active) { is_active_ = is_active; }
    void OnUpdateParameters(const Parameters& parameters) override;

protected:
    // The stack for a line of this level; errors and exceptions always get one. `text` is a stack that is known
    // already; when it is empty, the caller's stack is taken.
    StackTrace CreateStacktrace(TypeLog level, std::string text = {}) const;
    void Send(const char* operation, LogData record, std::string_view default_tag = {}) const;

private:
    const std::string name_;
    std::atomic<bool> is_active_ = false, wants_stacks_ = false;
};

// The logger of the game and of all library modules.
class CustomLogProvider final : public LogProviderBase, public core::logging::ILogging {
public:
    explicit CustomLogProvider(std::shared_ptr<const LogFilter> filter)
        : LogProviderBase("customLogProvider"), filter_(std::move(filter)) {}

    bool IsLog(TypeLog level, const LogName& sender, const LogName& tag) override;
    void Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) override;
    void LogFormat(TypeLog level, const LogName& sender, const LogName& tag, std::string_view format,
                   const std::vector<std::string>& texts);

private:
    const std::shared_ptr<const LogFilter> filter_;
};

TypeLog LevelOf(engine::LogChannel channel);

// For code that logs with the channels of the console instead of levels. It is switched on from the beginning.
class EngineLogProvider final : public LogProviderBase {
public:
    EngineLogProvider() : LogProviderBase("engineLogProvider") { SetActive(true); }

    void Log(engine::LogChannel channel, std::string_view message, std::string tag = {}, const LogName& context = {});
    void LogException(const std::exception_ptr& exception, const LogName& context = {});
    void LogFormat(engine::LogChannel channel, std::string_view format, const std::vector<std::string>& texts,
                   const LogName& context = {});
    // Also sets for which channels the console tells its listeners the stack.
    void OnUpdateParameters(const Parameters& parameters) override;
};

// Brings into the log whatever is written to the console. Must be owned by a shared pointer.
class EngineCallbackLogProvider final : public LogProviderBase,
                                        public engine::ILogListener,
                                        public std::enable_shared_from_this<EngineCallbackLogProvider> {
public:
    EngineCallbackLogProvider() : LogProviderBase("engineCallbackLogProvider") {}

    void SetActive(bool is_active) override;
    void HandleLog(const engine::LogLine& line, std::string stack) override;
};

} // namespace diagnostics::logs
