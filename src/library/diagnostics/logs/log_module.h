// The way of a line: from a provider through the filter to every output, inside the call that logs it.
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

    // Empty when it can't be made.
    Path LogsDirectory() const { return services_.session_manager.Directory("Logs"); }
    // May be kept for longer than the center lives, and is deaf then.
    std::shared_ptr<core::logging::ILogging> Logger() const;
    EngineLogProvider& EngineLogger() const { return *engine_logger_; }

    // Outputs get a record in the order in which they came.
    void RegisterLogOutput(std::shared_ptr<ILogOutput> output);
    void UnRegisterLogOutput(ILogOutput& output);
    void RegisterLogProvider(std::shared_ptr<ILogProvider> provider);
    void UnRegisterLogProvider(ILogProvider& provider);

    // No record goes anywhere from now on.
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
    // A record keeps the list that it began with.
    std::shared_ptr<const Outputs> outputs_ = std::make_shared<Outputs>();
    std::vector<std::shared_ptr<IParametersUpdate>> configured_;
    bool is_running_ = false, is_behind_facade_ = false;
    // Records that are on their way, one inside the other.
    int depth_ = 0;
};

class LogsBuilder final : public BuilderNode {
public:
    LogsBuilder() : BuilderNode(Order::Logs) {}

    LogsBuilder& AddLogProvider(std::shared_ptr<ILogProvider> provider);
    // These come before the console and the files.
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
