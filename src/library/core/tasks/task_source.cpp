/*
 * Moves a source through its states. A start or an end takes a new run number, announces its
 * Process state and calls a hook, which in turn announces the outcome through the matching
 * `OnEnd...`. Every change of state passes through `Change`, which queues what is asked for during
 * an announcement, so announcements follow one another and never nest.
 */
#include "library/core/tasks/task_source.h"

#include "engine/data/type.h"
#include "library/core/tasks/invoke_safe.h"

namespace core::tasks {

std::string ITaskSourceState::ToString() const { return engine::NameOf(typeid(*this)); }

void TaskSource::Start() {
    if (state_ != TaskState::Dispose && state_ != TaskState::Stop) return;
    const auto kept = weak_from_this().lock();
    const int run = ++run_;
    Change(TaskState::StartProcess);
    // A listener may have ended the run while `StartProcess` was announced; its work must not
    // begin then.
    if (run == run_) OnStart();
}

void TaskSource::End(TaskState process, void (TaskSource::*hook)()) {
    if (!IsProcess()) return;
    const auto kept = weak_from_this().lock();
    ++run_;
    Change(process);
    (this->*hook)();
}

void TaskSource::Stop() { End(TaskState::StopProcess, &TaskSource::OnStop); }
void TaskSource::TaskSuccess() { End(TaskState::SuccessProcess, &TaskSource::OnSuccess); }
void TaskSource::TaskFail() { End(TaskState::FailProcess, &TaskSource::OnFail); }

void TaskSource::Stop(engine::Value reason) {
    // Stored before the end, so that listeners can read it. A source that is not running keeps the
    // reason it has.
    if (IsProcess()) reason_ = std::move(reason);
    Stop();
}

void TaskSource::TaskFail(engine::Value reason) {
    if (IsProcess()) reason_ = std::move(reason);
    TaskFail();
}

void TaskSource::Dispose() {
    if (state_ == TaskState::Dispose) return;
    const auto kept = weak_from_this().lock();
    ++run_;
    reason_ = {};
    OnDispose();
}

void TaskSource::OnEndStart() { ChangeAndTell(TaskState::Start, OnEventStart); }
void TaskSource::OnEndStop() { ChangeAndTell(TaskState::Stop, OnEventStop); }
void TaskSource::OnEndDispose() { ChangeAndTell(TaskState::Dispose, OnEventDispose); }
void TaskSource::OnEndSuccess() { ChangeAndTell(TaskState::Success, OnEventSuccess, OnEventComplete); }
void TaskSource::OnEndFail() { ChangeAndTell(TaskState::Fail, OnEventFail, OnEventComplete); }

// A listener that subscribes while the change is announced is not called for this end.
template <class... Events>
void TaskSource::ChangeAndTell(TaskState state, const Events&... events) {
    const std::array audiences{events.PresentAudience()...};
    Change(state);
    for (const auto& audience : audiences) InvokeSafe(audience);
}

void TaskSource::Change(TaskState next) {
    // With the default hooks, a `Stop` made while `StartProcess` is announced queues `StopProcess`
    // and then `Stop`. The loop below applies both in that order before `Start` goes on.
    if (is_announcing_) {
        if (requested_.empty() || requested_.back() != next) requested_.push_back(next);
        return;
    }
    const auto kept = weak_from_this().lock();
    while (true) {
        if (next != state_) {
            const TaskState previous = std::exchange(state_, next);
            is_announcing_ = true;
            // No exception may get past these two calls: `is_announcing_` would stay set, and
            // later changes would only be queued.
            InvokeSafe([&] { OnChangeState(previous, next); });
            InvokeSafe(OnEventChangeState);
            is_announcing_ = false;
        }
        if (requested_.empty()) return;
        next = requested_.front();
        requested_.erase(requested_.begin());
    }
}

void DataSource::SetData(engine::Value data) {
    if (!IsProcess()) return;
    // Stored before the success is announced, so that listeners find it. Disposing does not clear
    // it; the next data replaces it.
    data_ = std::move(data);
    TaskSuccess();
}

void DataSource::Complete(bool success, engine::Value result_or_reason) {
    if (success)
        SetData(std::move(result_or_reason));
    else
        TaskFail(std::move(result_or_reason));
}

} // namespace core::tasks
