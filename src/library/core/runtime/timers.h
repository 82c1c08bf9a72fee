// Timers on the frame loop, in real time.
#pragma once

#include "engine/base/event.h"
#include "engine/base/time.h"
#include "engine/waiting/task.h"

namespace core::runtime {

// The real time since the program began. The game's time scale does not change it, and it runs on while the game is in
// the background.
struct TimeInfo {
    static float RealtimeStartupInSeconds();
    static std::int64_t RealtimeStartupInMs();
    static engine::TimeSpan RealtimeStartup();
};

// A timer that calls its callback once, in the first frame after its interval, and can be started again.
class ITimer {
public:
    // Tests and others may replace real time by a clock of their own.
    using Clock = std::function<engine::TimeSpan()>;
    explicit ITimer(engine::TimeSpan interval, std::function<void()> callback = {},
                    Clock clock = &TimeInfo::RealtimeStartup);
    ITimer(const ITimer&) = delete;
    virtual ~ITimer() = default;

    bool IsProcess() const { return is_process_; }
    // Does nothing while the timer runs.
    void Start();
    void Stop();
    // Starts the interval from its beginning, whether the timer runs or not.
    void Restart();

    engine::TimeSpan Interval() const { return interval_; }
    // Throws `ArgumentError` for a negative interval.
    void SetInterval(engine::TimeSpan interval);

    // Raised before the callback is called.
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

// A timer whose end moves when its interval changes while it runs.
class TimerOnFrameLogic final : public ITimer {
public:
    using ITimer::ITimer;

private:
    bool FollowsNewInterval() const override { return true; }
};

// A timer for which a new interval counts from the next start.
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
