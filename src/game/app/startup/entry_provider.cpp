/*
 * Turns the start entries that rooms register into commands for the queue. AddEntryTask wraps a
 * coroutine in a maker of TaskCommand, and AddEntryCommand stores the maker in the container.
 * GetCommand looks the entry up only when the queue asks for it, so rooms may register in any
 * order before that.
 */
#include "game/app/startup/entry_provider.h"

#include "game/game_foundation/logger/project_logger.h"

namespace app::startup {
namespace {

struct RegisteredEntry {
    Entry entry;
    MakeCommand make;
};

// Completes with its task, and fails with it.
class TaskCommand final : public InitializeCommand, public std::enable_shared_from_this<TaskCommand> {
public:
    explicit TaskCommand(std::function<engine::Task<>()> work) : work_(std::move(work)) {}
    void Execute() override { Run().Detach(); }

private:
    engine::Task<> Run() {
        // The task is detached, so the command keeps itself alive until it has reported its end.
        const auto kept = shared_from_this();
        bool has_failed = false;
        try {
            co_await work_();
        } catch (...) {
            game_foundation::logger::ProjectLogger::LogException(std::current_exception());
            has_failed = true;
        }
        // Reported outside the try, so that an exception from a listener of OnCompleted is not
        // taken for a failure of the work and reported a second time.
        has_failed ? OnFailed() : OnCompleted();
    }

    std::function<engine::Task<>()> work_;
};

} // namespace

void AddEntryCommand(engine::Container& services, Entry entry, MakeCommand make) {
    services.AddShared(std::make_shared<RegisteredEntry>(entry, std::move(make)));
}

void AddEntryTask(engine::Container& services, Entry entry, std::function<engine::Task<>(engine::Container&)> run) {
    AddEntryCommand(services, entry, [run = std::move(run)](engine::Container& services) {
        // The command refers to the function inside the registered entry, so that entry and the
        // container must outlive it.
        return std::make_shared<TaskCommand>([&run, &services] { return run(services); });
    });
}

std::shared_ptr<game_foundation::commands::ICommand> EntryProvider::GetCommand() {
    const auto& all = services_.GetAll<RegisteredEntry>();
    // The search runs from the back, so of several registrations for one entry the last in the
    // list wins.
    const auto last = std::ranges::find(all.rbegin(), all.rend(), entry_, &RegisteredEntry::entry);
    if (last == all.rend()) throw engine::StateError("no room has registered " + Name());
    return (*last)->make(services_);
}

} // namespace app::startup
