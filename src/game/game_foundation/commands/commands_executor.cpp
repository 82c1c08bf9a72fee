/*
 * Runs queued commands in order, keeping the running entry at the head until it completes. RunNext
 * subscribes to a command and executes it; Complete removes the entry and moves on, while Fail
 * leaves it there for another Start. Listeners may change the queue during an event, so the code
 * checks the head again after raising one.
 */
#include "game/game_foundation/commands/commands_executor.h"

#include "game/game_foundation/logger/project_logger.h"

namespace game_foundation::commands {
namespace {

class CustomCommandProvider final : public ICommandProvider {
public:
    explicit CustomCommandProvider(std::shared_ptr<ICommand> command) : command_(std::move(command)) {}
    std::shared_ptr<ICommand> GetCommand() override { return command_; }
    const std::type_info& Type() const override {
        // For a reference to a polymorphic object, typeid gives the actual class, so the entry is
        // named after the derived command and not after ICommand.
        const ICommand& command = *command_;
        return typeid(command);
    }

private:
    std::shared_ptr<ICommand> command_;
};

// A command mostly reports its end from its own code, so it must not be destroyed at that moment.
engine::Task<> KeepUntilNextFrame(std::shared_ptr<ICommand> command) { co_await engine::NextFrame(); }

} // namespace

void CommandsExecutor::AddCommand(std::shared_ptr<ICommand> command) {
    if (!command) throw engine::NullError("a queue takes no missing command");
    commands_.push_back(std::make_shared<CustomCommandProvider>(std::move(command)));
}
void CommandsExecutor::AddCommand(std::unique_ptr<ICommandProvider> provider) {
    if (!provider) throw engine::NullError("a queue takes no missing command");
    commands_.push_back(std::move(provider));
}

void CommandsExecutor::Start(float delay_between_commands) {
    started_at_ = engine::Clock::SinceStart();
    delay_between_commands_ = delay_between_commands;
    // Dropping the token cancels a pending pause, which would otherwise run the next command a
    // second time.
    pause_ = nullptr;
    if (commands_.empty())
        logger::ProjectLogger::LogError("Command queue is empty");
    else
        RunNext();
}

void CommandsExecutor::Stop() {
    Forget();
    pause_ = nullptr;
    commands_.clear();
}

float CommandsExecutor::SecondsSinceStartExecution() const {
    if (!started_at_) return 0;
    const engine::TimeSpan passed = engine::Clock::SinceStart() - *started_at_;
    // Cuts to whole milliseconds: 1.2345 seconds become 1234 and then 1.234.
    return float(std::int64_t(passed.TotalSeconds() * 1000)) / 1000;
}

void CommandsExecutor::RunNext() {
    while (!commands_.empty()) {
        // This copy keeps the entry alive even when a listener empties the queue.
        const std::shared_ptr<ICommandProvider> provider = commands_.front();
        std::shared_ptr<ICommand> command;
        try {
            CommandStarted.Raise(*provider);
            if (!IsAtHead(provider)) return;
            command = provider->GetCommand();
            if (!IsAtHead(provider)) return;
            if (command) {
                // Set before Execute, since a command may report its end inside that call, and
                // Complete and Fail work on the current one.
                current_ = command;
                current_ends_ += command->Completed.Subscribe(this, &CommandsExecutor::Complete);
                current_ends_ += command->Failed.Subscribe(this, &CommandsExecutor::Fail);
                command->Execute();
                return;
            }
        } catch (...) {
            engine::LogCurrentException("commands.CommandsExecutor");
            // An exception that a command throws after it has reported its end changes nothing.
            if (IsAtHead(provider) && current_ == command) Fail();
            return;
        }
        // Reached only when the provider had nothing to do: the entry leaves without
        // CommandCompleted, and the loop takes the next.
        commands_.pop_front();
    }
    AllCompleted.RaiseSafely();
}

void CommandsExecutor::Complete() {
    const std::shared_ptr<ICommandProvider> provider = commands_.front();
    bool has_failed = false;
    try {
        CommandCompleted.Raise(*provider);
    } catch (...) {
        engine::LogCurrentException("commands.CommandsExecutor");
        has_failed = true;
    }
    if (!IsAtHead(provider)) return;
    if (has_failed) {
        // The command already counts as completed and would not report a second end when the same
        // object is retried. This must precede Fail, which lets go of it.
        current_->Reset();
        return Fail();
    }
    Forget();
    commands_.pop_front();
    // After the last entry there is no pause, so AllCompleted follows at once.
    if (commands_.empty() || delay_between_commands_ <= 0) return RunNext();
    // The queue holds the only lasting reference to this token, and the delayed action checks it
    // before touching the queue. It is set first because a processor may run the action within the
    // call.
    pause_ = std::make_shared<char>();
    async_processor_.ProcessWithDelay(delay_between_commands_, [this, pause = std::weak_ptr(pause_)] {
        // The queue was stopped, started again or destroyed meanwhile.
        if (pause.expired()) return;
        pause_ = nullptr;
        RunNext();
    });
}

void CommandsExecutor::Fail() {
    // Forgetting comes before the event, so that a listener may call Start from it.
    Forget();
    const std::shared_ptr<ICommandProvider> provider = commands_.front();
    CommandFailed.RaiseSafely(*provider);
}

void CommandsExecutor::Forget() {
    current_ends_ = {};
    if (current_) KeepUntilNextFrame(std::exchange(current_, nullptr)).Detach();
}

} // namespace game_foundation::commands
