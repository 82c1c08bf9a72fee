#pragma once

#include <deque>
#include <optional>

#include "engine/base/time.h"
#include "game/game_foundation/commands/commands.h"
#include "game/game_foundation/commands/delayed_actions.h"

namespace game_foundation::commands {

// A queue of commands.
class CommandsExecutor final : public ICommandsExecutor {
public:
    explicit CommandsExecutor(IAsyncProcessor& async_processor) : async_processor_(async_processor) {}

    void AddCommand(std::shared_ptr<ICommand> command) override;
    void AddCommand(std::unique_ptr<ICommandProvider> provider) override;
    int CommandsCount() const override { return int(commands_.size()); }
    void Start(float delay_between_commands) override;
    void Stop() override;
    float SecondsSinceStartExecution() const override;

private:
    void RunNext();
    void Complete();
    void Fail();
    void Forget();
    // Whether the entry is still the first of the queue. It is not once a listener has stopped the queue.
    bool IsAtHead(const std::shared_ptr<ICommandProvider>& provider) const {
        return !commands_.empty() && commands_.front() == provider;
    }

    IAsyncProcessor& async_processor_;
    std::deque<std::shared_ptr<ICommandProvider>> commands_;
    std::shared_ptr<ICommand> current_;
    engine::Subscriptions current_ends_;
    // Set while the queue pauses between two commands.
    std::shared_ptr<void> pause_;
    float delay_between_commands_ = 0;
    std::optional<engine::TimeSpan> started_at_;
};

} // namespace game_foundation::commands
