/*
 * Drives the runtime helpers by hand: a test builds a World, moves it with Step, SetFocus,
 * SetPaused or Quit, and then compares what the helpers reported. Time passes only when a test
 * says so, through the length of a step, a replaced clock or a time function given to a timer.
 * Callbacks append to local lists, so the order of calls is checked along with their number.
 * Subscriptions are kept in local variables because the listeners write to locals of the same
 * test. Holders and caches are tested with shared objects that are dropped on purpose, to show
 * what still counts after the last owner is gone.
 */
#include <gmock/gmock.h>

#include "engine/scene/world.h"
#include "library/core/runtime/application.h"
#include "library/core/runtime/holders.h"
#include "library/core/runtime/platform.h"
#include "library/core/runtime/texts.h"
#include "library/core/runtime/timers.h"

namespace core::runtime {
namespace {

using engine::TimeSpan;
using engine::scene::World;
using testing::ElementsAre;

struct Base {
    virtual ~Base() = default;
    int a = 0;
};
struct OtherBase {
    virtual ~OtherBase() = default;
    int b = 0;
};
// Three polymorphic bases give one object several addresses, so a Base pointer and an OtherBase
// pointer to the same View differ as raw numbers.
struct View : engine::scene::Component, Base, OtherBase {};

TEST(Holder, EqualsItselfThroughEveryBaseOfTheObject) {
    World world;
    View& view = world.New("view").Add<View>();
    // Comparing the bare addresses would fail here. Equality has to go by the whole object that
    // both pointers belong to.
    EXPECT_EQ(Holder(static_cast<Base*>(&view)), Holder(static_cast<OtherBase*>(&view)));
    const auto shared = std::make_shared<Base>();
    EXPECT_EQ(Holder(shared), Holder(shared.get()));
    EXPECT_NE(Holder(shared), Holder(&view));
    EXPECT_EQ(Holder("pack"), Holder(std::string("pack")));
    EXPECT_TRUE(Holder(nullptr).IsNobody());
}

TEST(HolderControl, AnObjectIsHeldWhileAnyHolderRemains) {
    engine::DateTime now;
    // The clock reads the local variable by reference, so the test moves time by assigning to it.
    // The replacement has to be taken back before the variable goes out of scope, which the last
    // line of the test does.
    engine::Clock::Set([&] { return now; });
    World world;
    HolderControl control(0);
    auto scenario = std::make_shared<Base>();
    View& view = world.New("view").Add<View>();
    EXPECT_FALSE(control.IsAnyHolder("bundle"));
    EXPECT_TRUE(control.AddHoldingObject(scenario, "bundle"));
    // The raw pointer names the same object as the shared pointer above, so it counts as a
    // duplicate and nothing is added.
    EXPECT_FALSE(control.AddHoldingObject(scenario.get(), "bundle"));
    EXPECT_FALSE(control.AddHoldingObject(nullptr, "bundle"));
    EXPECT_TRUE(control.AddHoldingObject(&view, "bundle"));
    EXPECT_TRUE(control.RemoveHoldingObject(&view, "bundle"));
    EXPECT_FALSE(control.RemoveHoldingObject(&view, "bundle"));
    EXPECT_TRUE(control.IsAnyHolder("bundle"));

    scenario = nullptr;
    // The only owner is gone, yet the answer stays true because the clock has not moved since the
    // previous question. One second later the expired holder no longer counts.
    EXPECT_TRUE(control.IsAnyHolder("bundle"));
    now = now + engine::TimeSpan::Seconds(1);
    EXPECT_FALSE(control.IsAnyHolder("bundle"));

    scenario = std::make_shared<Base>();
    control.AddHoldingObject(scenario, "bundle");
    scenario = nullptr;
    // Moving the clock backwards also brings a fresh answer. What matters is that the time differs
    // from the last look, not that it is later.
    now = now - engine::TimeSpan::Seconds(1);
    EXPECT_FALSE(control.IsAnyHolder("bundle"));

    control.AddHoldingObject("pack", "a");
    control.AddHoldingObject("pack", "b");
    // One call releases the holder from both bundles. The result tells whether there was anything
    // to remove, so the second call returns false.
    EXPECT_TRUE(control.RemoveAllHoldingObjects("pack"));
    EXPECT_FALSE(control.RemoveAllHoldingObjects("pack"));
    EXPECT_FALSE(control.IsAnyHolder("a"));
    engine::Clock::Set({});
}

TEST(SimpleCache, KeepsNoObjectAlive) {
    SimpleCache<int> cache(true);
    auto object = std::make_shared<int>(5);
    cache.OverrideObject("a", object);
    EXPECT_EQ(cache.TryGetValue("a"), object);
    object = nullptr;
    EXPECT_EQ(cache.TryGetValue("a"), nullptr);
    // The entry's object has already expired, so removing it reports false just as for a key that
    // was not there.
    EXPECT_FALSE(cache.Remove("a"));
    object = std::make_shared<int>(6);
    cache.OverrideObject("a", object);
    // Switching the cache off drops "a", and "b" is ignored because it arrives while the cache is
    // off. The local variable keeps the object alive throughout, so the null results below cannot
    // come from expiry.
    cache.SetActive(false);
    cache.OverrideObject("b", object);
    cache.SetActive(true);
    EXPECT_EQ(cache.TryGetValue("a"), nullptr);
    EXPECT_EQ(cache.TryGetValue("b"), nullptr);
}

TEST(Timer, EndsAfterItsInterval) {
    World world;
    int clock = 1000;
    std::vector<std::string> calls;
    // The third argument replaces the timer's source of time. The local clock counts milliseconds
    // and 10'000 ticks make one, so 1000 stands for one second.
    TimerOnFrameLogic timer(
        TimeSpan::Seconds(0.5), [&] { calls.push_back("callback"); }, [&] { return TimeSpan(clock * 10'000); });
    const auto ended = timer.OnEnd.Subscribe([&] { calls.push_back("end"); });
    const auto step_at = [&](int time) {
        clock = time;
        world.Step(0.01f);
    };
    timer.Start();
    step_at(1500);
    // Exactly 500 ms have passed since 1000, and the timer ends only when more than its interval
    // is over. This second Start is ignored while it runs; had it begun anew at 1500, the timer
    // would still be running at 1501.
    timer.Start();
    EXPECT_TRUE(timer.IsProcess());
    step_at(1501);
    EXPECT_FALSE(timer.IsProcess());
    // Subscribers of OnEnd are told before the callback given to the constructor.
    EXPECT_THAT(calls, ElementsAre("end", "callback"));

    timer.Start();
    // The run began at 1501, so at 1600 only 99 ms have passed and the shorter interval is not
    // over. Restart then counts from 1600, and at 1700 exactly 100 ms have passed, which is still
    // not enough to end.
    timer.SetInterval(TimeSpan::Milliseconds(100));
    step_at(1600);
    timer.Restart();
    step_at(1700);
    EXPECT_TRUE(timer.IsProcess());
    timer.Stop();
    step_at(3000);
    EXPECT_EQ(calls.size(), 2u);
    EXPECT_THROW(timer.SetInterval(TimeSpan::Milliseconds(-1)), engine::ArgumentError);
}

TEST(Timer, FollowsANewIntervalOnlyOnTheFrameLoopAndEndsAfterWeeks) {
    World world;
    world.SetFocus(false);
    // Thirty days are 2,592,000 seconds, or 2,592,000,000 ms, which is more than a signed 32-bit
    // number can hold. The timers below therefore start at a time where a millisecond count of
    // that width would have wrapped.
    world.Step(30 * 86400);
    world.SetFocus(true);
    TimerOnFrameLogic on_frames(TimeSpan::Seconds(1));
    TimerOnTask on_task(TimeSpan::Seconds(1));
    for (ITimer* const timer : std::initializer_list<ITimer*>{&on_frames, &on_task}) {
        timer->Start();
        // The interval changes after the start. Two seconds later the frame timer is still waiting
        // for its new ten seconds, while the task timer has ended after the one second it was
        // started with.
        timer->SetInterval(TimeSpan::Seconds(10));
    }
    world.Step(2);
    EXPECT_TRUE(on_frames.IsProcess());
    EXPECT_FALSE(on_task.IsProcess());
}

TEST(Timer, CanBeStartedAgainOrDestroyedByItsEnd) {
    World world;
    int ends = 0;
    // Declared before it is filled because the callback captures the variable by reference and
    // uses it to restart or destroy the timer.
    std::unique_ptr<TimerOnFrameLogic> timer;
    timer = std::make_unique<TimerOnFrameLogic>(TimeSpan::Seconds(0.5), [&] {
        // The first two ends start the timer again from inside its own callback. The third
        // destroys the timer, and with it the callback being run, so the timer must not touch its
        // members after the call.
        if (++ends < 3)
            timer->Start();
        else
            timer = nullptr;
    });
    timer->Start();
    // A run of 0.5 s needs two frames of 0.3 s, so three runs take six of the ten frames. The
    // other four show that nothing happens after the destruction.
    for (int i = 0; i < 10; ++i) world.Step(0.3f);
    EXPECT_EQ(ends, 3);
    EXPECT_EQ(timer, nullptr);
}

TEST(Timer, CountsTheTimeThatTheGameIsInTheBackground) {
    World world;
    int ends = 0;
    TimerOnFrameLogic timer(TimeSpan::Seconds(60), [&] { ++ends; });
    timer.Start();
    world.Step(0.01f);
    world.SetFocus(false);
    // The 100 seconds without focus bring no end by themselves, but they count: the first frame
    // after focus returns finds the 60 seconds over.
    world.Step(100);
    EXPECT_EQ(ends, 0);
    world.SetFocus(true);
    world.Step(0.01f);
    EXPECT_EQ(ends, 1);
}

TEST(ChangeDetector, LooksOnlyWhileSomebodyListens) {
    World world;
    int value = 1, looks = 0, changes = 0;
    ChangeDetectorOnFrameLoop<int> detector([&] {
        ++looks;
        return value;
    });
    const auto wait = [&] {
        // Three frames make 0.18 s, long enough for the detector to look at least once.
        for (int i = 0; i < 3; ++i) world.Step(0.06f);
    };
    wait();
    EXPECT_EQ(looks, 0);
    auto listener = detector.AddListener([&] { ++changes; });
    value = 2;
    wait();
    // The value changes and returns between two looks, so the detector never sees the 3 and the
    // count stays at one.
    value = 3;
    value = 2;
    wait();
    EXPECT_EQ(changes, 1);
    listener.End();
    value = 4;
    wait();
    // The counter is cleared only after one wait, so a last look following the end of the listener
    // would be tolerated. From then on there must be none.
    looks = 0;
    wait();
    EXPECT_EQ(looks, 0);
    // A new listener starts from the present value. The step from 2 to 4 happened while nobody
    // listened and is not reported as a change.
    listener = detector.AddListener([&] { ++changes; });
    wait();
    EXPECT_EQ(changes, 1);
}

TEST(FrameHost, CallsWhenTimeHasPassedOrAConditionHolds) {
    World world;
    // With the game's time scale at zero, the timers below can only end if they count unscaled
    // time.
    world.time_scale = 0;
    FrameHostHelper& host = FrameHostHelper::GetOrCreate();
    using Repeat = FrameHostHelper::Repeat;
    std::vector<std::string> calls;
    const auto note = [&](const char* what) { return [&, what] { calls.push_back(what); }; };
    bool is_ready = false;
    // An empty time span needs no waiting: its callback comes first and the index is 0. A missing
    // callback gives -1, and the first timer that really waits gets 1.
    EXPECT_EQ(host.StartTimer({}, Repeat::Once, note("at once")), 0);
    EXPECT_EQ(host.StartTimer(TimeSpan::Seconds(1), Repeat::Once, {}), -1);
    EXPECT_EQ(host.StartTimer(TimeSpan::Seconds(1), Repeat::Once, note("once")), 1);
    host.StartCondition([&] { return is_ready; }, note("ready"));
    const auto repeated = host.StartTimer(TimeSpan::Seconds(0.5), Repeat::Forever, note("again"));
    // The host and its pending calls have to survive the clearing of the world.
    world.Clear();
    world.Step(0.5f);
    is_ready = true;
    // This step covers four intervals of the repeated timer, yet it is called only once, as a
    // frame calls it at most once.
    world.Step(2);
    // Stopping -1 or the finished timer 1 does nothing, so callers need not check an index first.
    for (const int index : {-1, 1, repeated}) host.Stop(index);
    world.Step(2);
    EXPECT_THAT(calls, ElementsAre("at once", "again", "once", "ready", "again"));
}

TEST(FrameHost, PassesEveryReportOnUntilTheEnd) {
    World world;
    FrameHostHelper& host = FrameHostHelper::GetOrCreate();
    std::vector<std::string> reports;
    const auto changes = host.ChangeState.Subscribe(
        [&](TypeAppState state) { reports.push_back(engine::ToText(state) + (host.FocusState() ? " focused" : "")); });
    world.SetFocus(false);
    // A repeated report is passed on again, not filtered. The state is already updated when
    // subscribers are called, which is why the third report reads "focused". After Quit nothing
    // more is passed on.
    world.SetFocus(false);
    world.SetFocus(true);
    world.SetPaused(true);
    EXPECT_TRUE(host.PauseState());
    world.Quit();
    world.SetFocus(false);
    EXPECT_THAT(reports, ElementsAre("Focus", "Focus", "Focus focused", "Pause focused", "Quit focused"));
}

TEST(ApplicationHelper, TellsNewListenersTheStateAndThenEveryChange) {
    World world;
    ApplicationHelper& helper = ApplicationHelper::GetInstance();
    std::vector<std::string> calls;
    const auto state = helper.AddApplicationStateChangedListener(
        [&](TypeAppState kind, bool value) { calls.push_back(engine::ToText(kind) + (value ? " on" : " off")); });
    const auto pause = helper.AddApplicationPauseChangedListener(
        [&](bool is_paused) { calls.push_back(is_paused ? "paused" : "running"); });
    world.SetPaused(true);
    // Unlike the frame host, the helper drops a report that changes nothing, so "Pause on" appears
    // once. The first three calls come from adding the listeners, each being told the present
    // state.
    world.SetPaused(true);
    world.SetFocus(false);
    EXPECT_THAT(calls, ElementsAre("Focus on", "Pause off", "running", "Pause on", "paused", "Focus off"));
    calls.clear();

    const auto quit = helper.AddApplicationQuitListener([&] { calls.push_back("quit"); });
    world.Quit();
    // Quitting has already happened, so a late quit listener is called while it is being added. A
    // focus listener is refused at this point: it gets an empty subscription and no call.
    const auto late = helper.AddApplicationQuitListener([&] { calls.push_back("late"); });
    const auto refused = helper.AddApplicationFocusChangedListener([&](bool) { calls.push_back("refused"); });
    EXPECT_FALSE(refused);
    EXPECT_THAT(calls, ElementsAre("Quit on", "quit", "late"));
}

TEST(Platform, HasCodesForLanguages) {
    using engine::device::Language;
    EXPECT_EQ(ToISO_3166_1_alpha2(Language::Portuguese), "PT");
    EXPECT_EQ(ToISO_3166_1_alpha2(Language::SerboCroatian), "RS");
    EXPECT_EQ(ToISO_3166_1_alpha2(Language::ChineseTraditional), "CN");
    EXPECT_EQ(ToISO_3166_1_alpha2(Language::Unknown), "EN");
}

TEST(ApplicationHelper, TakesSimulatedReportsForRealOnes) {
    World world;
    std::vector<std::string> calls;
    const auto state = ApplicationHelper::GetInstance().AddApplicationStateChangedListener(
        [&](TypeAppState kind, bool) { calls.push_back(engine::ToText(kind)); }, ApplicationHelper::StateNow::Skip);
    ApplicationHelper::SimulationFocus(false);
    ApplicationHelper::SimulationPause(true);
    ApplicationHelper::SimulationQuit();
    EXPECT_TRUE(ApplicationHelper::GetInstance().QuitState());
    // The simulated quit already counts as the real one, so this does not produce a second "Quit".
    world.Quit();
    EXPECT_THAT(calls, ElementsAre("Focus", "Pause", "Quit"));
}

TEST(ToStringSafe, NeverThrows) {
    // The text is made only when it is asked for, so the exception arises inside ToStringSafe.
    const engine::Value clumsy = std::make_shared<LazyText>([]() -> std::string { throw engine::Error("stumbled"); });
    EXPECT_EQ(ToStringSafe(5, OnFailure::ReturnNothing), "5");
    // An empty value has no text, but that is not a failure, so there is no exception text to
    // return either.
    EXPECT_EQ(ToStringSafe({}, OnFailure::ReturnException), std::nullopt);
    EXPECT_EQ(ToStringSafe(clumsy, OnFailure::ReturnNothing), std::nullopt);
    EXPECT_THAT(*ToStringSafe(clumsy, OnFailure::ReturnException), testing::HasSubstr("stumbled"));
}

} // namespace
} // namespace core::runtime
