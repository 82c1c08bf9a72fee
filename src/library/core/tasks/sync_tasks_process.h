// One task source that stands for several.
#pragma once

#include "library/core/tasks/task_source.h"

namespace core::tasks {

// Succeeds when all members have succeeded and fails, without a reason, with the first that fails. Who only stops or is
// disposed may still come back and is waited for. The members live as long as the process.
class SyncTasksProcess : public TaskSource {
public:
    explicit SyncTasksProcess(const std::vector<ITaskSourceState*>& tasks);

protected:
    // For each member that it begins to wait for.
    virtual void OnTaskStart(ITaskSourceState& task) {}
    // For every member when the process fails.
    virtual void OnTaskStop(ITaskSourceState& task) {}

private:
    struct Member {
        ITaskSourceState& task;
        engine::Subscription subscription;
        bool has_succeeded = false;
    };

    void OnStart() override;
    void OnSuccess() override;
    void OnFail() override;
    void OnDispose() override;
    void OnMemberCompleted(Member& member);
    void CompleteIfAllHave();
    void ForgetProgress();

    std::vector<Member> members_;
};

} // namespace core::tasks
