/*
 * Checks how coroutines of the types Task and Routine go on, fail and end while the test itself
 * plays the main loop. A test starts its coroutines, calls Frame to let the waits move on, and
 * compares the noted steps with the expected order. A Task runs without an owner after Detach,
 * while a Routine ends when its handle is destroyed. The coroutines are lambdas with captures,
 * which stay in the lambda object, so each lambda has to outlive the coroutines made from it.
 */
#include "engine/waiting/task.h"

#include <gmock/gmock.h>

#include <thread>

namespace engine {
namespace {

using testing::ElementsAre;

class TaskTest : public testing::Test {
protected:
    // The waits belong to no single test, so whatever still waits at the end has to go before the
    // next test begins.
    ~TaskTest() override { DropAllTasks(); }
    void Frame(float seconds = 1 / 64.f) { Waits::Resume({seconds, seconds}); }
    std::vector<std::string> steps;
};

TEST_F(TaskTest, ATaskGoesStraightOnWhenWhatItAwaitsIsDone) {
    const auto work = [this]() -> Task<int> {
        const int half = co_await Task<int>(21);
        co_await Task<>();
        steps.push_back("inside the call");
        co_return half * 2;
    };
    EXPECT_EQ(work().Result(), 42);
    EXPECT_THAT(steps, ElementsAre("inside the call"));
}

TEST_F(TaskTest, ATaskGoesOnInsideTheCallThatEndsWhatItAwaits) {
    Completion<std::string> answer;
    const auto listen = [&](std::string name) -> Task<> { steps.push_back(name + co_await answer.Task()); };
    listen("a ").Detach();
    const Task<> second = listen("b ");
    // No Frame is needed here: both listeners are resumed inside TrySet, in the order in which
    // they began to await, so their steps are there when it returns.
    EXPECT_TRUE(answer.TrySet("heard"));
    EXPECT_FALSE(answer.TrySet("too late"));
    EXPECT_THAT(steps, ElementsAre("a heard", "b heard"));
    EXPECT_TRUE(second.IsDone());
}

TEST_F(TaskTest, WaitsForFramesSecondsAndConditionsInTheOrderQueued) {
    bool is_open = false;
    const auto run = [&](std::string name, auto make_wait) -> Task<> {
        co_await make_wait();
        steps.push_back(name);
    };
    run("half a second", [] { return Seconds(0.5f); }).Detach();
    run("frame", [] { return NextFrame(); }).Detach();
    run("zero seconds", [] { return Seconds(0); }).Detach();
    run("open", [&] { return Until([&] { return is_open; }); }).Detach();
    EXPECT_THAT(steps, ElementsAre());
    // 0.25 is short of the half second, so the wait queued first stays. Zero seconds still takes a
    // frame. The next 0.25 makes exactly 0.5, and "half a second" comes before "open" because it
    // was queued before it.
    Frame(0.25f);
    EXPECT_THAT(steps, ElementsAre("frame", "zero seconds"));
    is_open = true;
    Frame(0.25f);
    EXPECT_THAT(steps, ElementsAre("frame", "zero seconds", "half a second", "open"));
}

TEST_F(TaskTest, OneExpressionMayAwaitSeveralTasks) {
    const auto value = [](int v) -> Task<int> {
        co_await NextFrame();
        co_return v;
    };
    const auto sum = [&]() -> Task<int> { co_return co_await value(1) + co_await value(2) + co_await value(3); };
    const Task<int> task = sum();
    // Three frames are enough even if each call begins only after the one before it has ended.
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_EQ(task.Result(), 6);
}

TEST_F(TaskTest, LogsWhatATaskThrowsWhenNobodyWaitsForIt) {
    LogCapture log;
    const auto fail = []() -> Task<> {
        co_await NextFrame();
        throw FormatError("spilled");
    };
    fail().Detach();
    // Not detached, so its error is kept for Result and is not logged; that is why the count below
    // is 1 and not 2.
    const Task<> watched = fail();
    Frame();
    EXPECT_EQ(log.Count(LogChannel::Exception, "spilled"), 1);
    EXPECT_THROW(watched.Result(), FormatError);
}

TEST_F(TaskTest, AConditionThatThrowsFailsItsTask) {
    const auto wait = [](int looks) -> Task<> {
        // The condition is looked at once at the await and then once a frame. With looks = 1 the
        // await sees false and the first frame throws; with 2 the first frame still sees false and
        // the second throws.
        co_await Until([looks]() mutable { return looks-- > 0 ? false : throw FormatError("blind"); });
    };
    const Task<> task = wait(1), next = wait(2);
    Frame();
    EXPECT_THROW(task.Result(), FormatError);
    EXPECT_FALSE(next.IsDone());
    Frame();
    EXPECT_THROW(next.Result(), FormatError);
}

TEST_F(TaskTest, GetsResultsFromOtherThreads) {
    const auto work = [&]() -> Task<> {
        const auto here = std::this_thread::get_id();
        const bool elsewhere = co_await OnThread([=] { return std::this_thread::get_id() != here; });
        steps.push_back(elsewhere && std::this_thread::get_id() == here ? "there and back" : "wrong thread");
    };
    const Task<> task = work();
    while (!task.IsDone()) Frame();
    // Inline runs the work on the calling thread, hence "wrong thread". The result still comes
    // only with the next frame, so there is one step until then.
    Waits::SetJobs(Waits::Jobs::Inline);
    work().Detach();
    EXPECT_EQ(steps.size(), 1u);
    Frame();
    EXPECT_THAT(steps, ElementsAre("there and back", "wrong thread"));
    // The setting outlives this test, so it is put back for the others.
    Waits::SetJobs(Waits::Jobs::OnThreads);
}

TEST_F(TaskTest, ARoutineEndsWithItsHandleButFinishesItsStep) {
    std::optional<Routine> routine;
    const auto inner = [&]() -> Routine {
        co_await NextFrame();
        // Destroys the handle of outer, which awaits this very coroutine. The running step is
        // finished, and the next co_await is where it ends.
        routine.reset();
        steps.push_back("still finishes its step");
        co_await NextFrame();
        steps.push_back("never");
    };
    const auto outer = [&]() -> Routine {
        steps.push_back("first step");
        co_await inner();
        steps.push_back("never");
    };
    routine.emplace(outer());
    routine->Start();
    for (int i = 0; i < 4; ++i) Frame();
    EXPECT_THAT(steps, ElementsAre("first step", "still finishes its step"));
}

TEST_F(TaskTest, WhatARoutineHoldsOutlivesTheStepOfTheOneThatItAwaits) {
    std::optional<Routine> routine;
    const auto inner = [&](const std::weak_ptr<int>& lent, bool is_last) -> Routine {
        // The reset takes away the handle of outer while inner runs, yet what outer holds must
        // last until this step is over. With is_last false the step ends at another await, with
        // true by returning to middle; both ways out have to free the held value.
        co_await NextFrame();
        routine.reset();
        steps.push_back(lent.expired() ? "lost" : "held");
        if (!is_last) co_await NextFrame();
    };
    const auto middle = [&](const std::weak_ptr<int>& lent, bool is_last) -> Routine { co_await inner(lent, is_last); };
    std::weak_ptr<int> seen;
    const auto outer = [&](bool is_last) -> Routine {
        const auto held = std::make_shared<int>();
        seen = held;
        co_await middle(seen, is_last);
        steps.push_back("never");
    };
    for (const bool is_last : {false, true}) {
        routine.emplace(outer(is_last)).Start();
        Frame();
        EXPECT_TRUE(seen.expired());
    }
    EXPECT_THAT(steps, ElementsAre("held", "held"));
}

TEST_F(TaskTest, LogsWhatARoutineThrowsWhenNobodyWaitsForItAnyMore) {
    const LogCapture log;
    std::optional<Routine> routine;
    const auto inner = [&]() -> Routine {
        routine.reset();
        throw StateError("too late");
        // Not reached, but without it the lambda would be no coroutine.
        co_return;
    };
    const auto outer = [&]() -> Routine { co_await inner(); };
    routine.emplace(outer()).Start();
    EXPECT_EQ(log.Count(LogChannel::Exception, "too late"), 1);
}

TEST_F(TaskTest, AConditionMayEndItsOwnRoutine) {
    std::optional<Routine> routine;
    const auto wait = [&]() -> Routine {
        co_await Until([&, looks = 0]() mutable {
            // The second look, in the frame after Start, destroys the routine that is waiting for
            // this condition. It returns true all the same, and the code behind the await must not
            // run.
            if (++looks == 2) routine.reset();
            return looks == 2;
        });
        steps.push_back("never");
    };
    routine.emplace(wait());
    routine->Start();
    Frame();
    EXPECT_THAT(steps, ElementsAre());
}

} // namespace
} // namespace engine
