// One task source that stands for several in a row.
#pragma once

#include "library/core/tasks/waiting.h"

namespace core::tasks {

struct OperationValidateResult {
    engine::Value result;
    // Null when all is well.
    engine::Value reason;
};

struct TaskParams {
    using Operation = std::shared_ptr<ITaskSourceState>;
    using Validator = std::function<OperationValidateResult(ITaskSourceState& succeeded)>;

    // Without a validator the operation must be a data source, and its data is the result.
    TaskParams(Operation operation, Validator validator = {})
        : get([operation] { return operation; }), validator(std::move(validator)) {}
    // For an operation that is not made before its turn.
    TaskParams(std::function<Operation()> get, Validator validator = {})
        : get(std::move(get)), validator(std::move(validator)) {}

    std::function<Operation()> get;
    Validator validator;
};

// Starts each step when the one before has succeeded; its data is the result of the last. The first step that ends in
// another way fails it, and so does a stop, which leaves the running step alone. Always held by shared pointer.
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
