/*
 * Checks that an exception in a callback stays with that callback. InvokeSafe and InvokeTry log it
 * and give the caller a default or an empty optional, and Handlers goes on to the next handler.
 * The last test walks an Iterator to its end and back.
 */
#include "library/core/tasks/handlers.h"

#include <gmock/gmock.h>

#include "engine/base/errors.h"

namespace core::tasks {
namespace {

TEST(InvokeSafe, LogsWhatIsThrownAndAnswersWithADefault) {
    engine::LogCapture log;
    const std::function<int(int)> absent, doubled = [](int number) { return 2 * number; };
    const std::function<int()> broken = []() -> int { throw engine::Error("broken"); };
    // A function that is not set also gives the default, but without a log line.
    EXPECT_EQ(InvokeSafe(absent, 3), 0);
    EXPECT_EQ(InvokeSafe(doubled, 3), 6);
    EXPECT_EQ(InvokeTry(std::function<int()>()), std::nullopt);
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_EQ(InvokeSafe("label", broken), 0);
    EXPECT_EQ(InvokeTry(broken), std::nullopt);
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "Fail call Func<int>("), 2);
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "\nlabel: broken"), 1);
}

TEST(Handlers, RunInOrderWhateverOneThrows) {
    engine::LogCapture log;
    std::string calls;
    Handlers<std::string> handlers;
    const auto wrapper = std::make_shared<WrapperHandler<std::string>>([&](const auto& value) { calls += value; });
    handlers.AddHandler(wrapper);
    // The same handler added twice runs once. The wrapper gives "a", Broken throws, and the lambda
    // still adds "a!", which makes "aa!".
    handlers.AddHandler(wrapper);
    struct Broken : IHandler<std::string> {
        void Handle(const std::string&) override { throw engine::Error("broken"); }
    };
    handlers.AddHandler(std::make_shared<Broken>());
    handlers.AddHandler([&](const auto& value) { calls += value + "!"; });
    handlers.Handle("a");
    EXPECT_EQ(calls, "aa!");
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "Broken: broken"), 1);
}

TEST(Iterator, StaysOnTheLastItem) {
    Iterator<int> iterator({1, 3, 5});
    std::vector<int> seen{iterator.Current()};
    while (iterator.MoveNext()) seen.push_back(iterator.Current());
    EXPECT_THAT(seen, testing::ElementsAre(1, 3, 5));
    // A MoveNext that returns false leaves the position where it was, so Current stays valid after
    // the loop.
    EXPECT_EQ(iterator.Current(), 5);
    iterator.Reset();
    EXPECT_EQ(iterator.Current(), 1);
    Iterator<int> empty({});
    EXPECT_FALSE(empty.MoveNext());
    EXPECT_EQ(empty.Current(), 0);
}

} // namespace
} // namespace core::tasks
