#include "library/bundles/control/package_controller.h"

#include "library/core/app/texts.h"

namespace bundles::control {

using namespace core::tasks;

OperationPointer PackageController::Command(DataAction command) {
    auto& operation = operations_[command];
    if (!operation) {
        operation = OperationFactory().CreateManualOperation(Begin::Now, {}, engine::ToText(command));
        stops_ += operation->OnEventStop.Subscribe([this, command] { Stop(command); });
    }
    Start(command);
    return operation;
}

bool PackageController::IsDone(DataAction command) const {
    switch (command) {
        case DataAction::LoadOnDevice:
            return IsPreloaded();
        case DataAction::LoadInMemory:
            return IsLoaded();
        case DataAction::UnloadFromMemory:
            return !IsLoaded();
        default:
            return !IsPreloaded();
    }
}

void PackageController::Start(DataAction command) {
    const auto operation = operations_.at(command);
    if (state_ == command || (operation->IsSuccess() && IsDone(command))) return;
    const bool is_load = command == DataAction::LoadInMemory, is_preload = command == DataAction::LoadOnDevice;
    const bool keeps_failure = is_load && operation->IsFailed() && !IsPreloaded();
    if (!operation->IsProcess() && !keeps_failure) {
        operation->Dispose();
        operation->Start();
    }

    const auto refuse = [&](const std::string& what) {
        operation->TaskFail("Can't " + what + " because in state(" + engine::ToText(state_) + ")");
    };
    if (state_ == DataAction::None) {
        if (is_load && !IsPreloaded())
            PreLoad(); // which the load follows
        else if (!is_load && IsDone(command))
            operation->TaskSuccess();
        else
            CarryOut(command);
    } else if (command == DataAction::UnloadFromMemory) {
        operation->TaskSuccess();
    } else if (command == DataAction::RemoveFromDevice) {
        refuse("remove");
    } else if (state_ == DataAction::RemoveFromDevice) {
        refuse("load");
    } else if (is_preload && IsPreloaded()) {
        operation->TaskSuccess();
    } else if (is_preload && state_ == DataAction::UnloadFromMemory) {
        refuse("load");
    }
    // Everything else waits for the end of what is under way.
}

OperationPointer PackageController::CreateWork(DataAction command) {
    switch (command) {
        case DataAction::LoadOnDevice:
            return CreatePreLoadPackageOperation();
        case DataAction::LoadInMemory:
            return CreateLoadPackageOperation();
        case DataAction::UnloadFromMemory:
            return CreateUnloadPackageOperation();
        default:
            return CreateRemovePackageOperation();
    }
}

OperationPointer PackageController::CreateRemovePackageOperation() {
    const std::string answer = "Don't release to RemoveFromDevice";
    core::logging::IsError(logger_.get(), this, "CreateRemovePackageOperation").Log(answer);
    return OperationFactory().CreateCompleteOperation(true, answer);
}

void PackageController::CarryOut(DataAction command) {
    state_ = command;
    routine_ = Work(command);
    routine_.Start();
}

engine::Routine PackageController::Work(DataAction command) {
    const OperationPointer work = work_ = CreateWork(command);
    const TaskSourceResult end = co_await WaitDataTask(*work);
    IsSuccess(end.Status) ? Complete(command, end.Result) : Fail(end.Result);
}

void PackageController::Complete(DataAction command, const engine::Value& data) {
    const auto kept = weak_from_this().lock();
    Trace(command == DataAction::LoadOnDevice       ? "OnPreLoadCompleted"
          : command == DataAction::LoadInMemory     ? "OnLoadCompleted"
          : command == DataAction::UnloadFromMemory ? "OnUnloadCompleted"
                                                    : "OnRemoveCompleted");
    state_ = DataAction::None;
    operations_.at(command)->SetData(data);
    // What was asked for meanwhile and has waited.
    const auto preload = operations_.find(DataAction::LoadOnDevice), load = operations_.find(DataAction::LoadInMemory);
    if (command == DataAction::LoadInMemory && preload != operations_.end()) preload->second->TaskSuccess();
    if (state_ != DataAction::None || load == operations_.end() || !load->second->IsProcess()) return;
    command == DataAction::LoadOnDevice ? CarryOut(DataAction::LoadInMemory) : Start(DataAction::LoadInMemory);
}

void PackageController::Fail(const engine::Value& reason) {
    const auto kept = weak_from_this().lock();
    core::logging::LogBuilder(core::logging::IsInfo(logger_.get(), this, GetTag()))
        .AddNode("Fail")
        .AddNode("State", state_)
        .AddNode(*this)
        .AddNode("Reason", reason)
        .Build();
    state_ = DataAction::None;
    for (const auto& [command, operation] : operations_) operation->TaskFail(reason);
}

// Its caller no longer wants it.
void PackageController::Stop(DataAction command) {
    if (state_ == command) work_->Stop();
}

// ---- log lines

std::string PackageController::ToString() const {
    std::string text = core::app::SimpleNameOf(typeid(*this)) + "_MainState(" + engine::ToText(state_) + ")";
    for (const auto& [name, command] : {std::pair("PreLoad", DataAction::LoadOnDevice),
                                        {"Load", DataAction::LoadInMemory},
                                        {"Unload", DataAction::UnloadFromMemory},
                                        {"Remove", DataAction::RemoveFromDevice}}) {
        const auto operation = operations_.find(command);
        const auto state = operation == operations_.end() ? TaskState::Dispose : operation->second->State();
        text += std::string("_State") + name + "(" + engine::ToText(state) + ")";
    }
    return text;
}

void PackageController::Trace(std::string_view step, const std::vector<const PackageController*>& parts) const {
    core::logging::LogBuilder line(core::logging::IsTrace(logger_.get(), this, GetTag()));
    line.AddNode(step).AddNode(*this);
    if (!parts.empty()) line.AddNode("Depends:").AddNewLine();
    for (const PackageController* const part : parts) line.AddNode(*part).AddNewLine();
    line.Build();
}

} // namespace bundles::control
