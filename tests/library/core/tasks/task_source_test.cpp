/*
 * Checks the life of a task source and what is built on it: waiting functions, data sources,
 * operations, groups and the synchronised process. A source begins as disposed, is started, and
 * then succeeds, fails or is stopped; states are announced through OnEventChangeState and the
 * matching events. The later tests depend on that order, since the waiting functions and groups
 * act on those announcements. Most sources are driven by hand, so that each step can be compared
 * with the calls it caused.
 */
#include "library/core/tasks/task_source.h"

#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "library/core/runtime/texts.h"
#include "library/core/tasks/data_source.h"
#include "library/core/tasks/operations.h"
#include "library/core/tasks/sync_tasks_process.h"

namespace core::tasks {
namespace {

using engine::Value;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

// Writes down every state and event of a source.
class Diary {
public:
    explicit Diary(ITaskSourceState& source) {
        // The state is read when the announcement arrives, so the diary shows what a listener
        // would see at that moment.
        subscriptions_ += source.OnEventChangeState.Subscribe([&] { lines.push_back(engine::ToText(source.State())); });
        const auto note = [&](engine::Event<>& event, const char* name) {
            // Captures the name by value, because the parameter of note is gone long before the
            // event is raised.
            subscriptions_ += event.Subscribe([this, name] { lines.push_back(name); });
        };
        note(source.OnEventStart, "started");
        note(source.OnEventSuccess, "succeeded");
        note(source.OnEventFail, "failed");
        note(source.OnEventComplete, "completed");
        note(source.OnEventStop, "stopped");
        note(source.OnEventDispose, "disposed");
    }
    // Empties the diary as it returns it, so the next check sees what came after.
    std::vector<std::string> Take() { return std::exchange(lines, {}); }

    std::vector<std::string> lines;

private:
    // Declared after lines and so destroyed before it: no event can write into a vector that is
    // already gone.
    engine::Subscriptions subscriptions_;
};

TEST(TaskSource, AnnouncesEveryStep) {
    DataSource source;
    Diary diary(source);
    source.Start();
    EXPECT_THAT(diary.Take(), ElementsAre("StartProcess", "Start", "started"));
    // A start while running is ignored; the next look into the diary shows the stop alone.
    source.Start();
    source.Stop("tired");
    EXPECT_THAT(diary.Take(), ElementsAre("StopProcess", "Stop", "stopped"));
    // A stopped source can be started again. The reason "tired" stays through the new run and its
    // success, until Dispose clears it.
    source.Start();
    source.TaskSuccess();
    EXPECT_EQ(source.GetReason(), Value("tired"));
    EXPECT_THAT(diary.Take(),
                ElementsAre("StartProcess", "Start", "started", "SuccessProcess", "Success", "succeeded", "completed"));
    // After a success the data, failure, stop and start are all ignored. The data stays null, and
    // the diary finds nothing but the Dispose that follows.
    source.SetData(1);
    source.TaskFail("late");
    source.Stop();
    source.Start();
    EXPECT_TRUE(source.GetData().IsNull());
    source.Dispose();
    EXPECT_TRUE(source.GetReason().IsNull());
    EXPECT_THAT(diary.Take(), ElementsAre("Dispose", "disposed"));
}

TEST(TaskSource, IgnoresEverythingButAStartWhileNew) {
    DataSource source;
    Diary diary(source);
    source.Stop("reason");
    source.TaskFail("reason");
    source.SetData(1);
    // The source counts as disposed from the beginning, so even Dispose has nothing to announce.
    source.Dispose();
    EXPECT_THAT(diary.lines, ElementsAre());
    EXPECT_TRUE(source.IsDisposed());
    EXPECT_FALSE(source.IsProcess());
    EXPECT_TRUE(source.GetReason().IsNull());
}

TEST(TaskSource, QueuesWhatIsAskedForDuringAnAnnouncement) {
    DataSource source;
    Diary diary(source);
    engine::Subscription late;
    int late_calls = 0;
    const auto hasty = source.OnEventChangeState.Subscribe([&] {
        if (source.State() == TaskState::Start) source.TaskSuccess();
        // When the state Success is announced the success event has already gone out, so this late
        // listener is not called.
        if (source.State() == TaskState::Success) late = source.OnEventSuccess.Subscribe([&] { ++late_calls; });
    });
    source.Start();
    // The new state changes wait until the announcement of Start is over, but the success events
    // are raised at once. That is why "succeeded" and "completed" come before "SuccessProcess",
    // and "started" comes last.
    EXPECT_THAT(diary.lines,
                ElementsAre("StartProcess", "Start", "succeeded", "completed", "SuccessProcess", "Success", "started"));
    EXPECT_EQ(late_calls, 0);
}

TEST(TaskSource, StaysEndedWhenAListenerEndsItBeforeItsStart) {
    DataSource source;
    Diary diary(source);
    const auto hasty = source.OnEventChangeState.Subscribe([&] {
        if (source.State() == TaskState::StartProcess) source.TaskFail("no");
    });
    source.Start();
    EXPECT_TRUE(source.IsFailed());
    // The failure came during StartProcess, so neither the state Start nor the event "started" may
    // follow.
    EXPECT_THAT(diary.lines, ElementsAre("StartProcess", "failed", "completed", "FailProcess", "Fail"));
}

struct Clumsy : TaskSource {
    void OnChangeState(TaskState, TaskState) override { throw engine::Error("clumsy"); }
};

TEST(TaskSource, OutlivesWhatListenersAndHooksThrow) {
    engine::LogCapture log;
    auto source = std::make_shared<Clumsy>();
    int completed = 0;
    const auto throws = source->OnEventSuccess.Subscribe([] { throw engine::Error("broken"); });
    // The listener before it throws, which ends the round of this event. The complete event is
    // still raised, so the sum is 1 and not 101.
    const auto skipped = source->OnEventSuccess.Subscribe([&] { completed += 100; });
    const auto called = source->OnEventComplete.Subscribe([&] {
        ++completed;
        // Gives up the test's only pointer in the middle of an announcement; the source has to
        // last until TaskSuccess is done.
        source = nullptr;
    });
    source->Start();
    source->TaskSuccess();
    EXPECT_EQ(completed, 1);
    // The hook threw at each of the four changes: StartProcess, Start, SuccessProcess and Success.
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "clumsy"), 4);
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "Fail call EventHandler"), 1);
}

