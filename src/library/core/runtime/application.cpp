/*
 * Lets callers reach the running world through two host components, each created on first request,
 * that report focus, pause and quit. FrameHostHelper also runs callbacks after a condition or a
 * time, as routines that callers know by an index. ApplicationHelper keeps the last known state,
 * raises its events only on a change and can tell a new listener the current state before
 * subscribing it.
 */
#include "library/core/runtime/application.h"

#include "engine/scene/world.h"
#include "library/core/tasks/invoke_safe.h"

namespace core::runtime {

using tasks::InvokeSafe;

// The one host of its kind in the running world.
template <class Host>
static Host& TheHost(const char* name) {
    static engine::Ref<Host> host;
    // The static is separate for each Host type. Testing the Ref at every call makes a new host
    // when the old one no longer exists.
    if (!host) {
        auto* const world = engine::scene::World::Current();
        if (!world) throw engine::StateError(std::string("there is no world for the ") + name);
        auto& object = world->New(name);
        object.KeepAcrossScenes();
        host = object.Add<Host>();
    }
    return *host;
}

FrameHostHelper& FrameHostHelper::GetOrCreate() { return TheHost<FrameHostHelper>("CommonHelper"); }

bool FrameHostHelper::FocusState() const { return GetWorld().HasFocus(); }
bool FrameHostHelper::PauseState() const { return GetWorld().IsPaused(); }
bool FrameHostHelper::QuitState() const { return GetWorld().IsQuitting(); }

void FrameHostHelper::OnQuit() {
    ChangeState.RaiseSafely(TypeAppState::Quit);
    // Dropped only after Quit has been raised, or nobody would hear of it.
    ChangeState.RemoveAllListeners();
}

static engine::Routine CallWhen(std::function<bool()> condition, std::function<void()> callback) {
    co_await engine::Until(std::move(condition));
    callback();
}

int FrameHostHelper::StartCondition(std::function<bool()> condition, std::function<void()> callback) {
    return condition && callback ? Run(CallWhen(std::move(condition), std::move(callback))) : -1;
}

static engine::Routine CallAfter(float seconds, FrameHostHelper::Repeat repeat, std::function<void()> callback) {
    // Once with 0 seconds calls back without a wait. The repeating case waits first, so 2 seconds
    // give calls after about 2, 4 and 6.
    if (repeat == FrameHostHelper::Repeat::Once) {
        if (seconds > 0) co_await engine::RealSeconds(seconds);
        callback();
    } else {
        while (true) {
            co_await engine::RealSeconds(seconds);
            callback();
        }
    }
}

int FrameHostHelper::StartTimer(engine::TimeSpan time, Repeat repeat, std::function<void()> callback) {
    return callback ? Run(CallAfter(float(time.TotalSeconds()), repeat, std::move(callback))) : -1;
}

int FrameHostHelper::Run(engine::Routine routine) {
    const int index = next_index_++;
    // Without an id nothing is recorded, yet the caller still gets an index, for which Stop does
    // nothing.
    if (const RoutineId id = StartRoutine(RunUnder(index, std::move(routine)))) running_[index] = id;
    return index;
}

engine::Routine FrameHostHelper::RunUnder(int index, engine::Routine routine) {
    // The host may be gone by the time the routine ends, so running_ is touched only if the Ref
    // still holds.
    const engine::Ref host(*this);
    co_await std::move(routine);
    if (host) running_.erase(index);
}

void FrameHostHelper::Stop(int index) {
    // Taking the entry out makes a second Stop, or one with -1, do nothing.
    if (const auto running = running_.extract(index)) StopRoutine(running.mapped());
}

ApplicationHelper& ApplicationHelper::GetInstance() { return TheHost<ApplicationHelper>("EngineApplicationHelper"); }

bool ApplicationHelper::QuitState() const { return has_quit_ || GetWorld().IsQuitting(); }

void ApplicationHelper::Awake() {
    has_focus_ = GetWorld().HasFocus();
    is_paused_ = GetWorld().IsPaused();
}

void ApplicationHelper::OnFocus(bool has_focus) {
    // The new value is stored first and a repeat returns: starting from true, the events true,
    // false, false raise once.
    if (std::exchange(has_focus_, has_focus) == has_focus) return;
    state_changed_.RaiseToEach(TypeAppState::Focus, has_focus);
    focus_changed_.RaiseToEach(has_focus);
}

void ApplicationHelper::OnPause(bool is_paused) {
    if (std::exchange(is_paused_, is_paused) == is_paused) return;
    state_changed_.RaiseToEach(TypeAppState::Pause, is_paused);
    pause_changed_.RaiseToEach(is_paused);
}

void ApplicationHelper::OnQuit() {
    if (std::exchange(has_quit_, true)) return;
    state_changed_.RaiseToEach(TypeAppState::Quit, true);
    quitting_.RaiseToEach();
}

engine::Subscription ApplicationHelper::AddApplicationFocusChangedListener(FlagListener listener, StateNow now) {
    if (QuitState()) return {};
    if (now == StateNow::Tell) InvokeSafe(listener, has_focus_);
    return focus_changed_.Subscribe(std::move(listener));
}

engine::Subscription ApplicationHelper::AddApplicationPauseChangedListener(FlagListener listener, StateNow now) {
    if (QuitState()) return {};
    if (now == StateNow::Tell) InvokeSafe(listener, is_paused_);
    return pause_changed_.Subscribe(std::move(listener));
}

engine::Subscription ApplicationHelper::AddApplicationQuitListener(std::function<void()> listener, StateNow now) {
    // Tell matters here only once the quit has happened: the listener is then called at once
    // instead of being subscribed.
    if (!QuitState()) return quitting_.Subscribe(std::move(listener));
    if (now == StateNow::Tell) InvokeSafe(listener);
    return {};
}

engine::Subscription ApplicationHelper::AddApplicationStateChangedListener(StateListener listener, StateNow now) {
    if (QuitState()) {
        if (now == StateNow::Tell) InvokeSafe(listener, TypeAppState::Quit, true);
        return {};
    }
    if (now == StateNow::Tell) {
        // Told before Subscribe, because the listener is moved away there.
        InvokeSafe(listener, TypeAppState::Focus, has_focus_);
        InvokeSafe(listener, TypeAppState::Pause, is_paused_);
    }
    return state_changed_.Subscribe(std::move(listener));
}

} // namespace core::runtime
