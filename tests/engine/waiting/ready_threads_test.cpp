/*
 * Checks that StartThread hands its work to a thread made beforehand by KeepThreadsReady and
 * creates another only when none is idle. The proof is the number of entries in /proc/self/task,
 * one for each thread of the process, taken before and after the starts.
 */
#include "engine/waiting/ready_threads.h"

#include <gtest/gtest.h>

#include <atomic>
#include <filesystem>

namespace engine {
namespace {

int ThreadsOfThisProcess() { return int(std::distance(std::filesystem::directory_iterator("/proc/self/task"), {})); }

TEST(ReadyThreads, WorkWithoutStartingAnotherThreadAsLongAsThereAreSome) {
    // More than an application that ran before in this process has left.
    constexpr int kept = 8;
    KeepThreadsReady(kept);
    const int ready = ThreadsOfThisProcess();
    std::atomic<int> done = 0;
    std::atomic<bool> may_end = false;
    // Blocks its thread until the end, so that no thread becomes free and serves twice while they
    // are counted.
    const auto work = [&] {
        ++done;
        may_end.wait(false);
    };
    std::vector<std::thread> threads;
    for (int i = 0; i < kept; ++i) threads.push_back(StartThread(work));
    EXPECT_EQ(ThreadsOfThisProcess(), ready);
    threads.push_back(StartThread(work));
    EXPECT_EQ(ThreadsOfThisProcess(), ready + 1);

    may_end = true;
    may_end.notify_all();
    for (std::thread& thread : threads) thread.join();
    EXPECT_EQ(done, kept + 1);
}

} // namespace
} // namespace engine
