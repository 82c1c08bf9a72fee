/*
 * Connects providers to outputs. The event of a provider leads to `OnReceiveLog`, which asks the
 * filter and hands the record to one output after the other while the lock is held. The steps of
 * the builder depend on each other: `OnInit` creates the module, `OnBuild` makes the filter and
 * the standard parts, and `OnEndBuild` puts the logger behind `DebugEx`. Records are dropped until
 * the runner has called the function that `Build` gives it, and again after `Stop`.
 */
#include "library/diagnostics/logs/log_module.h"

#include "engine/scene/world.h"
#include "library/diagnostics/debug_ex.h"
#include "library/diagnostics/logs/console_output.h"
#include "library/diagnostics/logs/file_output.h"
#include "library/diagnostics/logs/providers.h"

namespace diagnostics::logs {

// How many records may be written inside of each other. An output that logs an error for every record that it gets
// would otherwise never end.
static constexpr int deepest = 3;

LogModule::LogModule(ModuleParameters& services) : services_(services) {}

LogModule::~LogModule() {
    Stop();
    const auto lock = LockLogs();
    // The subscriptions go with the providers. They call into this object, while a provider may
    // live on with another owner, such as one who took `Logger()`.
    providers_.clear();
}

void LogModule::Build(CustomFilterLog custom_filter) {
    selected_groups_ = std::make_shared<GroupsManager>("allSelectedTags");
    file_groups_ = std::make_shared<GroupsManager>("tagsDivisionFileOutput");
    // This module stands first in the list below and is thus told last. Its `OnUpdateParameters`
    // reads the levels from the filter and the selected groups, which must have their new values
    // by then.
    filter_ = std::make_shared<LogFilter>(selected_groups_, std::move(custom_filter), &services_.logger);
    // The updater tells the last of these first.
    for (IParametersUpdate* const part :
         std::initializer_list<IParametersUpdate*>{this, &services_.module, &services_.session_manager,
                                                   selected_groups_.get(), file_groups_.get(), filter_.get()})
        services_.module.Configuration().Updater().Registry(*part);

    logger_ = std::make_shared<CustomLogProvider>(filter_);
    engine_logger_ = std::make_shared<EngineLogProvider>();
    RegisterLogProvider(std::make_shared<EngineCallbackLogProvider>());
    RegisterLogProvider(engine_logger_);
    RegisterLogProvider(logger_);
    // Also kept as a member, because `OnReceiveLog` uses this output alone once there is no world.
    console_ = std::make_shared<EngineConsoleOutput>(selected_groups_);
    RegisterLogOutput(console_);
    RegisterLogOutput(std::make_shared<SaveFileLogOutput>(services_, file_groups_));
    services_.runner.Register(this, [this] {
        const auto lock = LockLogs();
        is_running_ = true;
    });
}

std::shared_ptr<core::logging::ILogging> LogModule::Logger() const { return logger_; }

void LogModule::JoinFacade() {
    // Needs the filter and the logger, so `Build` must have run. Later changes of the levels
    // arrive through `OnUpdateParameters`.
    DebugEx::Init(logger_);
    is_behind_facade_ = true;
    DebugEx::SetPossibleLevels(filter_->PossibleLevels());
}

void LogModule::OnUpdateParameters(const Parameters&) {
    if (is_behind_facade_) DebugEx::SetPossibleLevels(filter_->PossibleLevels());
}

void LogModule::Stop() {
    const auto lock = LockLogs();
    is_running_ = false;
    // The exchange resets the facade only once. When the destructor calls `Stop` a second time, a
    // logger that was set in the meantime stays.
    if (std::exchange(is_behind_facade_, false)) DebugEx::UseConsole();
}

void LogModule::OnReceiveLog(const ILogProvider& provider, const LogData& record) {
    // `SendLog` holds this lock already when it raises the event, so the lock must allow the same
    // thread to take it again. Other threads wait, and `depth_` therefore counts the nesting of
    // one thread only.
    const auto lock = LockLogs();
    // With a limit of 3, a record, one logged while it is written, and one logged during that are
    // handled. The fourth finds `depth_` at 3 and is dropped.
    if (!is_running_ || depth_ == deepest) return;
    // The program is ending, and what the other outputs need may be destroyed already.
    if (!engine::scene::World::Current()) return console_->OutputLog(provider, record);
    // The destructor lowers the depth even when an output throws. Otherwise three such failures
    // would silence the log for good.
    struct Deeper {
        int& depth;
        ~Deeper() { --depth; }
    } const deeper{++depth_};
    // Checked after the depth was raised, so that records logged by a custom filter count as
    // nested too.
    if (!filter_->CanSendByLogData(record)) return;
    // This pointer keeps the list and its outputs alive during the loop. An output registered
    // meanwhile gets the next record, and one unregistered meanwhile may still get this one.
    const auto outputs = outputs_;
    for (const auto& output : *outputs) output->OutputLog(provider, record);
}

// --- registering providers and outputs ---

void LogModule::RegisterLogOutput(std::shared_ptr<ILogOutput> output) {
    if (!output) return;
    const auto lock = LockLogs();
    if (!std::ranges::count(*outputs_, output->Type(), &ILogOutput::Type)) {
        // The list is copied, because a loop further up the stack may be walking through the old
        // one.
        const auto more = std::make_shared<Outputs>(*outputs_);
        more->push_back(output);
        outputs_ = more;
    }
    Configure(std::dynamic_pointer_cast<IParametersUpdate>(output));
}

void LogModule::UnRegisterLogOutput(ILogOutput& output) {
    const auto lock = LockLogs();
    StopConfiguring(dynamic_cast<IParametersUpdate*>(&output));
    const auto fewer = std::make_shared<Outputs>(*outputs_);
    std::erase_if(*fewer, [&](const auto& each) { return each.get() == &output; });
    // This may release the last owner, so the caller must not use `output` afterwards unless it
    // holds a pointer of its own.
    outputs_ = fewer;
}

void LogModule::RegisterLogProvider(std::shared_ptr<ILogProvider> provider) {
    if (!provider) return;
    const auto lock = LockLogs();
    if (!providers_.contains(provider->Type()))
        providers_[provider->Type()] = {provider, provider->GenerateEvent.Subscribe(this, &LogModule::OnReceiveLog)};
    Configure(std::dynamic_pointer_cast<IParametersUpdate>(provider));
}

void LogModule::UnRegisterLogProvider(ILogProvider& provider) {
    const auto lock = LockLogs();
    // Asked for first, because the next steps may release the last owners of the provider.
    const std::string type = provider.Type();
    StopConfiguring(dynamic_cast<IParametersUpdate*>(&provider));
    providers_.erase(type);
}

void LogModule::Configure(std::shared_ptr<IParametersUpdate> part) {
    if (!part) return;
    // The updater is given a mere reference, so this list keeps the part alive for as long as it
    // is registered. `StopConfiguring` therefore unregisters first and lets go afterwards.
    configured_.push_back(part);
    services_.module.Configuration().Updater().Registry(*part);
}

void LogModule::StopConfiguring(IParametersUpdate* part) {
    if (!part) return;
    services_.module.Configuration().Updater().UnRegistry(*part);
    std::erase_if(configured_, [&](const auto& each) { return each.get() == part; });
}

// --- LogsBuilder ---

LogsBuilder& LogsBuilder::AddLogProvider(std::shared_ptr<ILogProvider> provider) {
    // Takes effect at once, and so needs the module from `OnInit`.
    module_->RegisterLogProvider(std::move(provider));
    return *this;
}

LogsBuilder& LogsBuilder::AddLogOutput(std::shared_ptr<ILogOutput> output) {
    module_->RegisterLogOutput(std::move(output));
    return *this;
}

LogsBuilder& LogsBuilder::SetCustomLogFilter(CustomFilterLog filter) {
    // Only kept here until `OnBuild` hands it over. A filter set later has no effect, and a second
    // one replaces the first.
    custom_filter_ = std::move(filter);
    return *this;
}

void LogsBuilder::OnInit() { module_ = std::make_shared<LogModule>(Center().Services()); }

void LogsBuilder::OnBuild() {
    module_->Build(std::move(custom_filter_));
    Center().Logs = module_;
}

void LogsBuilder::OnEndBuild() { module_->JoinFacade(); }
void LogsBuilder::OnClear() { DebugEx::Dispose(); }

} // namespace diagnostics::logs