TEST(Waiting, ReportsAnEndAtOnceOrWhenItComes) {
    DataSource source;
    std::vector<std::string> calls;
    const auto note = [&](const char* what) { return [&, what] { calls.push_back(what); }; };
    const auto wait = [&] { Wait(source, note("success"), note("fail"), note("stop"), note("dispose")); };
    // A new source has not ended, so this call waits, and the Dispose after it is ignored.
    wait();
    source.Dispose();
    EXPECT_THAT(calls, ElementsAre());
    source.Start();
    source.Stop();
    // The source has already stopped, so this second wait reports "stop" at once; the first "stop"
    // came from the wait above.
    wait();
    // A stopped source is not started again here; its stop is reported at once instead.
    StartAndWait(source, note("success"), {}, note("not started"));
    EXPECT_THAT(calls, ElementsAre("stop", "stop", "not started"));
    calls.clear();

    // Unlike the plain wait, this one is not used up by a stop or a dispose. It is set while the
    // source is stopped, lives through the Dispose below and reports the success of the run after
    // that.
    WaitSuccessOrFail(source, note("success at last"));
    source.Start();
    wait();
    source.Dispose();
    source.Start();
    source.TaskSuccess();
    wait();
    EXPECT_THAT(calls, ElementsAre("dispose", "success at last", "success"));
}

TEST(Waiting, HandsOverDataOrReason) {
    std::vector<std::string> calls;
    const auto data = [&](const Value& value) { calls.push_back("data " + value.As<std::string>()); };
    // Written as JSON so that a null reason can be seen and a text is told apart by its quotes.
    const auto reason = [&](const Value& value) { calls.push_back("reason " + engine::WriteJson(value)); };
    DataSource source;
    StartAndWaitData(source, data, reason);
    source.SetData("a");
    WaitData(source, data, reason);
    // Disposing a source during a wait is handed to the reason function, with null as the reason.
    source.Dispose();
    source.Start();
    WaitData(source, data, reason);
    source.Dispose();
    source.Start();
    source.Stop("b");
    WaitData(source, data, reason);
    EXPECT_THAT(calls, ElementsAre("data a", "data a", "reason null", "reason \"b\""));
    calls.clear();

    // On a stopped source this calls nothing and leaves no wait behind: the failure below gives a
    // single "fail", which comes from LoadData.
    WaitLoadData(source, data, [&] { calls.push_back("fail"); });
    EXPECT_THAT(calls, ElementsAre());
    LoadData(source, data, [&] { calls.push_back("fail"); });
    source.TaskFail();
    EXPECT_THAT(calls, ElementsAre("fail"));

    engine::LogCapture log;
    WaitLoadData(source, {});
    // Leaving out the data function is allowed as long as one for the reason is given, so the log
    // gets no second error.
    WaitData(source, {}, reason);
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "[WaitLoadData] callbacks is null"), 1);
    source.Dispose();
    source.Start();
    // With a function of its own for the stop, a missing reason function is no error either.
    WaitData(source, data, {}, [&] { calls.push_back("stop"); });
    source.Stop();
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_EQ(calls.back(), "stop");
}

