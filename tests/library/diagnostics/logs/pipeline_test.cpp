/*
 * Follows log lines from the record that holds them, through the filters, to the console, the
 * registered outputs and the files of the session. The first tests settle and print single records
 * without a center. The others fill config, call Start(), log through DebugEx, the engine or a
 * held logger, and compare what arrived in records, console or the Logs folder. Configure()
 * changes a center that already runs, and a lost focus or Quit() brings waiting lines into the
 * files. The last tests repeat this with failing outputs, eight threads, and a disk or folder that
 * refuses writes.
 */
#include "library/diagnostics/logs/providers.h"
#include "library/diagnostics/reports/snapshots/snapshots.h"
#include "tests/library/diagnostics/built_center.h"

namespace shop_of_the_test {
// The namespace lies outside diagnostics because the tests expect its name in the results:
// "shop_of_the_test.Store" as the full name of a sender, and "Store" as its short one.
struct Store {};
// Without noinline the function could lose its own frame, and the stack would begin in its caller.
// The unused parameters are there to be seen in the signature that the stack prints.
[[gnu::noinline]] static void Complain(int, bool) { diagnostics::DebugEx::LogError("sold out"); }
} // namespace shop_of_the_test

namespace diagnostics::logs {
namespace {

using namespace testing;
using engine::List;
using engine::LogChannel;

// --- records ---

TEST(LogRecord, FindsItsTagInTheMessage) {
    // A tag given with the record wins and leaves the message whole, even if that has a tag too.
    // Otherwise "#Net connected" is split at the space, which is dropped, whereas "[UI] opened" is
    // cut behind the bracket and keeps it. "#Net" without a space, "[]" and nested brackets are no
    // tags, so the fallback "Other" applies. Brackets around a given tag are stripped at its ends
    // only: "Net[1]" becomes "Net[1".
    const std::array<const char*, 4> cases[]{
        // tag and message as given, and as settled
        {"", "#Net connected", "Net", "connected"},
        {"", "[UI] opened", "UI", " opened"},
        {"", "[UI]", "UI", "#EMPTY_MSG"},
        {"", "# x y", "Other", "# x y"},
        {"", "#Net", "Other", "#Net"},
        {"", "[a[b] x", "Other", "[a[b] x"},
        {"", "[] x", "Other", "[] x"},
        {"", "", "Other", "#EMPTY_MSG"},
        {"[[Net]]", "[UI] opened", "Net", "[UI] opened"},
        {"Net[1]", "x", "Net[1", "x"},
        {"[]", "x", "Other", "x"},
    };
    for (const auto& [tag, message, settled_tag, settled_message] : cases) {
        LogData record(TypeLog::Info, {}, {}, tag, message);
        record.SettleTag("Other");
        EXPECT_EQ(record.tag, settled_tag) << message;
        EXPECT_EQ(record.message, settled_message);
    }
}

TEST(LogRecord, IsWrittenWithItsTimeToTheMicrosecondAndItsStack) {
    const shop_of_the_test::Store store;
    // The arguments are chosen by their index, so "{1} {0}" with "failed" and "request" reads
    // "request failed".
    LogData record = LogData::CreateFormat(TypeLog::Error, StackTrace::FromText("  at A()\n  at B()"), &store, "Net",
                                           "{1} {0}", {"failed", "request"});
    EXPECT_EQ(record.sender->full_name, "shop_of_the_test.Store");
    // AppendTo has to write the same time as GetFormattedTime. A small fraction such as 70 ticks
    // is among the cases because its leading zeros are easily lost.
    for (const std::int64_t ticks : {1234560, 70, 10000010}) {
        record.time = engine::DateTime::FromUnixSeconds(1e9) + engine::TimeSpan(ticks);
        std::string lines;
        record.AppendTo(lines);
        EXPECT_EQ(lines, "[" + record.GetFormattedTime() + "][Error][Net][Store] request failed\n  at A()\n  at B()\n");
    }
}

TEST(LogRecord, AStackKnowsItsFirstLine) {
    // The same text has no first line when it comes as plain text, but has one when it comes from
    // an exception.
    EXPECT_EQ(StackTrace::FromText("one").FirstLine(), "");
    EXPECT_EQ(StackTrace::FromException("one").FirstLine(), "one");
    EXPECT_THAT(StackTrace::FromException("", StackTrace::WhenEmpty::BeUnique).FirstLine(), StartsWith("<EMPTY STACK"));
    EXPECT_THAT(StackTrace::Capture().FirstLine(), HasSubstr("AStackKnowsItsFirstLine_Test.TestBody()"));
    EXPECT_TRUE(StackTrace::Capture(3, 3).IsEmpty());
}

TEST(LogRecord, AStackNamesFileAndLineInADevelopmentBuildOnly) {
    // Both variables stand in one declaration on one line so that __LINE__ is the line of the
    // Capture() call. Split in two, the expected place would be off by one.
    const std::string stack = StackTrace::Capture().FirstLine(), line = std::to_string(__LINE__);
    const std::string place = " in tests/library/diagnostics/logs/pipeline_test.cpp:line " + line;
    EXPECT_THAT(stack, EndsWith("TestBody()" + (reports::AppInfo().develop_build ? place : "") + "\n"));
}

// --- from the logger to the outputs ---

using LogPipeline = BuiltCenter;

TEST_F(LogPipeline, ALineIsLetThroughForItsLevelItsTagOrItsSender) {
    Start();
    const shop_of_the_test::Store store;
    // Logs the same five lines under the given settings and returns the messages that came
    // through. The two untraced levels have no tag or sender, so each line tests one way of
    // passing.
    const auto passing = [&](engine::Dictionary keys) {
        Configure(std::move(keys));
        DebugEx::LogInfo("info");
        DebugEx::LogDebug("debug");
        DebugEx::LogTrace("tag", "NET");
        DebugEx::LogTrace("longer tag", "NetWork");
        DebugEx::LogTrace("sender", {}, &store);
        return records->Messages();
    };
    EXPECT_THAT(passing({}), ElementsAre("info"));
    EXPECT_THAT(passing({{"filterState", "Debug"}}), ElementsAre("info", "debug"));
    // Verbose lets through no more than Debug does. The traces need a selected tag, a matching
    // sender or outputAllLog.
    EXPECT_THAT(passing({{"filterState", "Verbose"}}), ElementsAre("info", "debug"));
    // State 0 refuses by level, so only the selection counts. "Net" matches the tag "NET" without
    // regard to case but not the longer "NetWork", and "SHOP" matches the beginning of the
    // sender's full name. The empty entry must match nothing, or all five lines would pass.
    EXPECT_THAT(passing({{"filterState", 0}, {"allSelectedTags", List{"Net", "", "SHOP"}}}),
                ElementsAre("tag", "sender"));
    EXPECT_THAT(passing({{"outputAllLog", true}}), SizeIs(5));
    EXPECT_THAT(passing({{"customLogProviderEnable", false}}), IsEmpty());
}

TEST_F(LogPipeline, ALineThatNobodyWantsCostsNoTextToBeMade) {
    struct Wordy {
        // The comma operator records a failure first and then returns the words, so the test fails
        // as soon as a refused line is turned into text.
        std::string ToString() const { return ADD_FAILURE(), "words"; }
    };
    Start();
    DebugEx::LogDebug(Wordy());
    // With a selection the tag has to be looked at before the line is refused, and even then the
    // text must not be made.
    Configure({{"allSelectedTags", List{"Net"}}});
    DebugEx::LogDebug(Wordy(), "Shop");
}

TEST_F(LogPipeline, TheCustomFilterDecidesLastAndAFailingOneRefusesNothing) {
    // The filters before the custom one let everything through, so what is missing afterwards was
    // refused by the custom filter.
    config.output_all_log = true;
    Start([](DiagnosticCenterBuilder& builder) {
        // "noise" is refused but "no noise" is not, so a message that merely contains the word
        // passes. For "odd" the filter throws: the error is reported first and the line is kept.
        // The report has another message than "odd", so it does not make the filter throw again.
        builder.Node<LogsBuilder>().SetCustomLogFilter(
            [by_message = CustomFilterLogByMessage({"noise"})](auto& record) {
                return record.message == "odd" ? throw engine::StateError("stumbled") : by_message(record);
            });
    });
    for (const char* message : {"noise", "no noise", "odd"}) DebugEx::LogInfo(message);
    EXPECT_THAT(records->Messages(), ElementsAre("no noise", "CheckCustomFilter: stumbled", "odd"));
}

TEST_F(LogPipeline, EveryLineIsWrittenOnceToTheConsoleAndOnceToTheOutputs) {
    config.console_output_enable = true;
    Start();
    engine::LogWarning("scene.World", "[Shop] closed");
    engine::Log("scene.World", "plain");
    DebugEx::LogError("own", "Net");
    center->Logs->EngineLogger().LogFormat(LogChannel::Warning, "{0} left", {"3"});
    // The mark in the brackets keeps this line off the console. That is why the console has four
    // lines and the outputs have five.
    DebugEx::LogInfo("not for the console: [diagnosticcenter]");

    // A line that came through the engine is shown as it was given, with "[Shop]" still in it,
    // while one from DebugEx gets its tag in front, as in "[Net]own".
    EXPECT_THAT(console.Lines(), ElementsAre(FieldsAre(LogChannel::Warning, _, "[Shop] closed"), _,
                                             FieldsAre(LogChannel::Error, _, "[Net]own"), FieldsAre(_, _, "3 left")));
    ASSERT_EQ(records->all.size(), 5u);
    EXPECT_EQ(records->all[0].tag, "Shop");
    // An engine line without a tag of its own gets "Engine", and the first argument of the
    // engine's call becomes the name of the sender.
    EXPECT_EQ(records->all[1].tag, "Engine");
    EXPECT_EQ(records->all[1].sender->name, "scene.World");
}

TEST_F(LogPipeline, AnErrorHasAStackThatBeginsWhereItWasLogged) {
    Start();
    shop_of_the_test::Complain(1, true);
    engine::LogError("scene.World", "broken");
    DebugEx::LogWarning("mild");
    // The first line is the function that logged the error, not a function of the logger. A
    // warning has no stack until customLogProviderStackTraceEnable is set.
    EXPECT_THAT(records->all[0].stack_trace.FirstLine(), StartsWith("  at shop_of_the_test.Complain(int, bool)"));
    EXPECT_THAT(records->all[1].stack_trace.FirstLine(), HasSubstr("TestBody"));
    EXPECT_TRUE(records->all[2].stack_trace.IsEmpty());

    Configure({{"customLogProviderStackTraceEnable", true}});
    DebugEx::LogWarning("mild");
    EXPECT_FALSE(records->all[0].stack_trace.IsEmpty());
}

TEST_F(LogPipeline, TheLastThousandLinesBeforeTheStartAreKept) {
    DebugEx::InitDeferredLogs();
    // These are 1001 lines, from 0 to 1000, and there is room for 1000. The oldest, "0", is
    // dropped, so "1" comes first.
    for (int number = 0; number <= 1000; ++number) DebugEx::LogInfo(number);
    // Init hands the kept lines to the new logger, whose callback passes them on to the engine,
    // where the console sees them.
    DebugEx::Init(std::make_shared<core::logging::WrapperLegacyLogger>(
        nullptr, [](std::string_view message) { engine::Log("late", message); }));
    ASSERT_EQ(console.Lines().size(), 1000u);
    EXPECT_EQ(console.Lines().front().text, "1");
}

TEST_F(LogPipeline, LinesGoToTheConsoleWhenTheLogNeverStarts) {
    DebugEx::InitDeferredLogs();
    DebugEx::LogError("early");
    EXPECT_THAT(console.Lines(), IsEmpty());
    // The clock is moved instead of waiting. The next line then brings out the kept one before
    // itself, still with the level Error.
    now = now + engine::TimeSpan::Seconds(301);
    DebugEx::LogInfo("late");
    EXPECT_THAT(console.Lines(), ElementsAre(FieldsAre(LogChannel::Error, _, "early"), FieldsAre(_, _, "late")));
}

TEST_F(LogPipeline, AnOutputIsRegisteredOnceAndMayUnregisterWhileItIsCalled) {
    struct Leaving : CollectedRecords {
        LogModule* logs;
        void OutputLog(const ILogProvider& provider, const LogData& record) override {
            // This changes the set of outputs while a record is being given to them. The current
            // record must still arrive and the next must not: "one" is collected, "two" is not.
            logs->UnRegisterLogOutput(*this);
            CollectedRecords::OutputLog(provider, record);
        }
    };
    Start();
    const auto second = std::make_shared<CollectedRecords>();
    const auto leaving = std::make_shared<Leaving>();
    leaving->logs = center->Logs.get();
    center->Logs->RegisterLogOutput(second);
    center->Logs->RegisterLogOutput(leaving);
    DebugEx::LogInfo("one");
    DebugEx::LogInfo("two");
    // A further CollectedRecords gets no lines, while Leaving, which is a type of its own, is
    // accepted.
    EXPECT_THAT(second->all, IsEmpty());
    EXPECT_THAT(leaving->Messages(), ElementsAre("one"));
}

TEST_F(LogPipeline, ALoggerCanBeUsedAfterTheCenterHasGone) {
    Start();
    // The logger is held beyond the life of the center. Using it then must neither crash nor reach
    // the old outputs, and DebugEx falls back to the console.
    const auto logger = center->Logs->Logger();
    Kill();
    logger->Log(TypeLog::Error, {}, {}, "too late");
    DebugEx::LogError("for the console");
    EXPECT_THAT(records->all, IsEmpty());
    EXPECT_EQ(console.Count(LogChannel::Error, "for the console"), 1);
}

// --- files ---

using SessionLogFiles = BuiltCenter;

TEST_F(SessionLogFiles, SortLinesByGroupAndLevel) {
    // The last group has characters of a path in its name. They are replaced, giving "a_b_c.txt",
    // so that its file stays in the folder of the logs.
    config.tags_division_file_output = {"Net", "shop", "../a/b.c"};
    Start();
    const shop_of_the_test::Store store;
    DebugEx::LogWarning("by tag", "Net");
    DebugEx::LogException("by sender", {}, &store);
    DebugEx::LogError("of no group", "Other");
    DebugEx::LogInfo("of nobody");
    DebugEx::LogInfo("astray", "../a/b.c");
    // Losing the focus writes the lines that are still waiting, so the list of files is complete.
    world->SetFocus(false);
    // Errors and exceptions get files of their own beside the common one, but a warning does not:
    // Net has only "Net.txt". The exception has no tag and comes to "shop" through its sender.
    EXPECT_THAT(NamesIn(center->Logs->LogsDirectory()),
                UnorderedElementsAre("__AllTags.txt", "__AllTags_Errors.txt", "__AllTags_Exceptions.txt", "Net.txt",
                                     "shop.txt", "shop_Exceptions.txt", "__Undef.txt", "a_b_c.txt"));
    EXPECT_THAT(TextOf("Logs/Net.txt"), EndsWith("][Warning][Net] by tag\n"));
}

TEST_F(SessionLogFiles, AreWrittenOnceASecondAtMostAndOnlyWhenALineComes) {
    Start();
    // More than a second passes, so "first" is written at once and "second" has to wait. The next
    // Step alone writes nothing; only "third" brings both into the file.
    Step(2);
    DebugEx::LogInfo("first");
    DebugEx::LogInfo("second");
    Step(2);
    EXPECT_THAT(TextOf("Logs/__AllTags.txt"), EndsWith(" first\n"));
    DebugEx::LogInfo("third");
    EXPECT_THAT(TextOf("Logs/__AllTags.txt"), AllOf(HasSubstr(" second\n"), EndsWith(" third\n")));
}

TEST_F(SessionLogFiles, HoldFiveMebibytesEachAndFiftyTogether) {
    constexpr std::uintmax_t mebibyte = 1 << 20;
    config.crypt_files_enable = config.save_all_in_single_file_enable = false;
    // The braces make a string of one letter from the character, which gives twelve groups.
    for (char group = 'a'; group <= 'l'; ++group) config.tags_division_file_output.push_back({group});
    Start();
    // The collecting output would otherwise keep some 84 MiB of lines in memory.
    center->Logs->UnRegisterLogOutput(*records);
    const std::string line(mebibyte, '.');
    // The short lines come first so that each group has had a line before the large ones use up
    // the room.
    for (const std::string& group : config.tags_division_file_output) DebugEx::LogInfo("begins", group);
    for (const std::string& group : config.tags_division_file_output)
        for (int count = 0; count < 7; ++count) DebugEx::LogInfo(line, group);
    world->SetFocus(false);
    std::uintmax_t sum = 0;
    for (const auto& file : std::filesystem::directory_iterator(center->Logs->LogsDirectory())) {
        EXPECT_LT(file.file_size(), 6 * mebibyte);
        sum += file.file_size();
    }
    // Twelve files of five mebibytes would make 60, so it is the common limit that stops the sum
    // just above 50. A sum of 51 would mean that one more large line was let in.
    EXPECT_THAT(sum, AllOf(Gt(50 * mebibyte), Lt(51 * mebibyte)));
}

// --- outputs that fail ---

using LogTrouble = BuiltCenter;

struct FailingOutput final : ILogOutput {
    void OutputLog(const ILogProvider&, const LogData&) override { throw engine::StateError("stumbled"); }
};

TEST_F(LogTrouble, AnOutputThatFailsDoesNotLogItsErrorsWithoutEnd) {
    Start();
    center->Logs->RegisterLogOutput(std::make_shared<FailingOutput>());
    DebugEx::LogInfo("one");
    // The first exception is about "one". Reporting it reaches the failing output again and gives
    // the second, and there it ends.
    EXPECT_EQ(console.Count(LogChannel::Exception, "stumbled"), 2);
}

TEST_F(LogTrouble, AnOutputThatLogsAboutEveryLineDoesNotDoSoWithoutEnd) {
    struct Chatty final : ILogOutput {
        void OutputLog(const ILogProvider&, const LogData& record) override { DebugEx::LogInfo(record.message + "!"); }
    };
    Start();
    center->Logs->RegisterLogOutput(std::make_shared<Chatty>());
    DebugEx::LogInfo("one");
    // Two answers are let through within one another and the third is stopped. Records was
    // registered before Chatty, so it sees each line ahead of the answer to it.
    EXPECT_THAT(records->Messages(), ElementsAre("one", "one!", "one!!"));
}

class EightThreads : public BuiltCenter {
protected:
    // While the other threads log, the main thread runs frames, logs, saves and gets new settings.
    void LogAtOnce(int lines_each) {
        // The threads are joined when this vector is destroyed, so all lines have been logged when
        // the method returns.
        std::vector<std::jthread> threads;
        for (int thread = 0; thread < 8; ++thread)
            threads.emplace_back([&, thread] {
                for (int line = 0; line < lines_each; ++line)
                    if (line % 50 == 0)
                        DebugEx::LogError("at once", "Net", this);
                    else
                        thread % 2 ? engine::Log("worker", "at once") : DebugEx::LogInfo("at once", "Net");
            });
        for (int frame = 0; frame < 20; ++frame) {
            world->Step(0.5f);
            DebugEx::LogInfo("main");
            center->Configuration().SetConfig(nullptr);
        }
    }
};

TEST_F(EightThreads, LoseNoLineWhenAnOutputFails) {
    Start();
    center->Logs->RegisterLogOutput(std::make_shared<FailingOutput>());
    LogAtOnce(100);
    // Quit writes what is still waiting; without it the count could miss the last lines.
    world->Quit();
    EXPECT_EQ(Count(TextOf("Logs/__AllTags.txt"), "] at once\n"), 800);
}

TEST_F(EightThreads, LoseNoLineOfTheEngineWhileSettingsChange) {
    config.is_save_to_file_enable = false;
    Start();
    // Declared before the threads, so it outlives them: they are joined first.
    std::atomic<int> running = 8;
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < 8; ++thread)
        threads.emplace_back([&] {
            for (int line = 0; line < 300; ++line) {
                engine::Log("worker", "at once");
                // The pauses stretch the logging, so that many changes of the settings fall into
                // it.
                std::this_thread::sleep_for(std::chrono::microseconds(50));
            }
            // Counted down after the last line of a thread. So when the main loop sees zero, all
            // 2400 lines have been logged, although no thread has been joined yet.
            --running;
        });
    while (running > 0) center->Configuration().SetConfig(std::make_shared<ConfigController>(config.Data()));
    EXPECT_EQ(std::ranges::count(records->Messages(), "at once"), 8 * 300);
}

TEST_F(EightThreads, CanLogOnAFullDiskAndWriteAgainWhenItHasRoom) {
    Start();
    {
        // The shortage ends with this scope, before "room again" is logged.
        const NearlyFullDisk disk(1000);
        LogAtOnce(100);
    }
    EXPECT_GT(console.Count(LogChannel::Error, "can't add to"), 0);
    DebugEx::LogInfo("room again");
    world->Quit();
    EXPECT_THAT(TextOf("Logs/__AllTags.txt"), EndsWith("] room again\n"));
}

TEST_F(EightThreads, CanLogWhenTheFolderCannotBeMade) {
    // A plain file lies where the main folder should be, so no folder can be made there until it
    // is removed. The outputs must still get all 800 lines meanwhile.
    const Path in_the_way = core::io::ApplicationRoot::GetMainPath();
    engine::files::WriteFile(in_the_way, "");
    Start();
    LogAtOnce(100);
    EXPECT_EQ(center->Logs->LogsDirectory(), "");
    EXPECT_EQ(std::ranges::count(records->Messages(), "at once"), 800);

    std::filesystem::remove(in_the_way);
    DebugEx::LogInfo("a folder at last");
    world->Quit();
    // Not always the last line, because another thread may still report that its last write has failed.
    EXPECT_THAT(TextOf("Logs/__AllTags.txt"), testing::HasSubstr("] a folder at last\n"));
}

} // namespace
} // namespace diagnostics::logs
