/*
 * Keeps threads blocked on a future and hands them out with their work. `StartThread` takes one
 * out of the pool without replacing it, and starts an ordinary thread once the pool is empty.
 */
#include "engine/waiting/ready_threads.h"

#include <future>
#include <mutex>
#include <vector>

namespace engine {
namespace {

class ReadyThread {
public:
    // The thread holds the future and not `this`, so the vector may move the object.
    ReadyThread() : thread_([work = work_.get_future()]() mutable { work.get()(); }) {}
    ReadyThread(ReadyThread&&) = default;
    ~ReadyThread() {
        // A thread that never got work still sleeps, and needs some before it can be joined.
        if (thread_.joinable()) Start([] {}).join();
    }

    std::thread Start(std::function<void()> work) {
        work_.set_value(std::move(work));
        return std::move(thread_);
    }

private:
    std::promise<std::function<void()>> work_;
    std::thread thread_;
};

std::mutex lock;
std::vector<ReadyThread> ready_threads;

} // namespace

void KeepThreadsReady(int count) {
    const std::scoped_lock guard(lock);
    while (int(ready_threads.size()) < count) ready_threads.emplace_back();
}

std::thread StartThread(std::function<void()> work) {
    const std::scoped_lock guard(lock);
    if (ready_threads.empty()) return std::thread(std::move(work));
    std::thread thread = ready_threads.back().Start(std::move(work));
    ready_threads.pop_back();
    return thread;
}

} // namespace engine
