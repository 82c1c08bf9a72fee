// What plain objects need of the running application. Each of the two hosts is a hidden object of the world, made when
// it is first asked for and kept across scenes. Who only waits for a change of focus or pause or for the end subscribes
// to the world's own events.
#pragma once

#include "engine/base/enumeration.h"
#include "engine/base/event.h"
#include "engine/base/time.h"
#include "engine/scene/component.h"

namespace core::runtime {

NAMED_ENUM(TypeAppState, std::int32_t, Focus, Pause, Quit)

// Runs routines, waits and timers for objects that are no components. Each wait and timer has a number for `Stop`,
// counted from 0 and never used twice. Without a function nothing is started, and the number is -1.
class FrameHostHelper : public engine::scene::Component {
public:
    static FrameHostHelper& GetOrCreate();

    bool FocusState() const;
    bool PauseState() const;
    bool QuitState() const;
    // Raised for every report of the device, also for one that repeats the last state. Nothing follows `Quit`.
    engine::Event<TypeAppState> ChangeState;

    // Calls the callback once, in the first frame in which the condition holds; at once when it holds already.
    int StartCondition(std::function<bool()> condition, std::function<void()> callback);
    // Counts real time and calls the callback once a frame at most. With `Once` and no time it is called at once.
    enum class Repeat { Once, Forever };
    int StartTimer(engine::TimeSpan time, Repeat repeat, std::function<void()> callback);
    // Stops a wait or a timer. Does nothing when it is over.
    void Stop(int index);

    void OnFocus(bool) override { ChangeState.RaiseSafely(TypeAppState::Focus); }
    void OnPause(bool) override { ChangeState.RaiseSafely(TypeAppState::Pause); }
    void OnQuit() override;

private:
    int Run(engine::Routine routine);
    engine::Routine RunUnder(int index, engine::Routine routine);

    int next_index_ = 0;
    std::map<int, RoutineId> running_;
};

// Tells its listeners of changes of focus and pause and of the quit, and also the state at the moment when they
// subscribe. A report that repeats the last state is dropped.
class ApplicationHelper : public engine::scene::Component {
public:
    static ApplicationHelper& GetInstance();

    bool FocusState() const { return has_focus_; }
    bool PauseState() const { return is_paused_; }
    bool QuitState() const;

    // After the quit nobody is subscribed any more. Listeners to the quit, and to every state, are called at once then.
    enum class StateNow { Tell, Skip };
    using FlagListener = std::function<void(bool)>;
    using StateListener = std::function<void(TypeAppState, bool)>;
    [[nodiscard]] engine::Subscription AddApplicationFocusChangedListener(FlagListener listener,
                                                                          StateNow now = StateNow::Tell);
    [[nodiscard]] engine::Subscription AddApplicationPauseChangedListener(FlagListener listener,
                                                                          StateNow now = StateNow::Tell);
    [[nodiscard]] engine::Subscription AddApplicationQuitListener(std::function<void()> listener,
                                                                  StateNow now = StateNow::Tell);
    [[nodiscard]] engine::Subscription AddApplicationStateChangedListener(StateListener listener,
                                                                          StateNow now = StateNow::Tell);

    // Tell the listeners of this object, and nobody else, that the device has reported the state.
    static void SimulationFocus(bool has_focus) { GetInstance().OnFocus(has_focus); }
    static void SimulationPause(bool is_paused) { GetInstance().OnPause(is_paused); }
    static void SimulationQuit() { GetInstance().OnQuit(); }

    void Awake() override;
    void OnFocus(bool has_focus) override;
    void OnPause(bool is_paused) override;
    void OnQuit() override;

private:
    bool has_focus_ = true, is_paused_ = false, has_quit_ = false;
    engine::Event<bool> focus_changed_, pause_changed_;
    engine::Event<> quitting_;
    engine::Event<TypeAppState, bool> state_changed_;
};

// Lends the frame loop to whoever owns its scene object: routines are started and stopped on it from outside.
class RoutineProcessor final : public engine::scene::Component {};

} // namespace core::runtime
