// Timers on the frame loop, in real time.
#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"

namespace core::runtime {

// Since the program began, not slowed down with the game; it runs on while the game is away.
struct TimeInfo {
    static float RealtimeStartupInSeconds();
    static int RealtimeStartupInMs();
};

// Calls once, in the first frame after its interval. Starting it again uses it again.
class TimerOnFrameLogic {
public:
    // Another clock may take the place of real time.
    explicit TimerOnFrameLogic(float interval_in_seconds, std::function<void()> callback = {},
                               std::function<int()> clock_in_ms = &TimeInfo::RealtimeStartupInMs);
    TimerOnFrameLogic(const TimerOnFrameLogic&) = delete;

    bool IsProcess() const { return is_process_; }
    // Does nothing while it runs.
    void Start();
    void Stop();
    // From the beginning, also when it stands still.
    void Restart();

    // A new interval also moves the end of a running timer. Below zero it throws.
    int IntervalInMs() const { return interval_; }
    void SetIntervalInMs(int interval);

    // Before the callback.
    engine::Event<> OnEnd;

private:
    engine::Routine Run();

    int interval_ = 0;
    int start_time_ = 0;
    bool is_process_ = false;
    std::function<void()> callback_;
    std::function<int()> clock_;
    engine::Routine routine_;
};

// Other names for the same: there is one place where a timer can wait.
using ITimer = TimerOnFrameLogic;
using TimerOnTask = TimerOnFrameLogic;

// Looks at a value ten times a second while anybody listens, and tells when it differs from the last look.
template <class T>
class ChangeDetectorOnFrameLoop {
public:
    explicit ChangeDetectorOnFrameLoop(std::function<T()> value,
                                       std::function<bool(const T&, const T&)> are_equal = std::equal_to<T>())
        : value_(std::move(value)), are_equal_(std::move(are_equal)) {}

    [[nodiscard]] engine::Subscription AddListener(std::function<void()> listener) {
        if (!changed_.HasListeners()) {
            last_ = value_();
            timer_.Restart();
        }
        return changed_.Subscribe(std::move(listener));
    }

private:
    void Look() {
        if (!changed_.HasListeners()) return;
        timer_.Start();
        const T previous = std::exchange(last_, value_());
        if (!are_equal_(previous, last_)) changed_.RaiseToEach();
    }

    std::function<T()> value_;
    std::function<bool(const T&, const T&)> are_equal_;
    T last_{};
    engine::Event<> changed_;
    TimerOnFrameLogic timer_{0.1f, [this] { Look(); }};
};

} // namespace core::runtime
