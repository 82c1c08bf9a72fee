/*
 * Turns the end of a task source into one function call or into the result of an awaited task. A
 * wait that finds its target ended answers at once; otherwise it subscribes, and the first event
 * it hears drops all its subscriptions before the answer is given. The subscribed functions share
 * ownership of what they need, so the object that began the wait may be gone by then. The target
 * itself is held by reference and must outlive the wait.
 */
#include "library/core/tasks/waiting.h"

#include "library/core/runtime/texts.h"

namespace core::tasks {

struct TaskSourceCallbacks::State {
    ITaskSourceState& target;
    Ends ends;
    engine::Subscriptions subscriptions;
};

static void CallIfThere(const Callback& callback) {
    if (callback) callback();
}

TaskSourceCallbacks::TaskSourceCallbacks(ITaskSourceState& target, Ends ends) {
    // Having no functions is only logged. The state is still made, so the other methods can be
    // called.
    if (!ends.success && !ends.fail && !ends.stop && !ends.dispose)
        engine::LogError("tasks.TaskSourceCallbacks", "[TaskSourceStateWithCallbacks] callbacks is null");
    state_ = std::make_shared<State>(target, std::move(ends));
}

void TaskSourceCallbacks::Wait() const {
    const auto& [target, ends, subscriptions] = *state_;
    if (target.IsSuccess())
        CallIfThere(ends.success);
    else if (target.IsFailed())
        CallIfThere(ends.fail);
    else if (target.IsStopped())
        CallIfThere(ends.stop);
    else
        Listen();
}

void TaskSourceCallbacks::Listen() const {
    // Drops the subscriptions of an earlier call, so that listening twice does not call a function
    // twice.
    Stop();
    const auto listen = [&](engine::Event<>& event, Callback Ends::* end) {
        // The copy of `state_` keeps the functions alive after a temporary `TaskSourceCallbacks`,
        // such as the one in `Wait`, is destroyed. Ends without a function are subscribed too:
        // such an end finishes the listening silently.
        state_->subscriptions += event.Subscribe([state = state_, end] {
            state->subscriptions.EndAll();
            CallIfThere(state->ends.*end);
        });
    };
    listen(state_->target.OnEventSuccess, &Ends::success);
    listen(state_->target.OnEventFail, &Ends::fail);
    listen(state_->target.OnEventStop, &Ends::stop);
    listen(state_->target.OnEventDispose, &Ends::dispose);
}

void TaskSourceCallbacks::Stop() const { state_->subscriptions.EndAll(); }

void Wait(ITaskSourceState& target, Callback success, Callback fail, Callback stop, Callback dispose) {
    TaskSourceCallbacks(target, {std::move(success), std::move(fail), std::move(stop), std::move(dispose)}).Wait();
}

void StartAndWait(ITaskSource& target, Callback success, Callback fail, Callback stop, Callback dispose) {
    // Read before waiting, because a function called at once may dispose the target, and a later
    // check would then start it again. Waiting comes before `Start` so that an end within `Start`
    // is heard.
    const bool has_ended = target.IsCompleted() || target.IsStopped();
    Wait(target, std::move(success), std::move(fail), std::move(stop), std::move(dispose));
    if (!has_ended) target.Start();
}

void WaitSuccessOrFail(ITaskSourceState& target, Callback success, Callback fail) {
    if (!success && !fail) {
        engine::LogError("tasks.WaitSuccessOrFail", "[WaitSuccessOrFail] callbacks is null");
    } else if (target.IsCompleted()) {
        CallIfThere(target.IsSuccess() ? success : fail);
    } else {
        const auto subscriptions = std::make_shared<engine::Subscriptions>();
        const auto listen = [&](engine::Event<>& event, Callback callback) {
            // An end without a function is not subscribed and so does not finish the wait. With
            // `success` alone, a target that fails, is disposed, starts again and then succeeds
            // still leads to the call.
            if (callback)
                *subscriptions += event.Subscribe([subscriptions, callback = std::move(callback)] {
                    subscriptions->EndAll();
                    callback();
                });
        };
        listen(target.OnEventSuccess, std::move(success));
        listen(target.OnEventFail, std::move(fail));
    }
}

// The functions share ownership of the follower, so it lives at least as long as the target keeps
// them. A follower that is not running ignores all of these calls but `Dispose`.
void Wait(ITaskSourceState& target, std::shared_ptr<ITaskSourceControl> follower, AfterDispose after_dispose) {
    Wait(
        target, [=] { follower->TaskSuccess(); }, [=] { follower->TaskFail(); }, [=] { follower->Stop(); },
        [=] { after_dispose == AfterDispose::Fail ? follower->TaskFail() : follower->Dispose(); });
}

Callback detail::WithReason(const ITaskSourceState& target, ReasonCallback callback) {
    // The reason is read when the end comes, not when this function is made.
    return [&target, callback = std::move(callback)] {
        if (callback) callback(target.GetReason());
    };
}

void detail::LogNobodyWaits() { engine::LogError("tasks.WaitLoadData", "[WaitLoadData] callbacks is null"); }

void detail::Load(ITaskSource& target, Callback success, Callback fail) {
    const TaskSourceCallbacks callbacks(target, {std::move(success), std::move(fail), {}, {}});
    // A stopped target does not count as completed, so it is started again. `Wait` would take the
    // stop for the end and not listen, hence the direct call of `Listen`. A target that is already
    // running ignores `Start`, and its present run is waited for.
    if (target.IsCompleted()) return callbacks.Wait();
    callbacks.Listen();
    target.Start();
}

static engine::Task<TaskSourceResult> WaitFor(ITaskSourceState& target, OtherEnds other_ends,
                                              std::function<engine::Value()> data) {
    struct Waiting {
        engine::Completion<TaskSourceResult> completion;
        engine::Subscriptions subscriptions;
    };
    const auto waiting = std::make_shared<Waiting>();
    const auto end = [=, &target] {
        waiting->subscriptions.EndAll();
        if (target.IsSuccess() || other_ends == OtherEnds::Complete) {
            waiting->completion.TrySet(
                TaskSourceResult{target.State(), target.IsSuccess() ? data() : target.GetReason()});
        } else {
            // A reason that is empty or gives no text is shown as "Unknown", as in "Task(name) was
            // fail(Unknown)".
            const std::string reason =
                runtime::ToStringSafe(target.GetReason(), runtime::OnFailure::ReturnException).value_or("");
            waiting->completion.TryFail(std::make_exception_ptr(engine::Error(
                "Task(" + target.ToString() + ") was fail(" + (reason.empty() ? "Unknown" : reason) + ")")));
        }
    };
    // A target that is disposed beforehand is waited for, but one that is disposed during the wait
    // ends it.
    if (target.IsCompleted() || target.IsStopped()) {
        end();
    } else {
        // This event covers both success and failure, so three subscriptions are enough for the
        // four ends.
        waiting->subscriptions += target.OnEventComplete.Subscribe(end);
        waiting->subscriptions += target.OnEventStop.Subscribe(end);
        waiting->subscriptions += target.OnEventDispose.Subscribe(end);
    }
    return waiting->completion.Task();
}

engine::Task<TaskSourceResult> WaitTask(ITaskSourceState& target, OtherEnds other_ends) {
    return WaitFor(target, other_ends, [] { return engine::Value(); });
}
engine::Task<TaskSourceResult> WaitDataTask(IDataSourceReadonly<>& target, OtherEnds other_ends) {
    // The data is fetched only when the target has succeeded, so the target must still exist then.
    return WaitFor(target, other_ends, [&target] { return target.GetData(); });
}

} // namespace core::tasks
