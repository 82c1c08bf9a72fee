/*
 * Checks the queue that runs commands one after another, along with the frame-based delays and the
 * initialization counter it can be used with. A shared script decides how each command ends, and
 * the fixture writes the executor's events down as short texts. Without a delay a run finishes
 * inside `Start`, unless a command waits. Pauses pass only when the world is stepped. A failed
 * command stays at the front of the queue, so starting again resumes there.
 */
#include <gmock/gmock.h>

#include "engine/scene/world.h"
#include "game/game_foundation/commands/async_initialization.h"
#include "game/game_foundation/commands/async_processor.h"
#include "game/game_foundation/commands/commands_executor.h"
#include "game/game_foundation/commands/typed_command_provider.h"

namespace game_foundation::commands {
namespace {

using testing::ElementsAre;

// Tells the commands of a test, one after another, what to do. It is a service because the container makes the
// commands.
struct Script {
    // `Wait` does nothing, which leaves the command running until the test calls its
    // `OnCompleted`.
    enum class Step { Complete, Fail, Wait, Throw, CompleteTwice };
    std::deque<Step> steps;
    // Not owned, and not cleared when a command dies, so a pointer may be used only while its
    // command is alive.
    std::vector<class Scripted*> made;
};
class Scripted : public Command {
public:
    explicit Scripted(Script& script) : script_(script) { script.made.push_back(this); }
    void Execute() override {
        // There must be a step left for each command that runs. It is removed before the command
        // completes, so that a command started from within `OnCompleted` finds its own step in
        // front.
        const Script::Step step = script_.steps.front();
        script_.steps.pop_front();
        if (step == Script::Step::Complete || step == Script::Step::CompleteTwice) OnCompleted();
        if (step == Script::Step::CompleteTwice) OnCompleted();
        if (step == Script::Step::Fail) OnFailed();
        if (step == Script::Step::Throw) throw engine::StateError("torn");
    }
    using Command::OnCompleted;

private:
    Script& script_;
};
struct First : Scripted {
    using Scripted::Scripted;
};
struct Second : Scripted {
    using Scripted::Scripted;
};
// A provider without a command, which still has a type to be named by in the events.
struct Nothing : ICommandProvider {
    std::shared_ptr<ICommand> GetCommand() override { return nullptr; }
    const std::type_info& Type() const override { return typeid(Nothing); }
};

class CommandsTest : public testing::Test {
protected:
    using Step = Script::Step;

    CommandsTest() {
        services.AddExisting(script);
        const auto note = [this](const char* what) {
            return [this, what](const ICommandProvider& provider) {
                // Keeps what follows the last colon of the type name and adds the number of
                // commands left. The current one still counts, in its end event too: with three
                // queued, the first gives "start First3" and "end First3".
                const std::string name = engine::NameOf(provider.Type());
                heard.push_back(what + name.substr(name.rfind(':') + 1) + std::to_string(executor.CommandsCount()));
            };
        };
        listeners += executor.CommandStarted.Subscribe(note("start "));
        listeners += executor.CommandCompleted.Subscribe(note("end "));
        listeners += executor.CommandFailed.Subscribe(note("fail "));
        listeners += executor.AllCompleted.Subscribe([this] { heard.push_back("all"); });
    }
    // The steps must be set before `Start`, which may run commands at once. Each run begins with
    // an empty record.
    void Run(std::deque<Step> steps, float delay = 0) {
        script.steps = std::move(steps);
        heard.clear();
        executor.Start(delay);
    }
    template <class T>
    void Add() {
        executor.AddCommand(std::make_unique<TypedCommandProvider<T>>(services));
    }

    Script script;
    engine::Container services;
    engine::LogCapture log;
    engine::scene::World world;
    AsyncProcessor frames;
    IAsyncProcessor& async_processor = frames;
    CommandsExecutor executor{async_processor};
    std::vector<std::string> heard;
    // Declared last and so destroyed first: the subscriptions end before the executor and the
    // record they write to.
    engine::Subscriptions listeners;
};

TEST_F(CommandsTest, RunInOrderAndGoOnFromTheOneThatFailed) {
    Add<First>();
    Add<Second>();
    Add<First>();
    Run({Step::Complete, Step::Fail});
    EXPECT_THAT(heard, ElementsAre("start First3", "end First3", "start Second2", "fail Second2"));
    // The second `OnCompleted` of the same command is ignored. Otherwise it would use up the entry
    // of the next one.
    Run({Step::CompleteTwice, Step::Complete});
    EXPECT_THAT(heard, ElementsAre("start Second2", "end Second2", "start First1", "end First1", "all"));
    // Three entries but four commands: the provider makes a new one for each attempt, and `Second`
    // took two.
    EXPECT_EQ(script.made.size(), 4u);
    Run({});
    EXPECT_THAT(heard, ElementsAre());
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "Command queue is empty"), 1);
}

TEST_F(CommandsTest, ACommandThatThrowsHasFailedAndCanBeTriedAgain) {
    Add<First>();
    // A finished command can be queued as well, without a provider made by the test.
    executor.AddCommand(std::make_shared<Second>(script));
    Run({Step::Throw});
    EXPECT_THAT(heard, ElementsAre("start First2", "fail First2"));
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "torn"), 1);

    // Subscribed after the fixture's listener, so "end" is written down before this one throws.
    // The exception then counts as a failure of the command, which remains in the queue for
    // another try.
    auto clumsy = executor.CommandCompleted.Subscribe([](auto&) { throw engine::StateError("clumsy"); });
    Run({Step::Complete});
    EXPECT_THAT(heard, ElementsAre("start First2", "end First2", "fail First2"));
    clumsy.End();
    Run({Step::Complete, Step::Complete});
    EXPECT_EQ(heard.back(), "all");
}