TEST(Waiting, CanBeAwaited) {
    DataSource source;
    source.Start();
    const auto task = WaitDataTask(source);
    EXPECT_FALSE(task.IsDone());
    source.SetData(5);
    EXPECT_EQ(task.Result().Status, TaskState::Success);
    EXPECT_EQ(task.Result().Result, Value(5));

    source.Dispose();
    source.Start();
    source.TaskFail("reason");
    // By default an end without success is an ordinary result that carries the reason;
    // OtherEnds::Throw makes it an exception from Result instead.
    EXPECT_EQ(WaitTask(source).Result().Result, Value("reason"));
    const auto failed = WaitTask(source, OtherEnds::Throw);
    EXPECT_THAT([&] { failed.Result(); }, testing::ThrowsMessage<engine::Error>(EndsWith("was fail(reason)")));
}

TEST(Waiting, FunctionsAreReleasedWithTheirSource) {
    const auto witness = std::make_shared<int>();
    {
        DataSource source;
        source.Start();
        Wait(source, [witness] {});
        WaitSuccessOrFail(source, [witness] {});
        // One owner is the test and one each is held by the two waiting functions. Their source
        // never ends, so destroying it has to release them.
        EXPECT_EQ(witness.use_count(), 3);
    }
    EXPECT_EQ(witness.use_count(), 1);
}

struct Loader : TemplateDataSource<std::string> {
    std::vector<std::string> calls;
    std::string GetData() const override { return "data"; }
    // Notes the state to show that loading begins once the source has reached Start.
    void OnLoadData() override { calls.push_back("load in " + engine::ToText(State())); }
    void OnStopLoadData() override { calls.push_back("stop"); }
    void OnComplete() override { calls.push_back("complete"); }
    void OnClear() override { calls.push_back("clear"); }
};

TEST(DataSource, LoadsBetweenItsStartAndItsEnd) {
    Loader loader;
    const auto started = loader.OnEventStart.Subscribe([&] { loader.calls.push_back("started"); });
    const auto succeeded = loader.OnEventSuccess.Subscribe([&] { loader.calls.push_back("succeeded"); });
    loader.Start();
    loader.Stop();
    loader.Start();
    loader.TaskSuccess();
    loader.Dispose();
    // Listeners hear "started" before loading begins, and "succeeded" before OnComplete. The
    // stopped run has no "complete", and "clear" belongs to Dispose.
    EXPECT_THAT(loader.calls, ElementsAre("started", "load in Start", "stop", "started", "load in Start", "succeeded",
                                          "complete", "clear"));
    loader.calls.clear();
    // Stops the source from within its start event. Loading has not begun by then and must not
    // begin afterwards, yet the stop hook still runs.
    const auto stopped = loader.OnEventStart.Subscribe([&] { loader.Stop(); });
    loader.Start();
    EXPECT_THAT(loader.calls, ElementsAre("started", "stop"));
}

TEST(DataSource, MockHasEndedAndWrapperFollows) {
    // The first argument chooses failure, the second is the data, which can be read although the
    // mock has failed.
    DataSourceMock<int> mock(false, 7);
    EXPECT_TRUE(mock.IsFailed());
    EXPECT_EQ(mock.GetData(), 7);

    const auto loader = std::make_shared<Loader>();
    // The wrapper passes its start and stop on to the loader and converts the data: "data" becomes
    // its length, 4.
    DataSourceWrapper<std::string, std::size_t> wrapper(loader, [](const std::string& text) { return text.size(); });
    wrapper.Start();
    wrapper.Stop();
    EXPECT_TRUE(loader->IsStopped());
    wrapper.Start();
    loader->TaskSuccess();
    EXPECT_TRUE(wrapper.IsSuccess());
    EXPECT_EQ(wrapper.GetData(), 4u);
    wrapper.Dispose();
    loader->calls.clear();
    // The loader still stands at its success, so the wrapper succeeds from the existing result and
    // loads nothing again.
    wrapper.Start();
    EXPECT_TRUE(wrapper.IsSuccess());
    EXPECT_THAT(loader->calls, ElementsAre());
}

