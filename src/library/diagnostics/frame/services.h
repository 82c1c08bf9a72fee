// What the parts of the center share while it runs. On the main thread, unless it says otherwise.
#pragma once

#include <mutex>
#include <thread>

#include "library/core/runtime/application.h"
#include "library/core/runtime/timers.h"

namespace diagnostics {

// Calls in the order in which they came, one for each owner. The owners live as long as the center, or leave.
class Calls {
public:
    void Register(const void* owner, std::function<void()> call);
    void UnRegister(const void* owner);

protected:
    struct Call {
        const void* owner;
        std::function<void()> call;
    };
    std::vector<Call> calls_;
};

// Holds the starts of all parts back until the whole center is built and configured.
class Runner : public Calls {
public:
    // One that throws does not keep the others from starting.
    void Run();
};

// For work that is too slow for every frame: at the start, and then every few seconds.
class Updater : public Calls {
public:
    explicit Updater(Runner& runner);
    // Before the start.
    void SetInterval(float seconds) { timer_.SetInterval(engine::TimeSpan::Seconds(seconds)); }

private:
    void UpdateData();
    core::runtime::TimerOnFrameLogic timer_;
};

class AppHelper {
public:
    explicit AppHelper(Runner& runner);

    // Throws once the world is gone, which is before the center goes.
    core::runtime::FrameHostHelper& Helper() const { return core::runtime::FrameHostHelper::GetOrCreate(); }
    diagnostics::Updater& Updater() { return updater_; }
    float TimeStartupApp() const { return core::runtime::TimeInfo::RealtimeStartupInSeconds(); }
    int Frame() const;
    float TimeScale() const;

    // --- from any thread ---
    bool IsMainThread() const { return std::this_thread::get_id() == main_thread_; }
    // Made on the main thread when the next frame begins, in order; never after the center has gone.
    void Post(std::function<void()> call);

private:
    void RunPosted();

    diagnostics::Updater updater_;
    const std::thread::id main_thread_ = std::this_thread::get_id();
    std::mutex posted_lock_;
    std::vector<std::function<void()>> posted_;
    engine::Subscription frames_;
};

// Tells those who collect before they write when they have to.
class SaveControl {
public:
    explicit SaveControl(AppHelper& application);

    // The game is in front and this is the main thread. From any thread.
    bool CanSave() const;
    // Nothing unless it can.
    void Save();
    // Also when the player leaves, which may be the last chance.
    engine::Event<> NeedSaveEvent;

private:
    AppHelper& application_;
    engine::Ref<core::runtime::FrameHostHelper> helper_;
    engine::Subscription state_changes_;
};

} // namespace diagnostics
