// What the parts of the center share while it runs. To be used on the main thread, except where it says otherwise.
#pragma once

#include <mutex>
#include <thread>

#include "library/core/runtime/application.h"
#include "library/core/runtime/timers.h"

namespace diagnostics {

// Functions that are called in the order in which they were registered, one for each owner. An owner that is destroyed
// before the center must unregister.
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

// Starts all parts, once the whole center is built and configured.
class Runner : public Calls {
public:
    // A part that throws does not keep the others from starting.
    void Run();
};

// Calls work that is too slow for every frame at the start, and then every few seconds.
class Updater : public Calls {
public:
    explicit Updater(Runner& runner);
    // To be called before the updater is started.
    void SetInterval(float seconds) { timer_.SetInterval(engine::TimeSpan::Seconds(seconds)); }

private:
    void UpdateData();
    core::runtime::TimerOnFrameLogic timer_;
};

// Calls that any thread leaves for the main thread. A thread that may not have ended when the center is destroyed holds
// this object, and not the center.
class PostedCalls {
public:
    // The call is made when the next frame begins. Calls keep their order. Those that are left when the center is
    // destroyed are never made.
    void Add(std::function<void()> call);
    void MakeAll();

private:
    std::mutex lock_;
    std::vector<std::function<void()>> calls_;
};

class AppHelper {
public:
    explicit AppHelper(Runner& runner);

    // Throws when the world has been destroyed, which happens before the center is.
    core::runtime::FrameHostHelper& Helper() const { return core::runtime::FrameHostHelper::GetOrCreate(); }
    diagnostics::Updater& Updater() { return updater_; }
    float TimeStartupApp() const { return core::runtime::TimeInfo::RealtimeStartupInSeconds(); }
    int Frame() const;
    float TimeScale() const;

    // --- from any thread ---
    bool IsMainThread() const { return std::this_thread::get_id() == main_thread_; }
    const std::shared_ptr<PostedCalls>& Posted() const { return posted_; }

private:
    diagnostics::Updater updater_;
    const std::thread::id main_thread_ = std::this_thread::get_id();
    const std::shared_ptr<PostedCalls> posted_ = std::make_shared<PostedCalls>();
    engine::Subscription frames_;
};

// Tells the parts that collect data in memory when to write it to their files.
class SaveControl {
public:
    explicit SaveControl(AppHelper& application);

    // True when the game has the focus and this is the main thread. Any thread may ask.
    bool CanSave() const;
    // Raises `NeedSaveEvent` if `CanSave`.
    void Save();
    // Raised by `Save`, and when the player leaves the game, which may be the last chance to write.
    engine::Event<> NeedSaveEvent;

private:
    AppHelper& application_;
    engine::Ref<core::runtime::FrameHostHelper> helper_;
    engine::Subscription state_changes_;
};

} // namespace diagnostics
