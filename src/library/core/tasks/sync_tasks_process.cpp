/*
 * Begins a run by clearing what an earlier one left, then subscribes to each member that has not
 * yet succeeded and passes it to `OnTaskStart`. Each completion marks its member, and the last
 * missing mark ends the process. Listeners and hooks may end the run from within, so `OnStart`
 * compares the run number after calling them.
 */
#include "library/core/tasks/sync_tasks_process.h"

namespace core::tasks {

SyncTasksProcess::SyncTasksProcess(const std::vector<ITaskSourceState*>& tasks) {
    for (ITaskSourceState* const task : tasks)
        if (std::ranges::none_of(members_, [&](const Member& member) { return &member.task == task; }))
            members_.push_back({*task, {}});
}

void SyncTasksProcess::OnStart() {
    const int run = RunNumber();
    ForgetProgress();
    OnEndStart();
    if (run != RunNumber()) return;
    const auto has_failed = [](const Member& member) { return member.task.IsFailed(); };
    if (std::ranges::any_of(members_, has_failed)) return TaskFail();
    for (Member& member : members_) {
        // A member that is started here may end other members, and the whole process.
        if (has_failed(member)) return TaskFail();
        member.has_succeeded = member.task.IsSuccess();
        if (member.has_succeeded) continue;
        // Subscribed before the hook is called, since a member that completes inside `OnTaskStart`
        // would otherwise go unheard.
        member.subscription = member.task.OnEventComplete.Subscribe([&] { OnMemberCompleted(member); });
        OnTaskStart(member.task);
        if (run != RunNumber()) return;
    }
    // Ends a process that has no members, or whose members had all succeeded before, as no event
    // would come for it.
    CompleteIfAllHave();
}

void SyncTasksProcess::OnMemberCompleted(Member& member) {
    member.subscription.End();
    if (!member.task.IsSuccess()) return TaskFail();
    member.has_succeeded = true;
    CompleteIfAllHave();
}

void SyncTasksProcess::CompleteIfAllHave() {
    // The marks tell when to end and the present states tell how: if A succeeds and is disposed
    // before B succeeds, the process fails.
    if (std::ranges::all_of(members_, &Member::has_succeeded))
        TaskComplete(std::ranges::all_of(members_, [](const Member& member) { return member.task.IsSuccess(); }));
}

void SyncTasksProcess::ForgetProgress() {
    for (Member& member : members_) {
        member.subscription.End();
        member.has_succeeded = false;
    }
}

void SyncTasksProcess::OnSuccess() {
    ForgetProgress();
    OnEndSuccess();
}
void SyncTasksProcess::OnFail() {
    ForgetProgress();
    for (Member& member : members_) OnTaskStop(member.task);
    OnEndFail();
}
void SyncTasksProcess::OnDispose() {
    ForgetProgress();
    OnEndDispose();
}

} // namespace core::tasks
