#include "library/core/tasks/operations.h"

#include "engine/base/text.h"
#include "library/core/runtime/texts.h"

namespace core::tasks {

TaskSourceCallbacks CreateWaitEndCallbacks(IOperation& target, std::function<void(IOperation&)> ended) {
    const Callback end = [&target, ended = std::move(ended)] { ended(target); };
    return TaskSourceCallbacks(target, {end, end, end, end});
}

void WaitEnd(IOperation& target, std::function<void(IOperation&)> ended) {
    CreateWaitEndCallbacks(target, std::move(ended)).Wait();
}

void WaitEnd(IOperation& target, std::shared_ptr<IOperationControl> control) {
    WaitEnd(target, [control = std::move(control)](IOperation& ended) {
        if (control) control->Complete(ended.IsSuccess(), ended.IsSuccess() ? ended.GetData() : ended.GetReason());
    });
}

std::shared_ptr<IOperationControl> OperationFactory::CreateManualOperation(Begin begin, engine::Value custom_state,
                                                                           OperationName name) const {
    return std::make_shared<ManualOperation>(begin, std::move(custom_state), std::move(name));
}

std::shared_ptr<IOperationControl> OperationFactory::CreateCompleteOperation(bool success,
                                                                             engine::Value result_or_reason,
                                                                             engine::Value custom_state,
                                                                             OperationName name) const {
    const auto operation = CreateManualOperation(Begin::Now, std::move(custom_state), std::move(name));
    operation->Complete(success, std::move(result_or_reason));
    return operation;
}

std::shared_ptr<IOperationControl> OperationFactory::CreateGroupOperation(Operations operations, Begin begin,
                                                                          engine::Value custom_state,
                                                                          OperationName name) const {
    const auto group =
        std::make_shared<GroupOperation>(std::move(operations), std::move(custom_state), std::move(name));
    if (begin == Begin::Now) group->Start();
    return group;
}

std::string Operation::ToString() const {
    std::string text =
        "Op(" + (name_ ? *name_ : runtime::SimpleNameOf(typeid(*this))) + ")_State(" + engine::ToText(State());
    try {
        text.append(")_CustomState(").append(runtime::ToText(custom_state_));
        text.append(")_Reason(").append(runtime::ToText(GetReason()));
        text.append(")\nResult(").append(runtime::ToText(GetData()));
    } catch (...) {
        text += "catch exception: " + engine::Describe(std::current_exception());
    }
    return text + ")";
}

ManualOperation::ManualOperation(Begin begin, engine::Value custom_state, OperationName name, Callback start_action,
                                 Callback stop_action)
    : Operation(std::move(name), std::move(custom_state)),
      start_action_(std::move(start_action)),
      stop_action_(std::move(stop_action)) {
    if (begin == Begin::Now) Start();
}

void ManualOperation::OnStart() {
    const int run = RunNumber();
    if (start_action_) start_action_();
    if (run == RunNumber()) OnEndStart();
}

void ManualOperation::OnStop() {
    if (stop_action_) stop_action_();
    OnEndStop();
}

GroupOperation::GroupOperation(Operations operations, engine::Value custom_state, OperationName name, AtStop at_stop,
                               Callback stop_action)
    : Operation(std::move(name), {}) {
    SetOperations(std::move(operations), std::move(custom_state), at_stop, std::move(stop_action));
}

void GroupOperation::SetOperations(Operations operations, engine::Value custom_state, AtStop at_stop,
                                   Callback stop_action) {
    if (IsProcess()) throw engine::StateError("Cannot SetOperations until task in processed");
    operations_ = std::move(operations);
    custom_state_ = std::move(custom_state);
    at_stop_ = at_stop;
    stop_action_ = std::move(stop_action);
}

void GroupOperation::OnStart() {
    const int run = RunNumber();
    OnEndStart();
    if (run != RunNumber()) return;
    subscriptions_.clear();
    subscriptions_.resize(operations_.size());
    for (std::size_t i = 0; i < operations_.size(); ++i) {
        IOperation& member = *operations_[i];
        if (member.IsProcess())
            subscriptions_[i] = member.OnEventChangeState.Subscribe([this, i] { OnMemberChanged(i); });
        else if (!member.IsSuccess())
            return FailBecauseOf(member);
    }
    SucceedIfAllHave();
}

void GroupOperation::OnMemberChanged(std::size_t index) {
    const IOperation& member = *operations_[index];
    if (member.IsProcess()) return;
    subscriptions_[index].End();
    if (member.IsSuccess())
        SucceedIfAllHave();
    else
        FailBecauseOf(member);
}

void GroupOperation::SucceedIfAllHave() {
    if (std::ranges::none_of(subscriptions_, &engine::Subscription::operator bool)) TaskSuccess();
}

void GroupOperation::FailBecauseOf(const IOperation& member) {
    subscriptions_.clear();
    std::string reason = member.ToString();
    if (engine::Lowered(reason).find("reason") == std::string::npos) {
        const std::string own =
            runtime::ToStringSafe(member.GetReason(), runtime::OnFailure::ReturnException).value_or("");
        reason += "_Reason(" + (own.empty() ? "OpState(" + engine::ToText(member.State()) + ")" : own) + ")";
    }
    TaskFail(std::move(reason));
}

void GroupOperation::OnStop() {
    subscriptions_.clear();
    if (at_stop_ == AtStop::StopMembers)
        for (const auto& member : operations_) member->Stop();
    if (stop_action_) stop_action_();
    OnEndStop();
}

std::shared_ptr<IOperationControl> OperationsQueue::Add(ITaskSource* source) const {
    std::string answer = "OperationsQueue_CompleteOnEmptyTasks";
    if (!source)
        answer = "OperationsQueue_CompleteOnSourceNull";
    else if (source->IsCompleted() || source->IsStopped())
        answer = "OperationsQueue_CompleteOnSourceState(" + engine::ToText(source->State()) + ")";
    else
        source->Start();
    return OperationFactory().CreateCompleteOperation(true, {}, {}, std::move(answer));
}

} // namespace core::tasks
