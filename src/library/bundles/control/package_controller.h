// What can be brought to the device, into memory and out again: one bundle, one with all that it needs, a pack of them.
#pragma once

#include "library/bundles/control/library.h"

namespace bundles::control {

using core::tasks::DataAction;
using core::tasks::TaskState;

// Carries out one command at a time. Each command has one operation, which all callers get and which is used again: it
// may have ended when they get it. A shared one may be let go by whoever waits for its end.
class PackageController : public std::enable_shared_from_this<PackageController> {
public:
    explicit PackageController(Logger logger) : logger_(std::move(logger)) {}
    virtual ~PackageController() = default;
    PackageController(const PackageController&) = delete;

    // Downloads to the device.
    OperationPointer PreLoad() { return Command(DataAction::LoadOnDevice); }
    // Loads into memory, after a download where one is needed. After a failed load, the next call answers with the
    // failed operation and only downloads; a call after that loads.
    OperationPointer Load() { return Command(DataAction::LoadInMemory); }
    // Succeeds at once, and does nothing, when nothing is loaded or another command runs.
    OperationPointer Unload() { return Command(DataAction::UnloadFromMemory); }
    // Deletes the download. Only a single bundle can be removed; packs log an error and do nothing.
    OperationPointer Remove() { return Command(DataAction::RemoveFromDevice); }

    // Raised whenever the operation of a command changes its state.
    engine::Event<const PackageController&, DataAction, TaskState> EventChangeState;
    // The state of a command's operation. `Dispose` for a command that was never given, or that the opposite command
    // has undone.
    TaskState StateOf(DataAction command) const;

    virtual bool IsPreloaded() const = 0;
    virtual bool IsLoaded() const = 0;
    // Names this package and its present command, for log lines.
    virtual std::string ToString() const;

protected:
    virtual OperationPointer CreatePreLoadPackageOperation() = 0;
    virtual OperationPointer CreateLoadPackageOperation() = 0;
    virtual OperationPointer CreateUnloadPackageOperation() = 0;
    virtual OperationPointer CreateRemovePackageOperation() { return LeaveOnDevice(""); }
    OperationPointer LeaveOnDevice(const std::string& which) const;
    // Called when a command has ended, successfully or not.
    virtual void OnWorkEnded() {}

    // The tag of this package's log lines.
    virtual const char* GetTag() const { return "Bundle"; }
    core::logging::LoggerFacade Trace() const { return core::logging::IsTrace(logger_.get(), this, GetTag()); }

    const Logger logger_;

private:
    OperationPointer Command(DataAction command);
    void OnOperationChanged(DataAction command);
    // Has the preload done before a load.
    void Request(DataAction command);
    // Runs the command, answers it at once, or lets it wait for the end of the one that runs.
    void Accept(DataAction command);
    bool IsDone(DataAction command) const;
    void Run(DataAction command);
    OperationPointer CreateWork(DataAction command);
    engine::Routine Work(DataAction command);
    void Complete(DataAction command, const engine::Value& data);
    void Fail(const engine::Value& reason);

    std::map<DataAction, std::shared_ptr<core::tasks::IOperationControl>> operations_;
    engine::Subscriptions subscriptions_;
    // The command that runs now.
    DataAction state_ = DataAction::None;
    OperationPointer work_;
    engine::Routine routine_;
};

} // namespace bundles::control
