// Commands: asynchronous steps, such as those of the start of the game, and the queue that runs them one by one.
#pragma once

#include <memory>
#include <typeinfo>

#include "engine/base/event.h"
#include "engine/base/type_name.h"

namespace game_foundation::commands {

// A command as its owner sees it.
class ICommand {
public:
    virtual ~ICommand() = default;

    engine::Event<> Completed;
    // A command that has failed may be executed again.
    engine::Event<> Failed;
    engine::Event<float> ProgressChanged;
    virtual bool IsCompleted() const = 0;
    virtual void Execute() = 0;
    virtual void Stop() = 0;
    // Makes a completed command able to complete again.
    virtual void Reset() = 0;
};

// What every command derives from: `Execute` begins the work, and its end calls `OnCompleted` or `OnFailed`.
class Command : public ICommand {
public:
    bool IsCompleted() const override { return is_completed_; }
    void Stop() override {}
    void Reset() override { is_completed_ = false; }

protected:
    // Does nothing when the command is completed already.
    void OnCompleted() {
        if (!std::exchange(is_completed_, true)) Completed.Raise();
    }
    void OnFailed() { Failed.Raise(); }
    void OnProgressChanged(float progress) { ProgressChanged.Raise(progress); }

private:
    bool is_completed_ = false;
};

// An entry of the queue. It makes its command when its turn comes, and a new one when it is tried again.
class ICommandProvider {
public:
    virtual ~ICommandProvider() = default;

    // Null when there is nothing to do.
    virtual std::shared_ptr<ICommand> GetCommand() = 0;
    // The command's class.
    virtual const std::type_info& Type() const = 0;
    // The name of the command in logs and statistics.
    virtual std::string Name() const { return engine::NameOf(Type()); }
};

class ICommandsExecutor {
public:
    virtual ~ICommandsExecutor() = default;

    // Raised before the entry makes its command.
    engine::Event<const ICommandProvider&> CommandStarted;
    // Raised while `CommandsCount` still includes the entry.
    engine::Event<const ICommandProvider&> CommandCompleted;
    // The entry stays at the head of the queue, and `Start` tries it again. A command that throws has failed, too.
    engine::Event<const ICommandProvider&> CommandFailed;
    engine::Event<> AllCompleted;

    // Takes a command that is made already. A retry runs the same object again.
    virtual void AddCommand(std::shared_ptr<ICommand> command) = 0;
    virtual void AddCommand(std::unique_ptr<ICommandProvider> provider) = 0;
    // The length of the queue, with the command that runs.
    virtual int CommandsCount() const = 0;

    // Not to be called while a command runs. Without a delay, the next command starts inside the end of the last.
    virtual void Start(float delay_between_commands) = 0;
    // Empties the queue. A command that is running goes on, but the queue does not hear of its end.
    virtual void Stop() = 0;
    virtual float SecondsSinceStartExecution() const = 0;
};

// The queue that starts the game. Whoever needs another makes a `CommandsExecutor`.
using IGlobalCommandsExecutor = ICommandsExecutor;

} // namespace game_foundation::commands
