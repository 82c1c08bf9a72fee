// The bundles' share in the start of the game.
#pragma once

#include "engine/base/container.h"
#include "game/game_foundation/commands/commands_executor.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/packs/api/commands.h"
#include "library/core/runtime/timers.h"
#include "library/core/tasks/handlers.h"

namespace packs::commands {

// Runs other commands one after another, and fails with the first that fails.
class PacksCommand : public game_foundation::commands::Command {
public:
    explicit PacksCommand(engine::Container& services);
    void Execute() final;

protected:
    virtual void Queue() = 0;
    void QueuePack(std::string name, std::vector<configs::BundleReference> references, loading::TypeBundle which);
    void QueueCommonPacks(loading::TypeBundle which);

    engine::Container& services_;
    const configs::StartBundlesConfig& start_;
    const configs::WindowsBundlesBundlesConfig& windows_;
    game_foundation::commands::CommandsExecutor queue_;

private:
    engine::Subscriptions ends_;
};

// Loads what the game starts with: the common packs, the templates of the first screens, and the packaged windows.
class BundlePacksLoadingCommand final : public PacksCommand {
    using PacksCommand::PacksCommand;
    void Queue() override;
};

// --- for a start that loads in two goes ---

class BundlePacksInternalLoadingCommand final : public PacksCommand {
    using PacksCommand::PacksCommand;
    void Queue() override;
};

class BundlePacksExternalLoadingCommand final : public PacksCommand {
    using PacksCommand::PacksCommand;
    void Queue() override;
};

// Asks for the list of bundles until it has it: after longer and longer pauses, and soon after the player is back.
class BundlesFetchCommand final : public game_foundation::commands::Command {
public:
    enum class List { Internal, External };
    BundlesFetchCommand(loading::IBundlesLoadingFacade& facade, List list,
                        game_foundation::engine_events::IEngineEventRaiser& events)
        : facade_(facade), list_(list), events_(events) {}
    void Execute() override;

private:
    void Fetch();
    void Finish();
    void RetryAfter(int seconds);

    loading::IBundlesLoadingFacade& facade_;
    const List list_;
    game_foundation::engine_events::IEngineEventRaiser& events_;
    core::tasks::DelayIterator delays_;
    core::runtime::TimerOnTask retry_{engine::TimeSpan(), [this] { Fetch(); }};
    bundles::references::OperationPointer fetching_;
    engine::Subscription focus_;
    engine::Subscriptions ends_;
};

// Adds the start's entry that starts the bundle library, and the one that runs `BundlePacksLoadingCommand`.
void AddEntries(engine::Container& services);

} // namespace packs::commands
