// Asynchronous work on the main thread, as coroutines.
//
// A Task runs by itself: it starts at once, goes straight on when what it awaits is already done, and outlives its
// handle. Who needs the end awaits it or asks. A task of a shared object keeps that object alive by holding it in a
// local variable, and looks after each wait whether the rest of its world is still there.
//
// A Routine belongs to whoever holds it: when the handle goes, the routine ends where it waits. One that ends itself
// still finishes its step.
#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/log.h"
#include "engine/waiting/waits.h"

namespace engine {

template <class T = void>
class Task;

namespace detail {

struct TaskWaiter;

// The result of a task, which outlives the coroutine for those who still want it.
struct TaskEnd {
    TaskEnd() = default;
    TaskEnd(const TaskEnd&) = delete;
    ~TaskEnd() {
        if (error && !is_seen) LogException("base.Task", error);
    }
    void Finish();

    std::exception_ptr error;
    TaskWaiter *first = nullptr, *last = nullptr;
    bool is_done = false;
    bool is_seen = false;
};

struct TaskWaiter {
    TaskWaiter() = default;
    TaskWaiter(const TaskWaiter&) = delete;
    ~TaskWaiter() { Leave(); }
    void Enter(TaskEnd& end, std::coroutine_handle<> waiter);
    void Leave();

    std::coroutine_handle<> handle;
    TaskEnd* end = nullptr;
    TaskWaiter *before = nullptr, *after = nullptr;
};

template <class T>
struct TaskResult : TaskEnd {
    std::optional<T> value;
    template <class U>
    void Set(U&& result) {
        value.emplace(std::forward<U>(result));
    }
};
template <>
struct TaskResult<void> : TaskEnd {};

// Every task that has not ended, so that they can be let go before the objects that they work on.
struct RunningTask {
    RunningTask();
    ~RunningTask();
    std::coroutine_handle<> handle;
    RunningTask *before = nullptr, *after = nullptr;
};

template <class T>
struct TaskPromiseBase : RunningTask {
    std::shared_ptr<TaskResult<T>> result = std::make_shared<TaskResult<T>>();

    std::suspend_never initial_suspend() { return {}; }
    // Frees the coroutine's frame before it resumes those who waited for the task.
    struct Finish {
        bool await_ready() noexcept { return false; }
        void await_suspend(std::coroutine_handle<> frame) noexcept {
            const auto kept = std::move(result);
            frame.destroy();
            kept->Finish();
        }
        void await_resume() noexcept {}
        std::shared_ptr<TaskResult<T>> result;
    };
    Finish final_suspend() noexcept { return {result}; }
    void unhandled_exception() { result->error = std::current_exception(); }
};

template <class T>
struct TaskPromise : TaskPromiseBase<T> {
    Task<T> get_return_object();
    template <class U>
    void return_value(U&& value) {
        this->result->Set(std::forward<U>(value));
    }
};
template <>
struct TaskPromise<void> : TaskPromiseBase<void> {
    Task<void> get_return_object();
    void return_void() {}
};

} // namespace detail

template <class T>
class [[nodiscard]] Task {
public:
    using promise_type = detail::TaskPromise<T>;

    // A task that has already ended.
    Task()
        requires std::is_void_v<T>
        : result_(std::make_shared<detail::TaskResult<T>>()) {
        result_->is_done = true;
    }
    template <class U>
        requires(!std::is_void_v<T> && std::is_convertible_v<U, T> && !std::is_same_v<std::decay_t<U>, Task>)
    Task(U&& value) : result_(std::make_shared<detail::TaskResult<T>>()) {
        result_->Set(std::forward<U>(value));
        result_->is_done = true;
    }
    explicit Task(std::shared_ptr<detail::TaskResult<T>> result) : result_(std::move(result)) {}

    bool IsDone() const { return result_->is_done; }
    // The result of an ended task; what it threw is thrown again.
    decltype(auto) Result() const {
        if (!IsDone()) throw StateError("the task has not ended");
        result_->is_seen = true;
        if (result_->error) std::rethrow_exception(result_->error);
        if constexpr (!std::is_void_v<T>) return static_cast<const T&>(*result_->value);
    }
    // Says that nobody will wait for this task. What it throws is logged.
    void Detach() const {}

    auto operator co_await() const {
        struct Awaiter : detail::TaskWaiter {
            explicit Awaiter(Task task) : task(std::move(task)) {}
            bool await_ready() const { return task.IsDone(); }
            void await_suspend(std::coroutine_handle<> waiter) { Enter(*task.result_, waiter); }
            T await_resume() { return task.Result(); }
            Task task;
        };
        return Awaiter(*this);
    }

private:
    std::shared_ptr<detail::TaskResult<T>> result_;
};

// A task whose end somebody else brings about. Only the first try counts.
template <class T = void>
class Completion {
public:
    engine::Task<T> Task() const { return engine::Task<T>(result_); }
    bool IsDone() const { return result_->is_done; }

