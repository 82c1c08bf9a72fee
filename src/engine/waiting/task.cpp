/*
 * Links the running tasks in one list, and the coroutines that await a task in another, which are
 * resumed in the order in which they came.
 */
#include "engine/waiting/task.h"

namespace engine {
namespace detail {

static RunningTask* newest = nullptr;

RunningTask::RunningTask() : after(newest) {
    if (newest) newest->before = this;
    newest = this;
}
RunningTask::~RunningTask() {
    (before ? before->after : newest) = after;
    if (after) after->before = before;
}

void TaskWaiter::Enter(TaskEnd& task_end, std::coroutine_handle<> waiter) {
    handle = waiter;
    end = &task_end;
    before = end->last;
    (before ? before->after : end->first) = this;
    end->last = this;
}
void TaskWaiter::Leave() {
    if (!end) return;
    (before ? before->after : end->first) = after;
    (after ? after->before : end->last) = before;
    end = nullptr;
}

void TaskEnd::Finish() {
    // Set before anybody is resumed, as `Result` throws for a task that has not ended.
    is_done = true;
    while (first) {
        TaskWaiter& waiter = *first;
        // Leaves first, because the resumed coroutine may destroy this waiter. It may destroy
        // others, too, so the loop reads `first` anew.
        waiter.Leave();
        waiter.handle.resume();
    }
}

} // namespace detail

// Destroying a frame runs `~RunningTask`, which moves `newest` on and so brings the loop to its
// end.
void DropAllTasks() {
    while (detail::newest) detail::newest->handle.destroy();
}

} // namespace engine
