/*
 * Drives the start of the game: it queues a provider for each Entry value and follows the
 * executor's events to log times, publish progress and announce the end. Initialize has to be
 * called before Start, as it subscribes and fills the queue. When an entry fails, the server
 * configs it has read are rejected and the queue is started again. Error is raised only when there
 * was nothing to reject.
 */
#include "game/app/startup/game_initializer.h"

#include <fmt/format.h>

#include "game/app/server_configs/server_configs_manager.h"
#include "game/app/startup/entry_provider.h"
#include "game/game_foundation/logger/project_logger.h"

namespace app::startup {

using game_foundation::logger::ProjectLogger;

void GameInitializer::Initialize() {
    queue_ += executor_.CommandCompleted.Subscribe(this, &GameInitializer::HearCompleted);
    queue_ += executor_.CommandStarted.Subscribe(this, &GameInitializer::HearStarted);
    queue_ += executor_.CommandFailed.Subscribe(this, &GameInitializer::HearFailed);
    queue_ += executor_.AllCompleted.Subscribe(this, &GameInitializer::HearAllCompleted);
    for (const auto& [name, number] : engine::EnumerationOf<Entry>().Values())
        executor_.AddCommand(std::make_unique<EntryProvider>(services_, Entry(number)));
    // Counted once the queue is filled, as this is the divisor for the progress.
    all_count_ = executor_.CommandsCount();
}

void GameInitializer::Start() {
    if (is_running_) return;
    // Set before the executor starts, because a run that ends within that call clears it again.
    is_running_ = executor_.CommandsCount() > 0;
    all_started_ = Time::now();
    executor_.Start(0);
}

void GameInitializer::AnnounceStartWindow() {
    ReadyToShowStartWindow.Raise();
    ProjectLogger::Log(
        fmt::format("[GameLoading] Total time for start window, duration: {:.2f}", SecondsSince(all_started_)));
}

void GameInitializer::HearStarted(const Provider& provider) {
    entry_started_ = Time::now();
    // Forgetting earlier reads here means that a failure is blamed only on configs read since this
    // entry started.
    services_.Get<server_configs::ServerConfigsManager>().ForgetReadConfigs();
    ProjectLogger::Log(
        fmt::format("[GameLoading] Command execution started: {}; Frame: {}", provider.Name(), world_.FrameCount()));
}

void GameInitializer::HearCompleted(const Provider& provider) {
    ProjectLogger::Log(fmt::format("[GameLoading] Command execution finished: {}; Duration: {:.2f}; Frame: {}",
                                   provider.Name(), SecondsSince(entry_started_), world_.FrameCount()));
    ++completed_count_;
    // An entry that is done must not run again because its progress could not be shown.
    ProgressUpdated.RaiseSafely(std::min(1.f, float(completed_count_) / float(all_count_)));
}

void GameInitializer::HearFailed(const Provider& provider) {
    ProjectLogger::LogError("[GameLoading] Command execution failed: " + provider.Name());
    if (services_.Get<server_configs::ServerConfigsManager>().RejectReadConfigs()) {
        // Kept in a member, as the routine has to outlive this handler. The game still counts as
        // running meanwhile, so a call of Start does nothing.
        another_try_ = TryAgain();
        return another_try_.Start();
    }
    // Cleared before the event, so that a listener of Error can call Start again.
    is_running_ = false;
    Error.Raise();
}

engine::Routine GameInitializer::TryAgain() {
    // Waiting a frame lets the executor finish reporting the failure before it is started anew.
    co_await engine::NextFrame();
    executor_.Start(0);
}

void GameInitializer::HearAllCompleted() {
    queue_.EndAll();
    is_running_ = false;
    // The flags are set before InitializationFinished, so its listeners already see IsFinished as
    // true.
    is_finished_ = true;
    ProjectLogger::Log(
        fmt::format("[GameLoading] All commands execution completed, duration: {:.2f}", SecondsSince(all_started_)));
    InitializationFinished.Raise();
}

double GameInitializer::SecondsSince(Time::time_point start) {
    return std::chrono::duration<double>(Time::now() - start).count();
}

} // namespace app::startup
