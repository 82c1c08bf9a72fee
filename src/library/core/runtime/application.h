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

// Runs routines, waits and timers for objects that are no components. Waits and timers are numbered from 0, and
// no number is used twice; one that is refused for lack of a function has -1.
class FrameHostHelper : public engine::scene::Component {
public:
    static FrameHostHelper& GetOrCreate();

    bool FocusState() const;
    bool PauseState() const;
    bool QuitState() const;
    // Every report, also one that repeats the last. None follows the end.
    engine::Event<TypeAppState> ChangeState;

    // Calls once, in the first frame in which the condition holds; at once when it holds already.
    int StartCondition(std::function<bool()> condition, std::function<void()> callback);
    // In real time, once a frame at most. A single call after no time comes at once.
    enum class Repeat { Once, Forever };
    int StartTimer(engine::TimeSpan time, Repeat repeat, std::function<void()> callback);
    // Nothing for one that is over.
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

// Tells changes of focus and pause, and the end, to listeners that also want to know how things stand when they join.
// A report that repeats the last one is dropped.
class ApplicationHelper : public engine::scene::Component {
public:
    static ApplicationHelper& GetInstance();

    bool FocusState() const { return has_focus_; }
    bool PauseState() const { return is_paused_; }
    bool QuitState() const;

    // Nobody joins any more once the end has come; who wants to know of it is told at once.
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

    // As if the device had said so; only the listeners here are told.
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
