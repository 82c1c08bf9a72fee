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

    // To the device.
    OperationPointer PreLoad() { return Command(DataAction::LoadOnDevice); }
    // Into memory; to the device first. After that has failed, the next call still gives the old failure while it is
    // tried again.
    OperationPointer Load() { return Command(DataAction::LoadInMemory); }
    // Succeeds at once, and does nothing, when it is not loaded or something else is under way.
    OperationPointer Unload() { return Command(DataAction::UnloadFromMemory); }
    // Only a single bundle can be removed; for others it logs an error and does nothing.
    OperationPointer Remove() { return Command(DataAction::RemoveFromDevice); }

    // Every change of a command's operation.
    engine::Event<const PackageController&, DataAction, TaskState> EventChangeState;
    // `Dispose` for a command that nobody gave, or that the opposite one has undone.
    TaskState StateOf(DataAction command) const;

    virtual bool IsPreloaded() const = 0;
    virtual bool IsLoaded() const = 0;
    // What it is and what it does, for log lines.
    virtual std::string ToString() const;

protected:
    virtual OperationPointer CreatePreLoadPackageOperation() = 0;
    virtual OperationPointer CreateLoadPackageOperation() = 0;
    virtual OperationPointer CreateUnloadPackageOperation() = 0;
    virtual OperationPointer CreateRemovePackageOperation() { return LeaveOnDevice(""); }
    OperationPointer LeaveOnDevice(const std::string& which) const;
    // Whatever became of it.
    virtual void OnWorkEnded() {}

    // The tag of its log lines.
    virtual const char* GetTag() const { return "Bundle"; }
    core::logging::LoggerFacade Trace() const { return core::logging::IsTrace(logger_.get(), this, GetTag()); }

    const Logger logger_;

private:
    OperationPointer Command(DataAction command);
    void OnOperationChanged(DataAction command);
    void Start(DataAction command);
    void Begin(DataAction command);
    bool IsDone(DataAction command) const;
    void CarryOut(DataAction command);
    OperationPointer CreateWork(DataAction command);
    engine::Routine Work(DataAction command);
    void Complete(DataAction command, const engine::Value& data);
    void Fail(const engine::Value& reason);

    std::map<DataAction, std::shared_ptr<core::tasks::IOperationControl>> operations_;
    engine::Subscriptions subscriptions_;
    // The command that is carried out now.
    DataAction state_ = DataAction::None;
    OperationPointer work_;
    engine::Routine routine_;
};

} // namespace bundles::control
