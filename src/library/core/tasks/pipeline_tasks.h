// A task source that runs several others one after another.
#pragma once

#include "library/core/tasks/waiting.h"

namespace core::tasks {

struct OperationValidateResult {
    engine::Value result;
    // Why the result is refused. Null when it is accepted.
    engine::Value reason;
};

struct TaskParams {
    using Operation = std::shared_ptr<ITaskSourceState>;
    using Validator = std::function<OperationValidateResult(ITaskSourceState& succeeded)>;

    // Without a validator the operation must be a data source, and its data is the result.
    TaskParams(Operation operation, Validator validator = {})
        : get([operation] { return operation; }), validator(std::move(validator)) {}
    // Takes a function for an operation that is to be made only when its turn comes.
    TaskParams(std::function<Operation()> get, Validator validator = {})
        : get(std::move(get)), validator(std::move(validator)) {}

    std::function<Operation()> get;
    Validator validator;
};

// Starts each step when the step before has succeeded. The data of the pipeline is the result of its last step. A step
// that ends in any other way fails the pipeline. So does `Stop`, which leaves the running step alone. Always held by
// `shared_ptr`.
class PipelineTasks final : public DataSource {
public:
    explicit PipelineTasks(std::vector<TaskParams> steps) : steps_(std::move(steps)) {}

private:
    void OnStart() override;
    void OnStop() override { TaskFail(); }
    engine::Task<> Run(std::shared_ptr<TaskSource> kept, int run);

    const std::vector<TaskParams> steps_;
};

} // namespace core::tasks
