/*
 * Resumes waiting coroutines and runs jobs for them on other threads. A wait enters one of two
 * queues, for the frame or for its end, with a rising number; `ResumeQueue` walks a queue up to a
 * given number and resumes what is due. `Resume` first runs the `done` calls of finished jobs, so
 * that a wait which depends on one can be due in the same call. The queues have no lock and belong
 * to one thread; `Workers` guards what it shares with its threads.
 */
#include "engine/waiting/waits.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/spare_stack.h"
#include "engine/waiting/ready_threads.h"

namespace engine {
namespace {

WaitQueue frame_waits, end_waits;
std::uint64_t last_order = 0;
// The last wait that was there when the frame began; all that there are outside of a frame.
std::optional<std::uint64_t> last_of_frame;

struct Job {
    std::function<void()> work, done;
};

// An exception that left a worker's thread would end the program, and one from a `done` call would
// cut `Resume` short.
void RunGuarded(const std::function<void()>& part) {
    try {
        if (part) part();
    } catch (...) {
        LogCurrentException("base.Waits");
    }
}

// A few threads, started with the first job.
class Workers {
public:
    ~Workers() {
        {
            const std::scoped_lock lock(lock_);
            is_ending_ = true;
        }
        changed_.notify_all();
        // The threads return only when `waiting_` is empty, so jobs that are still queued run
        // before this is over.
        for (std::thread& thread : threads_) thread.join();
    }
    void Add(Job job) {
        {
            const std::scoped_lock lock(lock_);
            // Each of the first three jobs adds a thread, which can take its first job only once
            // this lock is released.
            if (threads_.size() < 3) threads_.push_back(StartThread([this] { Work(); }));
            waiting_.push_back(std::move(job));
            ++unfinished_;
        }
        changed_.notify_one();
    }
    std::vector<std::function<void()>> TakeDone() {
        const std::scoped_lock lock(lock_);
        // Handed out whole, so that the `done` calls run without the lock, which `Add` needs when
        // one of them queues another job.
        return std::exchange(done_, {});
    }
    void Finish() {
        std::unique_lock lock(lock_);
        finished_.wait(lock, [this] { return unfinished_ == 0; });
        done_.clear();
    }

private:
    void Work() {
        const SpareStack spare_stack;
        std::unique_lock lock(lock_);
        while (true) {
            changed_.wait(lock, [this] { return is_ending_ || !waiting_.empty(); });
            if (waiting_.empty()) return;
            Job job = std::move(waiting_.front());
            waiting_.pop_front();
            lock.unlock();
            RunGuarded(job.work);
            // Frees what the work has captured before the job counts as finished, and outside of
            // the lock.
            job.work = nullptr;
            lock.lock();
            done_.push_back(std::move(job.done));
            if (--unfinished_ == 0) finished_.notify_all();
        }
    }

    std::mutex lock_;
    std::condition_variable changed_, finished_;
    std::deque<Job> waiting_;
    std::vector<std::function<void()>> done_;
    std::vector<std::thread> threads_;
    int unfinished_ = 0;
    bool is_ending_ = false;
};

std::unique_ptr<Workers> workers;
std::deque<Job> inline_jobs;
Waits::Jobs jobs = Waits::Jobs::OnThreads;

void RunJobs() {
    // The count is fixed beforehand, so jobs that these ones queue are left for the next `Resume`.
    for (std::size_t count = inline_jobs.size(); count > 0; --count) {
        const Job job = std::move(inline_jobs.front());
        inline_jobs.pop_front();
        RunGuarded(job.work);
        RunGuarded(job.done);
    }
    if (workers)
        for (const auto& done : workers->TakeDone()) RunGuarded(done);
}

} // namespace

void Wait::await_suspend(std::coroutine_handle<> waiter) {
    waiter_ = waiter;
    queue_ = IsForEndOfFrame() ? &end_waits : &frame_waits;
    // The numbers only rise, so each queue is sorted by them and `ResumeQueue` can stop at the
    // first one that is too high.
    order_ = ++last_order;
    before_ = queue_->last;
    (before_ ? before_->after_ : queue_->first) = this;
    queue_->last = this;
}

void Wait::Leave() {
    if (!queue_) return;
    // A wait may leave in the middle of `ResumeQueue`, which would otherwise go on with one that
    // may be destroyed.
    if (queue_->next == this) queue_->next = after_;
    if (queue_->present == this) queue_->present = nullptr;
    (before_ ? before_->after_ : queue_->first) = after_;
    (after_ ? after_->before_ : queue_->last) = before_;
    queue_ = nullptr;
    before_ = after_ = nullptr;
}

void Waits::ResumeQueue(WaitQueue& queue, const FrameTime& time, std::uint64_t last) {
    for (Wait* wait = queue.first; wait && wait->order_ <= last; wait = queue.next) {
        queue.next = wait->after_;
        queue.present = wait;
        bool is_due = true;
        try {
            is_due = wait->IsDue(time);
        } catch (...) {
            // `is_due` is still true, so the coroutine is resumed and `await_resume` throws the
            // error there. If `present` is null, the wait has left its queue and may be gone, so
            // it must not be touched.
            if (queue.present) wait->error_ = std::current_exception();
        }
        if (!is_due || !queue.present) continue;
        // Leaves first, because the resumed coroutine may destroy the wait.
        wait->Leave();
        wait->waiter_.resume();
    }
    queue.next = nullptr;
}

void Waits::BeginFrame() { last_of_frame = last_order; }

void Waits::Resume(const FrameTime& time) {
    RunJobs();
    // If the last number was 7 when the frame began, a wait with number 8 stays for a later call.
    // The mark is used up here; without a new `BeginFrame` the limit is the last number given out
    // by now.
    ResumeQueue(frame_waits, time, std::exchange(last_of_frame, {}).value_or(last_order));
}

void Waits::ResumeEndOfFrame() { ResumeQueue(end_waits, {}, last_order); }

void Waits::RunJob(std::function<void()> work, std::function<void()> done) {
    if (jobs == Jobs::Inline) {
        inline_jobs.push_back({std::move(work), std::move(done)});
        return;
    }
    if (!workers) workers = std::make_unique<Workers>();
    workers->Add({std::move(work), std::move(done)});
}

void Waits::SetJobs(Jobs wanted) { jobs = wanted; }
Waits::Jobs Waits::GetJobs() { return jobs; }

// Since no `done` call runs for these jobs, an `OnThread` whose job ends this way does not become
// due.
void Waits::FinishJobs() {
    while (!inline_jobs.empty()) {
        const Job job = std::move(inline_jobs.front());
        inline_jobs.pop_front();
        RunGuarded(job.work);
    }
    if (workers) workers->Finish();
}

} // namespace engine
