/*
 * Turns calls for preload, load, unload and remove into one running piece of work at a time.
 * Command finds or makes the shared operation of a command, Request puts a preload before a load,
 * and Accept then runs the command, ends it at once or leaves it waiting. Run starts the coroutine
 * Work, which awaits the real operation and ends in Complete or Fail. Both set state_ back to None
 * before callers hear of the result, so their handlers can give new commands. Complete also starts
 * a load that has waited meanwhile.
 */
#include "library/bundles/control/package_controller.h"

#include "library/core/runtime/texts.h"

namespace bundles::control {

using namespace core::tasks;
using core::logging::LogBuilder;

namespace {

// `undoes` names the command whose operation is out of date once this one has succeeded. Complete
// disposes it, so that StateOf no longer reports it as done.
struct Step {
    DataAction command;
    const char* name;
    DataAction undoes;
};
constexpr Step steps[] = {{DataAction::LoadOnDevice, "PreLoad", DataAction::RemoveFromDevice},
                          {DataAction::LoadInMemory, "Load", DataAction::UnloadFromMemory},
                          {DataAction::UnloadFromMemory, "Unload", DataAction::LoadInMemory},
                          {DataAction::RemoveFromDevice, "Remove", DataAction::LoadOnDevice}};

} // namespace

// ---- the operations that callers see

OperationPointer PackageController::Command(DataAction command) {
    auto& operation = operations_[command];
    if (!operation) {
        // The text holds only a weak pointer, since callers may keep the operation longer than
        // this object; after that the text is empty.
        const core::runtime::LazyText text = [package = weak_from_this()] {
            const auto alive = package.lock();
            return alive ? alive->ToString() : "";
        };
        operation = OperationFactory().CreateManualOperation(
            Begin::Now, std::make_shared<core::runtime::LazyText>(text), engine::ToText(command));
        subscriptions_ += operation->OnEventChangeState.Subscribe([this, command] { OnOperationChanged(command); });
    }
    Request(command);
    return operation;
}

TaskState PackageController::StateOf(DataAction command) const {
    const auto operation = operations_.find(command);
    return operation == operations_.end() ? TaskState::Dispose : operation->second->State();
}

// The test of state_ matters: stopping a command that only waits must not halt the work of
// another, such as the preload that a load waits for.
void PackageController::OnOperationChanged(DataAction command) {
    const TaskState state = StateOf(command);
    // Nobody wants the result of the running command any more.
    if (state == TaskState::Stop && state_ == command) work_->Stop();
    try {
        EventChangeState.Raise(*this, command, state);
    } catch (...) {
        core::logging::IsException(logger_.get(), this, GetTag())
            .LogFormat("On call {0} for op({1}) throw exception({2})", "EventChangeState", *operations_.at(command),
                       std::current_exception());
    }
}

// ---- the order of commands

void PackageController::Request(DataAction command) {
    // A first Load() finds the preload at Dispose, starts its own operation so that callers see it
    // in process, and calls PreLoad. When the download ends, Complete sees the waiting operation
    // and passes LoadInMemory to Accept.
    const TaskState preload = StateOf(DataAction::LoadOnDevice);
    if (command != DataAction::LoadInMemory || IsSuccess(preload)) return Accept(command);
    // A load waits for the preload to end. Until then, the operation of an earlier failed load stays failed.
    operations_.at(command)->Start();
    if (!IsProcess(preload)) PreLoad();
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

void PackageController::Accept(DataAction command) {
    const auto operation = operations_.at(command);
    // Success of the operation alone is not enough: IsDone asks the package itself, so a load
    // whose bundle has since left memory is run again.
    if (state_ == command || (operation->IsSuccess() && IsDone(command))) return;
    if (!operation->IsProcess()) {
        operation->Dispose();
        operation->Start();
    }

    // Complete takes up only two commands that wait: a load, and a preload asked for during a
    // load. What would otherwise wait forever is refused, such as a preload during an unload.
    const auto refuse = [&](const std::string& what) {
        operation->TaskFail("Can't " + what + " because in state(" + engine::ToText(state_) + ")");
    };
    const bool is_unload = command == DataAction::UnloadFromMemory, is_remove = command == DataAction::RemoveFromDevice;
    if (state_ == DataAction::None) {
        (is_unload || is_remove) && IsDone(command) ? operation->TaskSuccess() : Run(command);
    } else if (is_unload) {
        operation->TaskSuccess();
    } else if (is_remove) {
        refuse("remove");
    } else if (state_ == DataAction::RemoveFromDevice ||
               (state_ == DataAction::UnloadFromMemory && command == DataAction::LoadOnDevice)) {
        refuse("load");
    }
    // Every other command waits for the end of the one that runs.
}

// ---- the work

void PackageController::Run(DataAction command) {
    // Set before the start: the routine may get to Complete or Fail, which set None, and a later
    // assignment would leave the controller busy for good.
    state_ = command;
    routine_ = Work(command);
    routine_.Start();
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

OperationPointer PackageController::LeaveOnDevice(const std::string& which) const {
    const std::string answer = "Don't release to RemoveFromDevice" + which;
    core::logging::IsError(logger_.get(), this, "CreateRemovePackageOperation").Log(answer);
    return OperationFactory().CreateCompleteOperation(true, answer);
}

engine::Routine PackageController::Work(DataAction command) {
    // The local pointer keeps this work alive when Complete starts a waiting load, which puts
    // another operation into work_.
    const OperationPointer work = work_ = CreateWork(command);
    const TaskSourceResult end = co_await WaitDataTask(*work);
    IsSuccess(end.Status) ? Complete(command, end.Result) : Fail(end.Result);
}

void PackageController::Complete(DataAction command, const engine::Value& data) {
    // Handlers that are told of the end may let go of the last outside pointer; this one keeps the
    // object until the method returns.
    const auto kept = weak_from_this().lock();
    const Step& step = *std::ranges::find(steps, command, &Step::command);
    LogBuilder(Trace()).AddNode("On" + std::string(step.name) + "Completed").AddNode(*this).Build();
    OnWorkEnded();
    state_ = DataAction::None;

    // After an unload or a removal, the bundle can be loaded again. A load that was asked for meanwhile has waited.
    const auto is_load_wanted = [this] { return IsProcess(StateOf(DataAction::LoadInMemory)); };
    const auto undone = operations_.find(step.undoes);
    if (undone != operations_.end() && !(command == DataAction::UnloadFromMemory && is_load_wanted()))
        undone->second->Dispose();
    operations_.at(command)->SetData(data);
    if (command == DataAction::LoadInMemory)
        operations_.at(DataAction::LoadOnDevice)->TaskSuccess(); // a preload may have waited as well
    else if (is_load_wanted())
        Accept(DataAction::LoadInMemory);
}

void PackageController::Fail(const engine::Value& reason) {
    const auto kept = weak_from_this().lock();
    LogBuilder(core::logging::IsInfo(logger_.get(), this, GetTag()))
        .AddNode("Fail")
        .AddNode("State", state_)
        .AddNode(*this)
        .AddNode("Reason", reason)
        .Build();
    OnWorkEnded();
    state_ = DataAction::None;
    // Every operation gets the failure, not just that of the command: a load that waits for a
    // failed preload would otherwise stay in process.
    for (const auto& [command, operation] : operations_) operation->TaskFail(reason);
}

// ---- log lines

std::string PackageController::ToString() const {
    std::string text = core::runtime::SimpleNameOf(typeid(*this)) + "_MainState(" + engine::ToText(state_) + ")";
    for (const Step& step : steps)
        text += std::string("_State") + step.name + "(" + engine::ToText(StateOf(step.command)) + ")";
    return text;
}

} // namespace bundles::control
