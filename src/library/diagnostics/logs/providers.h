// The three ways into the log. From any thread; whatever fails behind them is said on the console and costs the line.
#pragma once

#include "engine/base/log_listener.h"
#include "library/diagnostics/logs/filter.h"

namespace diagnostics::logs {

// Deaf until the configuration switches it on, by its name with "Enable" after it.
class LogProviderBase : public ILogProvider, public IParametersUpdate {
public:
    explicit LogProviderBase(std::string name) : name_(std::move(name)) {}

    bool IsActive() const { return is_active_; }
    virtual void SetActive(bool is_active) { is_active_ = is_active; }
    void OnUpdateParameters(const Parameters& parameters) override;

protected:
    // Failures always get one. Without a text it is the caller's.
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

// For code that thinks in the console's channels. On from the beginning.
class EngineLogProvider final : public LogProviderBase {
public:
    EngineLogProvider() : LogProviderBase("engineLogProvider") { SetActive(true); }

    void Log(engine::LogChannel channel, std::string_view message, std::string tag = {}, const LogName& context = {});
    void LogException(const std::exception_ptr& exception, const LogName& context = {});
    void LogFormat(engine::LogChannel channel, std::string_view format, const std::vector<std::string>& texts,
                   const LogName& context = {});
    // Also says which lines of the console come with a stack.
    void OnUpdateParameters(const Parameters& parameters) override;
};

// Whatever is written to the console. Held by shared pointer.
class EngineCallbackLogProvider final : public LogProviderBase,
                                        public engine::ILogListener,
                                        public std::enable_shared_from_this<EngineCallbackLogProvider> {
public:
    EngineCallbackLogProvider() : LogProviderBase("engineCallbackLogProvider") {}

    void SetActive(bool is_active) override;
    void HandleLog(const engine::LogLine& line, std::string stack) override;
};

} // namespace diagnostics::logs
