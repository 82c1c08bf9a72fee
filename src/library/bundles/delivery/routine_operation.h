#pragma once

#include "engine/waiting/task.h"
#include "library/core/tasks/operations.h"

namespace bundles::delivery {

using OperationPointer = std::shared_ptr<core::tasks::IOperation>;

// The result of an operation's routine: a success, unless the routine says otherwise.
struct Outcome {
    void Fail(engine::Value reason) {
        is_success = false;
        result = std::move(reason);
    }

    bool is_success = true;
    // The reason of a failure.
    engine::Value result;
};

// An operation whose work is a routine. When the operation is stopped, or nobody holds it any more, the routine ends
// where it waits.
class RoutineOperation final : public core::tasks::Operation {
public:
    using Work = std::function<engine::Routine(Outcome& outcome)>;
    RoutineOperation(std::string name, Work work) : Operation(std::move(name), {}), work_(std::move(work)) {}

private:
    void OnStart() override {
        const int run = RunNumber();
        OnEndStart();
        if (run != RunNumber()) return;
        routine_ = Run();
        routine_.Start();
    }
    void OnStop() override {
        routine_ = {};
        OnEndStop();
    }
    engine::Routine Run() {
        Outcome outcome;
        try {
            co_await work_(outcome);
        } catch (...) {
            outcome.Fail(engine::Describe(std::current_exception()));
        }
        Complete(outcome.is_success, outcome.result);
    }

    Work work_;
    engine::Routine routine_;
};

} // namespace bundles::delivery