    template <class... U>
    bool TrySet(U&&... value) {
        if (result_->is_done) return false;
        const auto kept = result_;
        if constexpr (sizeof...(U) > 0) kept->Set(std::forward<U>(value)...);
        kept->Finish();
        return true;
    }
    bool TryFail(std::exception_ptr error) {
        if (result_->is_done) return false;
        const auto kept = result_;
        kept->error = std::move(error);
        kept->Finish();
        return true;
    }

private:
    std::shared_ptr<detail::TaskResult<T>> result_ = std::make_shared<detail::TaskResult<T>>();
};

// Destroys every task that still waits. The program calls it at its end, before the scene and the services go.
void DropAllTasks();

class [[nodiscard]] Routine {
public:
    struct promise_type;

    Routine() = default;
    Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Routine();

    // Runs the first step, up to the first wait.
    void Start();
    bool IsDone() const;

    // A routine can wait for another, which ends with it.
    auto operator co_await() &&;

private:
    explicit Routine(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
    std::coroutine_handle<promise_type> handle_;
};

struct Routine::promise_type {
    std::coroutine_handle<> waiter;
    std::exception_ptr error;
    // Routines that await one another take their steps as one, and end as one. The outermost, which none of them
    // awaits, notes for all of them whether one is in a step, and whether its owner destroyed it in that step, which is
    // still finished.
    promise_type* outermost = this;
    bool is_running = false;
    bool is_abandoned = false;

    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() { return {}; }
    struct Finish {
        bool await_ready() noexcept { return false; }
        void await_suspend(std::coroutine_handle<promise_type> frame) noexcept {
            const promise_type& promise = frame.promise();
            const std::coroutine_handle<> waiter = promise.outermost->is_abandoned ? nullptr : promise.waiter;
            if (promise.error && !waiter) LogException("base.Routine", promise.error);
            if (!promise.outermost->EndStep() && waiter) waiter.resume();
        }
        void await_resume() noexcept {}
    };
    Finish final_suspend() noexcept { return {}; }
    void unhandled_exception() { error = std::current_exception(); }
    void return_void() {}

    // For the outermost. Returns whether the routines were abandoned, and are gone now.
    bool EndStep() {
        is_running = false;
        if (!is_abandoned) return false;
        std::coroutine_handle<promise_type>::from_promise(*this).destroy();
        return true;
    }

    // Wraps whatever the routine awaits, and so notes whether the routine runs or waits: a running one must not be
    // destroyed.
    template <class Awaiter>
    struct Watched {
        Awaiter awaiter;
        promise_type& promise;
        bool await_ready() { return awaiter.await_ready(); }
        void await_suspend(std::coroutine_handle<promise_type> frame) {
            if (!promise.outermost->EndStep()) awaiter.await_suspend(frame);
        }
        decltype(auto) await_resume() {
            promise.outermost->is_running = true;
            return awaiter.await_resume();
        }
    };
    template <class Awaitable>
    auto await_transform(Awaitable&& awaitable) {
        if constexpr (requires { std::forward<Awaitable>(awaitable).operator co_await(); })
            return Watched<decltype(std::forward<Awaitable>(awaitable).operator co_await())>{
                std::forward<Awaitable>(awaitable).operator co_await(), *this};
        else
            return Watched<Awaitable&&>{std::forward<Awaitable>(awaitable), *this};
    }
};

inline Routine::~Routine() {
    if (!handle_) return;
    if (handle_.promise().is_running)
        handle_.promise().is_abandoned = true;
    else
        handle_.destroy();
}
inline void Routine::Start() {
    handle_.promise().outermost->is_running = true;
    handle_.resume();
}
inline bool Routine::IsDone() const { return !handle_ || handle_.done(); }

inline auto Routine::operator co_await() && {
    struct Awaiter {
        Routine routine;
        bool await_ready() const { return routine.IsDone(); }
        void await_suspend(std::coroutine_handle<promise_type> waiter) {
            promise_type& promise = routine.handle_.promise();
            promise.waiter = waiter;
            promise.outermost = waiter.promise().outermost;
            routine.Start();
        }
        void await_resume() const {
            if (routine.handle_ && routine.handle_.promise().error)
                std::rethrow_exception(routine.handle_.promise().error);
        }
    };
    return Awaiter{std::move(*this)};
}

namespace detail {
template <class T>
Task<T> TaskPromise<T>::get_return_object() {
    this->handle = std::coroutine_handle<TaskPromise>::from_promise(*this);
    return Task<T>(this->result);
}
inline Task<void> TaskPromise<void>::get_return_object() {
    this->handle = std::coroutine_handle<TaskPromise>::from_promise(*this);
    return Task<void>(this->result);
}
} // namespace detail

} // namespace engine
