/*
 * Checks PipelineTasks, which runs its steps one after another: a step is started once the one
 * before has succeeded, and the data of the last step becomes the result. A stop, a missing
 * operation or a refused validation ends the pipeline as failed, and later steps are then not
 * started. The tests drive two data sources by hand and look at their states.
 */
#include "library/core/tasks/pipeline_tasks.h"

#include <gmock/gmock.h>

#include "library/core/runtime/texts.h"

namespace core::tasks {
namespace {

struct Pipeline : testing::Test {
    ~Pipeline() override { engine::DropAllTasks(); }
    std::shared_ptr<PipelineTasks> Started(std::vector<TaskParams> steps) {
        const auto pipeline = std::make_shared<PipelineTasks>(std::move(steps));
        pipeline->Start();
        return pipeline;
    }
    const std::shared_ptr<DataSource> first = std::make_shared<DataSource>(), second = std::make_shared<DataSource>();
};

TEST_F(Pipeline, StartsEachStepInItsTurn) {
    const auto pipeline = Started({{first}, {second}});
    EXPECT_TRUE(first->IsProcess() && second->IsDisposed());
    first->SetData(1);
    second->SetData(2);
    EXPECT_TRUE(pipeline->IsSuccess());
    EXPECT_EQ(pipeline->GetData(), engine::Value(2));
}

TEST_F(Pipeline, FailsWhenItIsStoppedAndLeavesItsStepAlone) {
    const auto pipeline = Started({{first}, {second}});
    pipeline->Stop("enough");
    EXPECT_TRUE(pipeline->IsFailed());
    EXPECT_EQ(pipeline->GetReason(), engine::Value("enough"));
    EXPECT_TRUE(first->IsProcess());
    // The first step succeeds after the pipeline has ended; that must not start the second.
    first->SetData(1);
    EXPECT_TRUE(second->IsDisposed());
}

TEST_F(Pipeline, FailsAtAStepThatIsMissingOrRefused) {
    const auto plain = std::make_shared<TaskSource>();
    // The steps have succeeded before the pipeline begins, so their validation is reached at once.
    first->Start();
    first->SetData(1);
    plain->Start();
    plain->TaskSuccess();
    const std::pair<TaskParams, const char*> cases[] = {
        {TaskParams::Operation(), "Operation is null"},
        {{plain}, "Validation is null"},
        {{first, [](ITaskSourceState&) { return OperationValidateResult{{}, "too small"}; }}, "Reason:\ntoo small"}};
    for (const auto& [step, reason] : cases)
        EXPECT_THAT(runtime::ToText(Started({step, {second}})->GetReason()), testing::HasSubstr(reason));
    EXPECT_TRUE(second->IsDisposed());
}

} // namespace
} // namespace core::tasks
