/*
 * Runs the work of the center's parts on the main thread. `Runner` starts the registered parts
 * once, `Updater` repeats its calls by timer, and `AppHelper` empties the queue of posted calls in
 * the window phase of each frame. `SaveControl` turns saving requests and changes of the
 * application state into one event.
 */
#include "library/diagnostics/frame/services.h"

#include "engine/scene/world.h"
#include "library/core/tasks/invoke_safe.h"
#include "library/diagnostics/frame/config.h"

namespace diagnostics {

using core::runtime::TypeAppState;
using engine::scene::World;

// An owner's first call stays: registering again does not replace it, and an empty function is
// ignored.
void Calls::Register(const void* owner, std::function<void()> call) {
    if (call && !std::ranges::count(calls_, owner, &Call::owner)) calls_.push_back({owner, std::move(call)});
}

void Calls::UnRegister(const void* owner) {
    std::erase_if(calls_, [owner](const Call& call) { return call.owner == owner; });
}

void Runner::Run() {
    // The list is emptied before the calls, so a second `Run` repeats none, and a part registered
    // meanwhile waits for the next `Run`.
    for (const Call& start : std::exchange(calls_, {})) core::tasks::InvokeSafe(start.call);
}

Updater::Updater(Runner& runner)
    : timer_(engine::TimeSpan::Seconds(ModuleSettings::default_time_update_app_state), [this] { UpdateData(); }) {
    runner.Register(this, [this] { UpdateData(); });
}

void Updater::UpdateData() {
    timer_.Start();
    // Iterates over a copy, because a target may register or unregister while it runs. Such a
    // change counts from the next round.
    for (const Call& target : std::vector(calls_)) try {
            target.call();
        } catch (...) {
            core::logging::StaticLogger::Log(core::logging::TypeLog::Exception, this, "UpdateData",
                                             "Exception when call method on target(" +
                                                 engine::NameOf(target.call.target_type()) +
                                                 "): " + engine::Describe(std::current_exception()));
        }
}

void PostedCalls::Add(std::function<void()> call) {
    const std::scoped_lock lock(lock_);
    calls_.push_back(std::move(call));
}

void PostedCalls::MakeAll() {
    std::unique_lock lock(lock_);
    const auto calls = std::exchange(calls_, {});
    // Unlocked before the calls are made: one that calls `Add` would otherwise lock the same mutex
    // twice. What it adds waits for the next `MakeAll`.
    lock.unlock();
    for (const auto& call : calls) core::tasks::InvokeSafe(call);
}

AppHelper::AppHelper(Runner& runner)
    : updater_(runner), frames_(Helper().GetWorld().On(engine::scene::Phase::Window).Subscribe([this](const auto&) {
          posted_->MakeAll();
      })) {}

int AppHelper::Frame() const { return World::Current() ? int(World::Current()->FrameCount()) : 0; }
float AppHelper::TimeScale() const { return World::Current() ? World::Current()->time_scale : 1; }

SaveControl::SaveControl(AppHelper& application) : application_(application), helper_(application.Helper()) {
    state_changes_ = helper_->ChangeState.Subscribe([this](TypeAppState) {
        // `Save` would refuse in just these states, so the event is raised directly.
        if (!CanSave()) NeedSaveEvent.RaiseToEach();
    });
}

bool SaveControl::CanSave() const {
    // The thread is checked first, so that other threads get their answer without touching
    // `helper_`.
    return application_.IsMainThread() && helper_ && helper_->FocusState() && !helper_->PauseState() &&
           !helper_->QuitState();
}

void SaveControl::Save() {
    if (CanSave()) NeedSaveEvent.RaiseToEach();
}

} // namespace diagnostics
