// A task source that waits for several others at once.
#pragma once

#include "library/core/tasks/task_source.h"

namespace core::tasks {

// Succeeds when all members have succeeded and fails, without a reason, with the first that fails. A member that is
// stopped or disposed may be started again, so the process goes on waiting for it. The members must live as long as the
// process.
class SyncTasksProcess : public TaskSource {
public:
    explicit SyncTasksProcess(const std::vector<ITaskSourceState*>& tasks);

protected:
    // Called for each member that the process begins to wait for.
    virtual void OnTaskStart(ITaskSourceState& task) {}
    // Called for every member when the process fails.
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
