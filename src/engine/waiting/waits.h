// What a task or routine can wait for besides other tasks: frames, seconds, conditions, other threads.
#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>

namespace engine {

// Seconds since the last frame, in game time (which follows the time scale) and in real time.
struct FrameTime {
    float scaled = 0;
    float real = 0;
};

class Waits;
struct WaitQueue;

// One coroutine that waits for something looked at once a frame. It lives in the coroutine's own memory, so that
// waiting allocates nothing and a coroutine that is destroyed waits no longer.
class Wait {
public:
    Wait() = default;
    Wait(const Wait&) = delete;
    Wait& operator=(const Wait&) = delete;
    virtual ~Wait() { Leave(); }

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<> waiter);
    void await_resume() const {
        if (error_) std::rethrow_exception(error_);
    }

protected:
    // Asked once a frame. What this throws is thrown in the coroutine that waits.
    virtual bool IsDue(const FrameTime& time) = 0;
    virtual bool IsForEndOfFrame() const { return false; }

private:
    friend class Waits;
    void Leave();

    std::coroutine_handle<> waiter_;
    WaitQueue* queue_ = nullptr;
    Wait *before_ = nullptr, *after_ = nullptr;
    std::uint64_t order_ = 0;
    std::exception_ptr error_;
};

struct WaitQueue {
    Wait *first = nullptr, *last = nullptr;
    // The wait that `Resume` looks at next. It moves on when that wait leaves the queue.
    Wait* next = nullptr;
    // The wait that `Resume` is looking at; null once that has left the queue.
    Wait* present = nullptr;
};

// All waits of the running application.
class Waits {
public:
    // What is queued from now on waits for the next frame.
    static void BeginFrame();
    // Resumes what is due, in the order in which it was queued. What is queued meanwhile waits for the next call.
    static void Resume(const FrameTime& time);
    static void ResumeEndOfFrame();
    // Runs `work` on another thread and then `done` on this one, inside `Resume`. `Jobs::Inline` runs both inside
    // `Resume`, on the same clock as everything else.
    static void RunJob(std::function<void()> work, std::function<void()> done);
    enum class Jobs { OnThreads, Inline };
    static void SetJobs(Jobs jobs);
    static Jobs GetJobs();
    // Waits until every job has run; their `done` calls are dropped.
    static void FinishJobs();

private:
    static void ResumeQueue(WaitQueue& queue, const FrameTime& time, std::uint64_t last);
};

// The next frame, never this one.
struct NextFrame final : Wait {
    bool IsDue(const FrameTime&) override { return true; }
};
// After the drawing of this frame.
struct EndOfFrame final : Wait {
    bool IsDue(const FrameTime&) override { return true; }
    bool IsForEndOfFrame() const override { return true; }
};
// The first frame at or after so many seconds of game time; 0 is the next frame.
class Seconds final : public Wait {
public:
    explicit Seconds(float seconds) : left_(seconds) {}

private:
    bool IsDue(const FrameTime& time) override { return (passed_ += time.scaled) >= left_; }
    float left_, passed_ = 0;
};
class RealSeconds final : public Wait {
public:
    explicit RealSeconds(float seconds) : left_(seconds) {}

private:
    bool IsDue(const FrameTime& time) override { return (passed_ += time.real) >= left_; }
    float left_, passed_ = 0;
};
// Goes straight on when the condition already holds; else it is looked at once a frame.
class Until final : public Wait {
public:
    explicit Until(std::function<bool()> condition)
        : condition_(std::make_shared<std::function<bool()>>(std::move(condition))) {}
    bool await_ready() const { return (*condition_)(); }

private:
    // The condition may destroy the routine that waits for it, and this object with the routine.
    bool IsDue(const FrameTime&) override {
        const auto kept = condition_;
        return (*kept)();
    }
    std::shared_ptr<std::function<bool()>> condition_;
};

// Runs `work` on another thread and gives its result. What `work` throws is thrown in the coroutine that waits.
template <class Work>
class OnThread final : public Wait {
public:
    using Result = std::invoke_result_t<Work>;

    explicit OnThread(Work work) : job_(std::make_shared<Job>(std::move(work))) {}
    void await_suspend(std::coroutine_handle<> waiter) {
        Waits::RunJob([job = job_] { job->Run(); }, [job = job_] { job->is_done = true; });
        Wait::await_suspend(waiter);
    }
    Result await_resume() {
        if (job_->error) std::rethrow_exception(job_->error);
        if constexpr (!std::is_void_v<Result>) return std::move(*job_->result);
    }

private:
    struct Job {
        explicit Job(Work work) : work(std::move(work)) {}
        void Run() {
            try {
                if constexpr (std::is_void_v<Result>)
                    work();
                else
                    result = work();
            } catch (...) {
                error = std::current_exception();
            }
        }
        Work work;
        std::optional<std::conditional_t<std::is_void_v<Result>, bool, Result>> result;
        std::exception_ptr error;
        bool is_done = false;
    };
    bool IsDue(const FrameTime&) override { return job_->is_done; }
    std::shared_ptr<Job> job_;
};

} // namespace engine
