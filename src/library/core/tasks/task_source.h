// Work that others can watch: started, running for any number of frames, and ended in one way or another.
//
// Everything happens at once, on the main thread. A listener may ask for the next change while one is announced; it is
// applied and announced after that, and `State` lags behind until then: the events of an end can come while `State` is
// still `Start`.
#pragma once

#include "engine/base/enumeration.h"
#include "engine/base/event.h"
#include "engine/data/value.h"

namespace core::tasks {

// A source begins as `Dispose` and returns to it to be used again. The states called Process last while the work of
// that step is under way.
NAMED_ENUM(TaskState, std::int32_t, Dispose, Start, Stop, Success, Fail, StartProcess, StopProcess, SuccessProcess,
           FailProcess, DisposeProcess)

constexpr bool IsSuccess(TaskState state) { return state == TaskState::Success; }
// A stopped source is not completed.
constexpr bool IsCompleted(TaskState state) { return state == TaskState::Success || state == TaskState::Fail; }
constexpr bool IsProcess(TaskState state) { return state == TaskState::Start || state >= TaskState::StartProcess; }

// What a package of content was asked to do, as flags.
NAMED_FLAGS(DataAction, std::int32_t, None = 0, LoadOnDevice = 1, LoadInMemory = 2, UnloadFromMemory = 4,
            RemoveFromDevice = 8)

// --- what others may do with a source ---

class ITaskSourceState {
public:
    virtual ~ITaskSourceState() = default;

    virtual TaskState State() const = 0;
    bool IsSuccess() const { return State() == TaskState::Success; }
    bool IsFailed() const { return State() == TaskState::Fail; }
    bool IsStopped() const { return State() == TaskState::Stop; }
    // Also true for a source that was never started.
    bool IsDisposed() const { return State() == TaskState::Dispose; }
    bool IsProcess() const { return tasks::IsProcess(State()); }
    bool IsCompleted() const { return tasks::IsCompleted(State()); }
    // Why the source failed or was stopped. Kept until the source is disposed or gets another reason.
    virtual const engine::Value& GetReason() const = 0;
    // What the source is, for log lines.
    virtual std::string ToString() const;

    engine::Event<> OnEventStart;
    // Raised after `OnEventSuccess` and after `OnEventFail`.
    engine::Event<> OnEventComplete;
    engine::Event<> OnEventSuccess;
    engine::Event<> OnEventFail;
    engine::Event<> OnEventStop;
    engine::Event<> OnEventDispose;
    engine::Event<> OnEventChangeState;
};

class ITaskSourceStop {
public:
    virtual ~ITaskSourceStop() = default;
    // Does nothing unless the source is running.
    virtual void Stop() = 0;
};

class ITaskSource : public virtual ITaskSourceState, public virtual ITaskSourceStop {
public:
    // Does nothing unless the source is new, disposed or stopped.
    virtual void Start() = 0;
    // Returns the source to its first state, whether it has ended or not. It can be started again then.
    virtual void Dispose() = 0;
};

// A task source as whoever does its work sees it. None of these operations does anything unless the source is running.
class ITaskSourceControl : public virtual ITaskSource {
public:
    using ITaskSource::Stop;
    virtual void Stop(engine::Value reason) = 0;
    virtual void TaskSuccess() = 0;
    virtual void TaskFail() = 0;
    virtual void TaskFail(engine::Value reason) = 0;
};

// A task source whose work brings data.
template <class T = engine::Value>
class IDataSourceReadonly : public virtual ITaskSourceState {
public:
    virtual T GetData() const = 0;
};

// A source whose data is the answer to a request of the type `TRequest`.
template <class T, class TRequest>
class IRequestControl : public virtual IDataSourceReadonly<T> {};

template <class T = engine::Value>
class IDataSource : public virtual ITaskSource, public virtual IDataSourceReadonly<T> {};

class IDataSourceControl : public virtual ITaskSourceControl, public virtual IDataSource<> {
public:
    // Keeps the data and ends the source with success.
    virtual void SetData(engine::Value data) = 0;
    virtual void Complete(bool success, engine::Value result_or_reason) = 0;
};

// --- the source itself ---

// Derived classes override the hooks. Each hook ends its step by calling the matching `OnEnd...`, at once or when its
// work is done. A listener may drop the last `shared_ptr` to the source that it hears of.
class TaskSource : public virtual ITaskSourceControl, public std::enable_shared_from_this<TaskSource> {
public:
    TaskState State() const final { return state_; }
    const engine::Value& GetReason() const final { return reason_; }

    void Start() final;
    void Stop() final;
    void Stop(engine::Value reason) final;
    void TaskSuccess() final;
    void TaskFail() final;
    void TaskFail(engine::Value reason) final;
    void TaskComplete(bool success) { success ? TaskSuccess() : TaskFail(); }
    void Dispose() final;

protected:
    virtual void OnChangeState(TaskState previous, TaskState current) {}
    virtual void OnStart() { OnEndStart(); }
    virtual void OnStop() { OnEndStop(); }
    virtual void OnDispose() { OnEndDispose(); }
    virtual void OnSuccess() { OnEndSuccess(); }
    virtual void OnFail() { OnEndFail(); }

    void OnEndStart();
    void OnEndStop();
    void OnEndDispose();
    void OnEndSuccess();
    void OnEndFail();

    // Changes with every start and every end. A hook that calls other code compares the number from before with that
    // after the call, since that code may have ended the run. `State` can't tell, because it lags behind.
    int RunNumber() const { return run_; }

private:
    void End(TaskState process, void (TaskSource::*hook)());
    void Change(TaskState next);
    template <class... Events>
    void ChangeAndTell(TaskState state, const Events&... events);

    TaskState state_ = TaskState::Dispose;
    bool is_announcing_ = false;
    int run_ = 0;
    engine::Value reason_;
    // The states that were asked for while another change was announced.
    std::vector<TaskState> requested_;
};

// A source that holds the data which its owner gives it.
class DataSource : public TaskSource, public virtual IDataSourceControl {
public:
    engine::Value GetData() const override { return data_; }
    void SetData(engine::Value data) override;
    void Complete(bool success, engine::Value result_or_reason) override;

private:
    engine::Value data_;
};

} // namespace core::tasks
