// Timers on the frame loop, in real time.
#pragma once

#include "engine/base/event.h"
#include "engine/base/time.h"
#include "engine/waiting/task.h"

namespace core::runtime {

// Since the program began, not slowed down with the game; it runs on while the game is away.
struct TimeInfo {
    static float RealtimeStartupInSeconds();
    static std::int64_t RealtimeStartupInMs();
    static engine::TimeSpan RealtimeStartup();
};

// Calls once, in the first frame after its interval. Starting it again uses it again.
class ITimer {
public:
    // Another clock may take the place of real time.
    using Clock = std::function<engine::TimeSpan()>;
    explicit ITimer(engine::TimeSpan interval, std::function<void()> callback = {},
                    Clock clock = &TimeInfo::RealtimeStartup);
    ITimer(const ITimer&) = delete;
    virtual ~ITimer() = default;

    bool IsProcess() const { return is_process_; }
    // Does nothing while it runs.
    void Start();
    void Stop();
    // From the beginning, also when it stands still.
    void Restart();

    engine::TimeSpan Interval() const { return interval_; }
    // Below zero it throws.
    void SetInterval(engine::TimeSpan interval);

    // Before the callback.
    engine::Event<> OnEnd;

private:
    virtual bool FollowsNewInterval() const = 0;
    engine::Routine Run();

    engine::TimeSpan interval_;
    bool is_process_ = false;
    std::function<void()> callback_;
    Clock clock_;
    engine::Routine routine_;
};

// A new interval also moves the end of a running timer.
class TimerOnFrameLogic final : public ITimer {
public:
    using ITimer::ITimer;

private:
    bool FollowsNewInterval() const override { return true; }
};

// A new interval counts from the next start.
class TimerOnTask final : public ITimer {
public:
    using ITimer::ITimer;

private:
    bool FollowsNewInterval() const override { return false; }
};

// Tells its listeners when it is shown two values that differ.
template <class T>
class ChangeDetector {
public:
    using Comparer = std::function<bool(const T&, const T&)>;
    explicit ChangeDetector(Comparer are_equal = std::equal_to<T>()) : are_equal_(std::move(are_equal)) {}

    [[nodiscard]] engine::Subscription AddListener(std::function<void()> listener) {
        return changed_.Subscribe(std::move(listener));
    }
    bool HasListeners() const { return changed_.HasListeners(); }
    void Change(const T& previous, const T& current) {
        if (HasListeners() && !are_equal_(previous, current)) changed_.RaiseToEach();
    }

private:
    Comparer are_equal_;
    engine::Event<> changed_;
};

// Looks at a value ten times a second while anybody listens, and tells when it differs from the last look.
template <class T>
class ChangeDetectorOnFrameLoop {
public:
    explicit ChangeDetectorOnFrameLoop(std::function<T()> value,
                                       ChangeDetector<T>::Comparer are_equal = std::equal_to<T>())
        : value_(std::move(value)), detector_(std::move(are_equal)) {}

    [[nodiscard]] engine::Subscription AddListener(std::function<void()> listener) {
        if (!detector_.HasListeners()) {
            last_ = value_();
            timer_.Restart();
        }
        return detector_.AddListener(std::move(listener));
    }

private:
    void Look() {
        if (!detector_.HasListeners()) return;
        timer_.Start();
        const T previous = std::exchange(last_, value_());
        detector_.Change(previous, last_);
    }

    std::function<T()> value_;
    ChangeDetector<T> detector_;
    T last_{};
    TimerOnFrameLogic timer_{engine::TimeSpan::Milliseconds(100), [this] { Look(); }};
};

} // namespace core::runtime
