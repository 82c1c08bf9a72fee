#pragma once

#include <condition_variable>
#include <thread>

#include "engine/scene/world.h"

namespace stand_ins::native_watcher {

// A thread that notices when the game runs no frames although it is in front. Create it on the main thread.
class Watchdog {
public:
    // Both are called on the watchdog's thread.
    struct Listener {
        std::function<void(std::string main_stack)> frozen;
        // Called when frames run again. Not called if the game is then closed at once, as no frame is left in which to
        // report the freeze.
        std::function<void()> thawed;
    };
    Watchdog(engine::scene::World& world, std::chrono::milliseconds timeout, Listener listener);
    ~Watchdog();

private:
    void End();
    void Watch(std::chrono::milliseconds timeout);
    std::string StackOfMainThread() const;

    const Listener listener_;
    const pthread_t main_thread_ = pthread_self();
    std::atomic<std::int64_t> beats_ = 0;
    std::atomic<bool> is_in_front_ = true;
    engine::Subscriptions subscriptions_;

    std::mutex lock_;
    std::condition_variable ending_;
    bool is_ending_ = false;
    std::thread thread_;
};

} // namespace stand_ins::native_watcher
