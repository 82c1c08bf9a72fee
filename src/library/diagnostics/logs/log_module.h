// The log. A record goes from a provider through the filter to every output, all within the call that logs it.
#pragma once

#include "library/diagnostics/builder.h"
#include "library/diagnostics/logs/pipeline.h"

namespace diagnostics::logs {

class CustomLogProvider;
class EngineLogProvider;
class GroupsManager;
class LogFilter;

class LogModule final : IParametersUpdate {
public:
    explicit LogModule(ModuleParameters& services);
    ~LogModule() override;

    // Makes the folder when it is missing. Empty when that fails.
    Path LogsDirectory() const { return services_.session_manager.Directory("Logs"); }
    // May be used after the center was destroyed; it does nothing then.
    std::shared_ptr<core::logging::ILogging> Logger() const;
    EngineLogProvider& EngineLogger() const { return *engine_logger_; }

    // Outputs are called in the order in which they were registered.
    void RegisterLogOutput(std::shared_ptr<ILogOutput> output);
    void UnRegisterLogOutput(ILogOutput& output);
    void RegisterLogProvider(std::shared_ptr<ILogProvider> provider);
    void UnRegisterLogProvider(ILogProvider& provider);

    // From now on no output is called.
    void Stop();

private:
    friend class LogsBuilder;
    using Outputs = std::vector<std::shared_ptr<ILogOutput>>;
    struct Provider {
        std::shared_ptr<ILogProvider> provider;
        engine::Subscription records;
    };

    void Build(CustomFilterLog custom_filter);
    void JoinFacade();
    void OnUpdateParameters(const Parameters& parameters) override;
    void OnReceiveLog(const ILogProvider& provider, const LogData& record);
    void Configure(std::shared_ptr<IParametersUpdate> part);
    void StopConfiguring(IParametersUpdate* part);

    ModuleParameters& services_;
    std::shared_ptr<GroupsManager> selected_groups_, file_groups_;
    std::shared_ptr<LogFilter> filter_;
    std::shared_ptr<CustomLogProvider> logger_;
    std::shared_ptr<EngineLogProvider> engine_logger_;
    std::shared_ptr<ILogOutput> console_;
    std::map<std::string, Provider> providers_;
    // Replaced and never changed, so that an output may register another one while a record is under way.
    std::shared_ptr<const Outputs> outputs_ = std::make_shared<Outputs>();
    std::vector<std::shared_ptr<IParametersUpdate>> configured_;
    bool is_running_ = false, is_behind_facade_ = false;
    // How many records are being written inside of each other, when outputs log lines themselves.
    int depth_ = 0;
};

class LogsBuilder final : public BuilderNode {
public:
    LogsBuilder() : BuilderNode(Order::Logs) {}

    LogsBuilder& AddLogProvider(std::shared_ptr<ILogProvider> provider);
    // The output is called before those for the console and the files.
    LogsBuilder& AddLogOutput(std::shared_ptr<ILogOutput> output);
    LogsBuilder& SetCustomLogFilter(CustomFilterLog filter);

private:
    void OnInit() override;
    void OnBuild() override;
    void OnEndBuild() override;
    void OnClear() override;

    std::shared_ptr<LogModule> module_;
    CustomFilterLog custom_filter_;
};

} // namespace diagnostics::logs
