#include "library/core/tasks/pipeline_tasks.h"

#include "engine/base/log.h"
#include "library/core/runtime/texts.h"

namespace core::tasks {

static OperationValidateResult Validate(const TaskParams& step, ITaskSourceState& operation) {
    if (step.validator) return step.validator(operation);
    if (const auto* const source = dynamic_cast<IDataSourceReadonly<>*>(&operation)) return {source->GetData(), {}};
    return {{},
            "[GetValidateResult] Operation(" + operation.ToString() + "): Validation is null and task not IDataSource"};
}

void PipelineTasks::OnStart() {
    const int run = RunNumber();
    OnEndStart();
    Run(shared_from_this(), run).Detach();
}

engine::Task<> PipelineTasks::Run(std::shared_ptr<TaskSource> kept, int run) {
    engine::Value result;
    try {
        for (const TaskParams& step : steps_) {
            if (run != RunNumber()) co_return;
            const TaskParams::Operation operation = step.get();
            if (!operation) co_return TaskFail("[TaskParams][Next] Operation is null");
            auto* const startable = dynamic_cast<ITaskSource*>(operation.get());
            if (startable && startable->IsDisposed()) startable->Start();
            const TaskSourceResult end = co_await WaitTask(*operation);
            if (run != RunNumber()) co_return;
            if (end.Status != TaskState::Success) co_return TaskFail(end.Result);
            const OperationValidateResult validated = Validate(step, *operation);
            if (!validated.reason.IsNull())
                co_return TaskFail("[TaskParams][Validate][OperationValidateResult] Reason:\n" +
                                   runtime::ToText(validated.reason));
            result = validated.result;
        }
    } catch (...) {
        co_return TaskFail("[TaskParams][Next] " + engine::Describe(std::current_exception()));
    }
    if (run == RunNumber()) SetData(result);
}

} // namespace core::tasks