TEST_F(CommandsTest, SkipEntriesWithNothingToDo) {
    executor.AddCommand(std::make_unique<Nothing>());
    Add<First>();
    executor.AddCommand(std::make_unique<Nothing>());
    Run({Step::Complete});
    // An entry without a command is started and leaves the count, but has no end event. The queue
    // still reports "all" when such an entry is the last.
    EXPECT_THAT(heard, ElementsAre("start Nothing3", "start First2", "end First2", "start Nothing1", "all"));
}

TEST_F(CommandsTest, PauseBetweenCommands) {
    Add<First>();
    Add<Second>();
    Run({Step::Complete, Step::Complete}, 0.5f);
    // Powers of two add up without rounding: 31 steps make 0.484 seconds, just short of the pause,
    // and the 32nd makes exactly 0.5.
    for (int i = 0; i < 31; ++i) world.Step(1 / 64.f);
    EXPECT_EQ(heard.back(), "end First2");
    world.Step(1 / 64.f);
    EXPECT_EQ(heard.back(), "all");
}

// The pause of a queue that was stopped must not wake the next one.
TEST_F(CommandsTest, AQueueThatIsStoppedInAPauseStaysStopped) {
    Add<First>();
    Add<Second>();
    Run({Step::Complete}, 0.5f);
    // Stopping also empties the queue, which is why the command added next is counted as "First1".
    executor.Stop();
    Add<First>();
    Run({Step::Wait});
    // Longer than the old pause of 0.5. If that were still pending, it would disturb the command
    // that is waiting now.
    world.Step(1);
    EXPECT_THAT(heard, ElementsAre("start First1"));
    script.made.back()->OnCompleted();
    EXPECT_EQ(heard.back(), "all");
}

TEST_F(CommandsTest, AListenerMayStopTheQueue) {
    // Throwing after the stop checks that no "fail" is reported for a queue that has already been
    // given up.
    const auto stop = [this](auto&) {
        executor.Stop();
        throw engine::StateError("stopped");
    };
    auto listener = executor.CommandCompleted.Subscribe(stop);
    Add<First>();
    Add<Second>();
    Run({Step::Complete});
    EXPECT_THAT(heard, ElementsAre("start First2", "end First2"));
    // Takes the place of the earlier listener. Stopped at its start, the command gets no end
    // event.
    listener = executor.CommandStarted.Subscribe(stop);
    Add<First>();
    Run({Step::Complete});
    EXPECT_THAT(heard, ElementsAre("start First1"));
}

TEST_F(CommandsTest, AProviderMayStopTheQueue) {
    struct Stopping : ICommandProvider {
        Stopping(CommandsExecutor& queue, std::shared_ptr<ICommand> command)
            : queue(queue), command(std::move(command)) {}
        std::shared_ptr<ICommand> GetCommand() override {
            queue.Stop();
            return command;
        }
        const std::type_info& Type() const override { return typeid(Stopping); }
        CommandsExecutor& queue;
        std::shared_ptr<ICommand> command;
    };
    // Once with no command and once with a real one: after a stop inside `GetCommand`, neither
    // leads to another event.
    for (const auto& command : {std::shared_ptr<First>(), std::make_shared<First>(script)}) {
        executor.AddCommand(std::make_unique<Stopping>(executor, command));
        Run({Step::Complete});
        EXPECT_THAT(heard, ElementsAre("start Stopping1"));
    }
}

TEST_F(CommandsTest, DelayedActionsNeverRunAtOnce) {
    int ran = 0;
    async_processor.ProcessInNextFrame([&] { ++ran; });
    async_processor.ProcessWithDelay(0, [&] { ++ran; }, IAsyncProcessor::Time::Real);
    async_processor.ProcessWithDelay(1, [&] { ++ran; }, IAsyncProcessor::Time::Real);
    // Without `Time::Real` the delay follows the scaled time, which stands still below, so this is
    // the one action that does not run.
    async_processor.ProcessWithDelay(1, [&] { ++ran; });
    EXPECT_EQ(ran, 0);
    world.time_scale = 0;
    world.Step(0.5f);
    // The next-frame action and the delay of 0 have run on the first step. The real delay of 1
    // needs both steps of 0.5.
    EXPECT_EQ(ran, 2);
    world.Step(0.5f);
    EXPECT_EQ(ran, 3);
}

TEST(AsyncInitialization, TellsWhenTheLastHandlerIsInitialized) {
    struct Handler : IAsyncInitializationHandler {
        bool is_ready = false;
        bool IsInitialized() const override { return is_ready; }
    } ready, one, other;
    // Already initialized, so the processor does not wait for it. The other two count by their
    // event alone, as their flag is not set.
    ready.is_ready = true;
    AsyncInitializationProcessor processor;
    int told = 0;
    const auto listener = processor.AllHandlersInitialized.Subscribe([&] { ++told; });
    processor.Initialize({&ready, &one, &other});
    one.Initialized.Raise();
    EXPECT_EQ(told, 0);
    other.Initialized.Raise();
    EXPECT_EQ(told, 1);
}

} // namespace
} // namespace game_foundation::commands
