// Ways to learn how a task source ends: functions that are called once, or a task to await.
//
// A source that has succeeded, failed or been stopped reports at once. A disposed one may still be started, so it is
// waited for. The source keeps the functions until then: what they use must live as long. An object that may end before
// the source does subscribes to the events of the source instead.
#pragma once

#include "engine/waiting/task.h"
#include "library/core/tasks/task_source.h"

namespace core::tasks {

using Callback = std::function<void()>;
using ReasonCallback = std::function<void(const engine::Value& reason)>;

// --- functions ---

// Calls one of four functions for the end of a source; an empty one is left out.
class TaskSourceCallbacks {
public:
    struct Ends {
        Callback success, fail, stop, dispose;
    };
    TaskSourceCallbacks(ITaskSourceState& target, Ends ends);

    // Calls the matching function at once if the source has ended, else begins to listen.
    void Wait() const;
    // Begins to listen even if the source has ended.
    void Listen() const;
    // Stops listening: no function will be called.
    void Stop() const;

private:
    struct State;
    std::shared_ptr<State> state_;
};

void Wait(ITaskSourceState& target, Callback success, Callback fail = {}, Callback stop = {}, Callback dispose = {});
// Starts the target unless it has ended or was stopped.
void StartAndWait(ITaskSource& target, Callback success, Callback fail = {}, Callback stop = {}, Callback dispose = {});
// Waits through stops and disposals until the target succeeds or fails.
void WaitSuccessOrFail(ITaskSourceState& target, Callback success, Callback fail = {});

// Ends the follower as the target ends, without its reason.
enum class AfterDispose { Dispose, Fail };
void Wait(ITaskSourceState& target, std::shared_ptr<ITaskSourceControl> follower, AfterDispose after_dispose);

// --- functions that take the data ---

template <class T>
using DataCallback = std::function<void(const std::type_identity_t<T>& data)>;

namespace detail {
template <class T>
Callback WithData(const IDataSourceReadonly<T>& target, DataCallback<T> callback) {
    return [&target, callback = std::move(callback)] {
        if (callback) callback(target.GetData());
    };
}
Callback WithReason(const ITaskSourceState& target, ReasonCallback callback);
void LogNobodyWaits();
void Load(ITaskSource& target, Callback success, Callback fail);
} // namespace detail

template <class T>
void WaitData(IDataSourceReadonly<T>& target, DataCallback<T> success, Callback fail = {}, Callback stop = {},
              Callback dispose = {}) {
    Wait(target, detail::WithData(target, std::move(success)), std::move(fail), std::move(stop), std::move(dispose));
}
// `fail` is called for every end but a success.
template <class T>
void WaitData(IDataSourceReadonly<T>& target, DataCallback<T> success, ReasonCallback fail) {
    const Callback other = detail::WithReason(target, std::move(fail));
    Wait(target, detail::WithData(target, std::move(success)), other, other, other);
}
template <class T>
void StartAndWaitData(IDataSource<T>& target, DataCallback<T> success, ReasonCallback fail) {
    const Callback other = detail::WithReason(target, std::move(fail));
    StartAndWait(target, detail::WithData(target, std::move(success)), other, other, other);
}
// Nothing is called for a target that is stopped or disposed.
template <class T>
void WaitLoadData(IDataSourceReadonly<T>& target, DataCallback<T> success, Callback fail = {}) {
    if (!success && !fail) return detail::LogNobodyWaits();
    WaitData(target, std::move(success), std::move(fail));
}
// Starts the target, even one that was stopped, and waits for its success or failure.
template <class T>
void LoadData(IDataSource<T>& target, DataCallback<T> success, Callback fail = {}) {
    if (!success && !fail) detail::LogNobodyWaits();
    detail::Load(target, detail::WithData(target, std::move(success)), std::move(fail));
}

// --- tasks ---

struct TaskSourceResult {
    TaskState Status;
    // The data when the source has succeeded, else the reason.
    engine::Value Result;
};
// What an awaited task does when its source fails, stops or is disposed.
enum class OtherEnds { Complete, Throw };

engine::Task<TaskSourceResult> WaitTask(ITaskSourceState& target, OtherEnds other_ends = OtherEnds::Complete);
engine::Task<TaskSourceResult> WaitDataTask(IDataSourceReadonly<>& target, OtherEnds other_ends = OtherEnds::Complete);

} // namespace core::tasks
