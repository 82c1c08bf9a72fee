#include "stand_ins/native_watcher/watchdog.h"

#include <execinfo.h>

#include <csignal>

#include "engine/base/stack.h"
#include "engine/waiting/ready_threads.h"

namespace stand_ins::native_watcher {
namespace {

using namespace std::chrono_literals;

// Looks are counted, not seconds: while the whole program is stopped, or the device sleeps, there are none.
constexpr int looks_in_timeout = 20;

// Only a thread itself can walk its stack. It is asked to by a signal that does nothing else.
constexpr int asking_signal = SIGURG;
std::array<void*, 128> asked_frames;
std::atomic<int> asked_count;
void TellStack(int) { asked_count = backtrace(asked_frames.data(), int(asked_frames.size())); }

} // namespace

Watchdog::Watchdog(engine::scene::World& world, std::chrono::milliseconds timeout, Listener listener)
    : listener_(std::move(listener)) {
    const auto beat = [this, &world](const auto&...) {
        is_in_front_ = (world.HasFocus() && !world.IsPaused()) || world.runs_without_focus;
        if (world.IsQuitting()) End();
        ++beats_;
    };
    beat();
    subscriptions_ += world.On(engine::scene::Phase::Window).Subscribe(beat);
    subscriptions_ += world.FocusChanged.Subscribe(beat);
    subscriptions_ += world.PauseChanged.Subscribe(beat);
    subscriptions_ += world.Quitting.Subscribe(beat);

    // The first walk along a stack loads a library, which a handler must not.
    TellStack(0);
    struct sigaction action{};
    action.sa_handler = TellStack;
    action.sa_flags = SA_RESTART;
    sigaction(asking_signal, &action, nullptr);
    thread_ = engine::StartThread([this, timeout] { Watch(timeout); });
}

Watchdog::~Watchdog() {
    End();
    thread_.join();
}

void Watchdog::End() {
    std::unique_lock lock(lock_);
    is_ending_ = true;
    lock.unlock();
    ending_.notify_one();
}

void Watchdog::Watch(std::chrono::milliseconds timeout) {
    std::unique_lock lock(lock_);
    std::int64_t last_beats = beats_, still_looks = 0;
    while (!ending_.wait_for(lock, timeout / looks_in_timeout, [this] { return is_ending_; })) {
        const std::int64_t beats = beats_;
        if (std::exchange(last_beats, beats) != beats || !is_in_front_) {
            if (std::exchange(still_looks, 0) >= looks_in_timeout) listener_.thawed();
        } else if (++still_looks == looks_in_timeout) {
            listener_.frozen(StackOfMainThread());
        }
    }
}

std::string Watchdog::StackOfMainThread() const {
    asked_count = 0;
    pthread_kill(main_thread_, asking_signal);
    for (int tries = 0; tries < 1000 && asked_count == 0; ++tries) std::this_thread::sleep_for(5ms);
    // The first two are those of the signal.
    if (asked_count <= 2) return "  at <the main thread does not tell>\n";
    return engine::StackText(std::span(asked_frames).subspan(2, std::size_t(asked_count - 2)));
}

} // namespace stand_ins::native_watcher