TEST(Operations, DescribeTheirStateForLogs) {
    const OperationFactory factory;
    const auto failed = factory.CreateCompleteOperation(false, "x", 3, "load");
    EXPECT_TRUE(failed->IsFailed());
    EXPECT_EQ(failed->ToString(), "Op(load)_State(Fail)_CustomState(3)_Reason(x)\nResult()");
    // The operation is not started, so SetData is ignored and the result in the text stays empty.
    const auto manual = factory.CreateManualOperation(Begin::Later);
    manual->SetData(1);
    EXPECT_TRUE(manual->IsDisposed());
    EXPECT_EQ(manual->ToString(), "Op(ManualOperation)_State(Dispose)_CustomState()_Reason()\nResult()");
}

TEST(Operations, MayEndInTheirOwnStartAction) {
    // The action needs the operation while that is still being constructed, so it goes through a
    // pointer that is set before Start.
    ManualOperation* self = nullptr;
    ManualOperation operation(Begin::Later, {}, {}, [&] { self->TaskFail("at once"); });
    self = &operation;
    operation.Start();
    EXPECT_TRUE(operation.IsFailed());
}

TEST(Operations, GroupEndsWithItsMembers) {
    const OperationFactory factory;
    const auto new_member = [&] { return factory.CreateManualOperation(Begin::Now); };
    EXPECT_TRUE(factory.CreateGroupOperation({}, Begin::Now)->IsSuccess());
    const auto never_started = factory.CreateManualOperation(Begin::Later);
    // A member that has not been started makes the group fail at once instead of waiting, with the
    // member's description as the reason.
    const auto refused = factory.CreateGroupOperation({never_started}, Begin::Now);
    EXPECT_EQ(refused->GetReason(), Value(never_started->ToString()));

    const auto first = new_member(), second = new_member(), third = new_member();
    const auto group = factory.CreateGroupOperation({first, second, third}, Begin::Now);
    first->TaskSuccess();
    second->TaskSuccess();
    // Stopping and restarting the group does not lose the two members that have succeeded; the
    // third is enough to end it.
    group->Stop();
    group->Start();
    EXPECT_TRUE(group->IsProcess());
    third->TaskSuccess();
    EXPECT_TRUE(group->IsSuccess());

    const auto stopped = new_member(), other = new_member();
    const auto failing = factory.CreateGroupOperation({stopped, other}, Begin::Now);
    // A stopped member counts as a failure of the group, and the group then stops listening to the
    // others.
    stopped->Stop("enough");
    EXPECT_THAT(failing->GetReason().As<std::string>(), HasSubstr("_Reason(enough)"));
    EXPECT_FALSE(other->OnEventChangeState.HasListeners());
}

TEST(Operations, GroupFailsAlthoughTheReasonOfItsMemberHasNoText) {
    const OperationFactory factory;
    const auto member = factory.CreateManualOperation(Begin::Now);
    const auto group = factory.CreateGroupOperation({member}, Begin::Now);
    const auto awaited = WaitTask(*member, OtherEnds::Throw);
    // The reason is a text that throws when it is asked for. The group has to fail all the same,
    // with the exception's message in place of the text, and the awaiting task must still end.
    member->TaskFail(std::make_shared<runtime::LazyText>([]() -> std::string { throw engine::Error("stumbled"); }));
    ASSERT_TRUE(group->IsFailed());
    EXPECT_THAT(group->GetReason().As<std::string>(), HasSubstr("_Reason(catch exception: stumbled)"));
    EXPECT_THROW(awaited.Result(), engine::Error);
}

TEST(Operations, GroupMayStopItsMembers) {
    const OperationFactory factory;
    const auto running = factory.CreateManualOperation(Begin::Now);
    int stops = 0;
    // StopMembers passes a stop of the group on to its members; the default leaves them running.
    GroupOperation group({running}, {}, "group", GroupOperation::AtStop::StopMembers, [&] { ++stops; });
    group.Start();
    group.Stop();
    EXPECT_TRUE(running->IsStopped() && group.IsStopped());
    EXPECT_EQ(stops, 1);
    // Given members alone, SetOperations does not keep the stop mode and action of the
    // constructor. The second Stop therefore leaves running as it is, and stops stays at 1.
    group.SetOperations({running});
    running->Start();
    group.Start();
    group.Stop();
    EXPECT_TRUE(running->IsProcess());
    EXPECT_EQ(stops, 1);
}

TEST(Operations, QueueStartsAtOnceAndAlwaysAnswersWithSuccess) {
    const OperationFactory factory;
    const OperationsQueue queue;
    const auto first = factory.CreateManualOperation(Begin::Later),
               second = factory.CreateManualOperation(Begin::Later);
    EXPECT_TRUE(queue.Add(first.get())->IsSuccess());
    // The second operation starts while the first is still running; the queue does not make it
    // wait.
    EXPECT_TRUE(queue.Add(second.get())->IsSuccess());
    EXPECT_TRUE(first->IsProcess() && second->IsProcess());
    EXPECT_THAT(queue.Add(nullptr)->ToString(), HasSubstr("Op(OperationsQueue_CompleteOnSourceNull)_State(Success)"));
    first->TaskFail();
    // The answer is a success even for an operation that has failed; the failure shows in its name
    // alone.
    EXPECT_THAT(queue.Add(first.get())->ToString(), HasSubstr("_CompleteOnSourceState(Fail))_State(Success)"));
}

TEST(Operations, CanCompleteAnotherOperationWhenTheyEnd) {
    const OperationFactory factory;
    const auto target = factory.CreateManualOperation(Begin::Now), control = factory.CreateManualOperation(Begin::Now);
    // Passes the end of target on to control, so the stop below arrives there as a failure with
    // the same reason.
    WaitEnd(*target, control);
    const auto watcher = CreateWaitEndCallbacks(*target, [](IOperation&) { FAIL(); });
    watcher.Wait();
    // Ends the watching before target ends, or the callback would fail the test.
    watcher.Stop();
    target->Stop("why");
    EXPECT_TRUE(control->IsFailed());
    EXPECT_EQ(control->GetReason(), Value("why"));
}

struct Starter : SyncTasksProcess {
    using SyncTasksProcess::SyncTasksProcess;
    int started = 0, stopped = 0;
    void OnTaskStart(ITaskSourceState& task) override {
        ++started;
        // A reference cast throws if a member offers its state alone, so members of this process
        // must be sources that can be started.
        dynamic_cast<ITaskSource&>(task).Start();
    }
    void OnTaskStop(ITaskSourceState&) override { ++stopped; }
};

TEST(SyncTasksProcess, SucceedsWhenAllMembersDoAndFailsWithTheFirstFailure) {
    SyncTasksProcess empty({});
    empty.Start();
    EXPECT_TRUE(empty.IsSuccess());

    DataSource first, second;
    // The first source is listed twice but counts as one member, so two are started.
    Starter process({&first, &second, &first});
    process.Start();
    EXPECT_EQ(process.started, 2);
    first.TaskSuccess();
    // A member that stops and is started again does not end the process, which goes on waiting for
    // its success.
    second.Stop();
    second.Start();
    EXPECT_TRUE(process.IsProcess());
    second.TaskSuccess();
    EXPECT_TRUE(process.IsSuccess());

    process.Dispose();
    // The first source keeps its success; the second has to be disposed so that it can run and
    // fail this time.
    second.Dispose();
    process.Start();
    second.TaskFail("reason");
    EXPECT_TRUE(process.IsFailed());
    // The failure of a member is passed on, but its reason is not.
    EXPECT_TRUE(process.GetReason().IsNull());
    EXPECT_EQ(process.stopped, 2);
}

TEST(SyncTasksProcess, LeavesTheRestAloneWhenAMemberFailsAtItsStart) {
    ManualOperation* self = nullptr;
    ManualOperation failing(Begin::Later, {}, {}, [&] { self->TaskFail(); });
    self = &failing;
    DataSource rest;
    Starter process({&failing, &rest});
    process.Start();
    EXPECT_TRUE(process.IsFailed());
    // The first member fails while the process is still starting its members, so the rest is
    // neither started nor listened to.
    EXPECT_TRUE(rest.IsDisposed());
    EXPECT_FALSE(rest.OnEventComplete.HasListeners());
}

} // namespace
} // namespace core::tasks
