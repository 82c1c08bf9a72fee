/*
 * Runs the reporting center on a simulated device and checks which reports come out, what their
 * archives hold and what the server is told. Settings such as `config`, `server` or `project` are
 * changed before Start(), which begins a run; another Start() turns the run before it into the
 * previous one. An error logged on the main thread is packed before the call returns, while
 * uploads need Run(), which lets simulated seconds pass. So tests look at Archives() right after
 * logging, and at Messages() after a Run().
 */
#include <random>

#include "library/core/io/common_io.h"
#include "tests/library/diagnostics/reports/reporting_device.h"
#include "tests/library/diagnostics/reports/unzip.h"

namespace diagnostics::reports {
namespace {

namespace fs = std::filesystem;
using core::io::CommonIO;
using glitches::GlitchSession;
using logs::TypeLog;
using namespace testing;

struct Reports : Test, ReportingDevice {
    using ReportingDevice::Run;
    // EXPECT_EQ is used because the ASSERT macros cannot stand in a function that returns a value.
    // With no archive, at(0) throws and ends the test; with several, the test fails but goes on
    // with the first.
    Unzipped OnlyArchive() {
        EXPECT_EQ(Archives().size(), 1u);
        return Unzipped(Archives().at(0).Content());
    }
};

struct Source final : IReportProvider {
    std::string Type() const override { return "Test"; }
};

// A provider that calls `on_asked` whenever it is asked for its item.
struct Item final : IReportInfoProvider {
    explicit Item(std::string name) : name(std::move(name)) {}
    std::string Type() const override { return name; }
    std::shared_ptr<const ReportInfo> GetReportInfo() override {
        if (on_asked) on_asked();
        // The entry in the archive gets the provider's name, so a test can look for that name in
        // Unzipped::Names().
        return std::make_shared<ReportInfo>(name, ContentData{TypeContent::String, {{name, "text"}}});
    }
    // The session does not matter here, so `on_asked` also runs when the item is wanted for
    // another session.
    std::shared_ptr<const ReportInfo> GetReportInfoOf(SessionManager&) override { return GetReportInfo(); }

    const std::string name;
    // May be set or cleared after registration, because the tests keep a pointer to the same
    // object that they register.
    std::function<void()> on_asked;
};

TEST_F(Reports, AnErrorIsReportedWithItsLogsAndSnapshots) {
    Start();
    Log(TypeLog::Info, "the shop opens");
    Log(TypeLog::Warning, "the shop looks odd");
    LogError("nothing to sell");
    // Only opening brackets are escaped, since a closing one outside a set is an ordinary
    // character. No Run() comes before this line: the archive must exist when LogError returns.
    EXPECT_THAT(Archives().at(0).Name(),
                MatchesRegex(R"(\[Log]\[Report]\[1]\[2026-.* ..-..-..-...... [-+][0-9]+]\.zip)"));
    const Unzipped archive = OnlyArchive();
    EXPECT_THAT(archive.Names(), IsSupersetOf({"__ReasonInfo__.txt", "__ReasonData__.txt", "__Crypt__.txt",
                                               "__DeviceInfo__.txt", "__AppInfo__.txt", "__CustomStates__.txt"}));
    EXPECT_THAT(archive.Log(), AllOf(HasSubstr("the shop opens"), HasSubstr("nothing to sell")));
    const auto reason = Converter::FromJson<ReasonData>(archive.Text("__ReasonData__.txt")).value();
    EXPECT_THAT(std::tie(reason.type, reason.tag, reason.sender, reason.message),
                FieldsAre("Error", "Buy", "Shop", "nothing to sell"));
    EXPECT_THAT(reason.stacktrace, HasSubstr("ReportingDevice.Log"));
    // The reason is written to this directory first and must be gone once it is packed.
    EXPECT_TRUE(fs::is_empty(center->Sessions().SessionDirectory() / "ReportReasons"));
}

TEST_F(Reports, ALongLogArrivesCompletelyWhileEightThreadsWriteToIt) {
    Start();
    const IArchiver& archiver = *center->Reports->Parameters().archiver;
    std::vector<std::jthread> threads;
    // Each thread ends with an error of its own text, so none of the eight is held back as a
    // repeat.
    for (int thread = 0; thread < 8; ++thread)
        threads.emplace_back([this, thread] {
            for (int line = 0; line < 300; ++line) Log(TypeLog::Info, "one of many lines of a long evening");
            LogError("the end of thread " + std::to_string(thread));
        });
    // The main thread keeps running while the others write, because errors from other threads
    // become reports there.
    Run(25);
    // Destroying a jthread joins it, so after this line nobody writes to the log any more.
    threads.clear();
    // Work on real threads does not follow the simulated clock, so each try also sleeps 10 real
    // milliseconds. After 1000 tries, at least 10 seconds, the loop gives up and the next check
    // fails.
    for (int tries = 0; tries < 1000 && archiver.LeastSize({{"", center->Logs->LogsDirectory()}}) == 0; ++tries) {
        Run(11);
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_GT(archiver.LeastSize({{"", center->Logs->LogsDirectory()}}), 0);
    Run(15);
    EXPECT_THAT(Messages(), SizeIs(8));

    LogError("nothing to sell");
    // OnlyArchive() also proves that the eight earlier reports are uploaded and deleted, for
    // otherwise there would be nine archives.
    const std::string log = OnlyArchive().Log();
    // The 8 * 300 = 2400 info lines must all be there; the errors make the count larger still.
    EXPECT_GT(std::ranges::count(log, '\n'), 8 * 300);
    EXPECT_THAT(log, HasSubstr("nothing to sell"));
}

TEST_F(Reports, ALargeArchiveArrivesUnchanged) {
    server.SetBehaviour(Behaviour::WantsArchives);
    Start();
    // Random bytes hardly compress, so the archive stays about as large as the noise of 1 MiB. The
    // fixed seed gives the same bytes in each run.
    std::mt19937 random(1);
    std::string noise(1 << 20, ' ');
    for (char& byte : noise) byte = char(random());
    Log(TypeLog::Info, noise);
    LogError("nothing to sell");
    const std::string archive = Archives().at(0).Content();
    for (int tries = 0; tries < 10'000 && server.Received().empty(); ++tries) {
        Run(0.25f);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    // A plain comparison, because EXPECT_EQ would print both archives when they differ.
    EXPECT_TRUE(server.Received().at(0).archive == archive);
}

TEST_F(Reports, TheConfigDecidesWhichLogLinesAreReported) {
    config.upload_warning_reports_enable = true;
    Start();
    Log(TypeLog::Info, "nothing happens");
    Log(TypeLog::Warning, "the shop looks odd");
    // Set between the warning and the error, so it shows that a new config counts from the next
    // log line on, without a restart.
    center->Configuration().SetConfig(
        std::make_shared<ConfigController>(engine::Dictionary{{"isCreateReportFromLogsForUploadEnable", false}}));
    LogError("nothing to sell");
    Run(3);
    EXPECT_THAT(Messages(), ElementsAre("the shop looks odd"));
}

TEST_F(Reports, WarningsAreNotReportedWhenTheConfigDoesNotMentionThem) {
    Start();
    const auto remote = std::make_shared<ConfigController>(engine::Dictionary{{"uploadWarningReportsEnable", true}});
    center->Configuration().SetConfig(remote);
    // Empties the config after the center has received it. A value that was read earlier must not
    // stay in force, so the warning below is not reported.
    remote->SetData({});
    Log(TypeLog::Warning, "the shop looks odd");
    LogError("nothing to sell");
    Run(3);
    EXPECT_THAT(Messages(), ElementsAre("nothing to sell"));
}

// Traced: the first error and 19 others make 20 events, and the repeat adds none. One more error
// makes 21, and now the same text is reported again, which makes 22. The refused repeat does not
// start the count anew, for otherwise one more error would not be enough.
TEST_F(Reports, TheSameErrorIsReportedAgainOnlyAfterTwentyOthers) {
    Start();
    const auto others = [&](int first, int count) {
        for (int i = first; i < first + count; ++i) LogError("another error " + std::to_string(i));
    };
    LogError("nothing to sell");
    others(0, 19);
    LogError("nothing to sell");
    EXPECT_EQ(events.size(), 20u);
    others(19, 1);
    LogError("nothing to sell");
    EXPECT_EQ(events.size(), 22u);

    for (int i = 0; i < 2; ++i) ReportsExtensions::CreateReport("Menu", "nothing to sell", "nothing to sell");
    // Together with the two calls above these are four requests but three new events, 22 + 3 = 25:
    // a null module makes no report.
    for (ReportsModule* const reports : {center->Reports.get(), static_cast<ReportsModule*>(nullptr)})
        ReportsExtensions::CreateReport(reports, "Menu", "nothing to sell", "nothing to sell");
    EXPECT_EQ(events.size(), 25u) << "what a person asks for is never a repeat";
    Kill();
    // There is no center any more; the call just has to return without harm.
    ReportsExtensions::CreateReport("Menu", "too late", "");
}

TEST_F(Reports, AnErrorOnAnotherThreadIsReportedOnTheMainThread) {
    Start();
    // The thread is joined before the check, so the error is certainly logged, yet no archive
    // exists until the main thread runs.
    std::thread([&] { LogError("the worker fails"); }).join();
    EXPECT_THAT(Archives(), IsEmpty());
    Run(0.1f);
    EXPECT_THAT(OnlyArchive().Text("__ReasonData__.txt"), HasSubstr("the worker fails"));
}

TEST_F(Reports, AReportWithAMissingOrVeryLargeFileIsNotMade) {
    Start();
    const auto source = std::make_shared<Source>();
    center->Reports->Manager().RegisterReportProvider(source);
    // Raises the event as a provider would and returns the number of archives. The report is made
    // during Raise, so no Run() is needed.
    const auto report = [&](const Path& file) {
        const Reason reason = Reason::Build({.session = 1, .unique_hash = true, .type = "Test"}, {.message = "look"},
                                            center->Sessions().SessionDirectory());
        source->GenerateEvent.Raise({reason, {ReportInfo::Create("File", file)}});
        return Archives().size();
    };
    const Path file = folder.path / "file";
    EXPECT_EQ(report(file), 0u);
    engine::files::WriteFile(file, std::string(ReportsManager::largest_attached_file + 1, 'x'));
    EXPECT_EQ(report(file), 0u);
    // Cuts off the one byte too many: a file of exactly the largest size is still accepted.
    fs::resize_file(file, ReportsManager::largest_attached_file);
    EXPECT_EQ(report(file), 1u);
    center->Reports->Manager().UnRegisterReportProvider(*source);
    // The event is still raised, but the manager no longer listens, so the count stays at 1.
    EXPECT_EQ(report(file), 1u);
}

TEST_F(Reports, ASourceWithoutATypeOrWithATakenOneIsRefused) {
    // Logged errors make no archives of their own then, so the tester's report is the only one.
    config.is_create_report_from_logs_for_upload_enable = false;
    Start();
    ReportsManager& manager = center->Reports->Manager();
    // The first source is accepted and the second refused, because its type "Test" is taken. The
    // refusals are logged, and the archive made below carries that log.
    for (int i = 0; i < 2; ++i) manager.RegisterReportProvider(std::make_shared<Source>());
    manager.RegisterReportProvider(nullptr);
    for (const char* name : {"", "Logs"}) manager.RegisterReportInfoProvider(std::make_shared<Item>(name));
    center->Reports->UniqueReport().CreateTesterReport("Stuck", "Help");
    const Unzipped archive = OnlyArchive();
    EXPECT_THAT(archive.Names(), Not(Contains("Logs")));
    EXPECT_THAT(archive.Log(),
                AllOf(HasSubstr("ReportProvider (Test) is exist"), HasSubstr(") is null or empty type"),
                      HasSubstr("ReportProvider is null or empty type"), HasSubstr("Provider (Logs) is exist")));
}

TEST_F(Reports, AProviderMayUnregisterWhileItIsAsked) {
    Start();
    ReportsManager& manager = center->Reports->Manager();
    const auto once = std::make_shared<Item>("Once");
    // Captures `once` by reference: a copy of the shared pointer inside the object's own function
    // would keep the object alive for good.
    once->on_asked = [&] { manager.UnRegisterReportInfoProvider(*once); };
    for (const auto& item : {once, std::make_shared<Item>("Next"), std::make_shared<Item>("Last")})
        manager.RegisterReportInfoProvider(item);
    LogError("nothing to sell");
    // "Next" must not be skipped when the provider before it leaves the list during the round.
    EXPECT_THAT(OnlyArchive().Names(), IsSupersetOf({"Once", "Next", "Last"}));
}

TEST_F(Reports, AProviderThatThrowsSpoilsOnlyOneReport) {
    Start();
    const auto item = std::make_shared<Item>("Faulty");
    center->Reports->Manager().RegisterReportInfoProvider(item);
    // Throws an int, so a handler for std::exception alone would not catch it.
    item->on_asked = [] { throw 7; };
    LogError("nothing to sell");
    // The files of the failed report are cleared away as well.
    EXPECT_TRUE(fs::is_empty(center->Sessions().SessionDirectory() / "ReportReasons"));
    item->on_asked = nullptr;
    // Uses another text, so that the rule about repeats cannot hold this error back.
    LogError("nothing to buy either");
    EXPECT_THAT(OnlyArchive().Log(), HasSubstr("Fail create report from (Log)"));
}

TEST_F(Reports, AListenerMayAskForAnotherReport) {
    Start();
    const auto listening = center->Reports->Manager().GenerateEvent.Subscribe([&](const Report& report) {
        // The developer's report raises this same event again; without this line the listener
        // would call itself without end.
        if (report.IsUnique()) return;
        center->Reports->UniqueReport().CreateDeveloperReport("The shop", "what was on its shelves");
        // The id makes this text a new one for each report, so the rule about repeats would not
        // stop a loop. An error logged by a listener is therefore not reported at all, as the two
        // messages below show.
        LogError("an error about " + report.Id());
    });
    LogError("nothing to sell");
    Run(4);
    EXPECT_THAT(Messages(), ElementsAre("nothing to sell", "what was on its shelves"));
}

TEST_F(Reports, AFreezeOfTheLastRunIsReportedWithTheFilesOfThatRun) {
    server.SetBehaviour(Behaviour::WantsArchives);
    for (const bool was_scrambled : {true, false}) {
        config.crypt_files_enable = was_scrambled;
        Start();
        const int frozen = center->Sessions().ModuleSession();
        Keys().Set("level", 14);
        Run(11);
        Log(TypeLog::Info, "last words");
        // The new run scrambles its files the other way round, so the archive must follow the
        // setting of the run that wrote them.
        config.crypt_files_enable = !was_scrambled;
        Start();
        Log(TypeLog::Info, "a new day");
        center->Glitches->OnAndroidAnrCaught("  at Board.Solve()", GlitchSession::Previous);
        Run(4);

        // Each pass uploads one report: the first, with `was_scrambled` true, reads index 0 and
        // the second reads index 1.
        const auto received = server.Received().at(!was_scrambled);
        EXPECT_EQ(*received.request.Find("message"), "ANDROID_ANR [Previous]");
        EXPECT_EQ(*received.request.Find("stacktrace"), "ANDROID_ANR::3.2.30::77::Previous");
        const Unzipped archive(received.archive);
        EXPECT_THAT(archive.Log(), AllOf(HasSubstr("last words"), Not(HasSubstr("a new day"))));
        EXPECT_THAT(archive.Text("__AnrInfo__.txt"), HasSubstr("Board.Solve"));
        EXPECT_THAT(archive.Text("__CustomStates__.txt"), HasSubstr("14"));
        EXPECT_EQ(Converter::FromJson<AppInfo>(archive.Text("__AppInfo__.txt")).value().module_session, frozen);
    }
}

TEST_F(Reports, ACrashIsReportedAlsoWhenItsRunHasLeftNoFiles) {
    // Sends the stack as it was caught; otherwise it is replaced by a short text such as
    // "ANDROID_ANR::3.2.30::77::Previous".
    config.override_glitches_stacktrace = false;
    Start();
    fs::remove_all(center->Sessions().SessionDirectory());
    Start();
    center->Glitches->OnAndroidCrashCaught("  at Board.Solve()");
    // An exact list: the logs and snapshots of the crashed run are gone, and those of the new run
    // must not take their place.
    EXPECT_THAT(OnlyArchive().Names(), ElementsAre("__ReasonInfo__.txt", "__ReasonData__.txt", "__Crypt__.txt"));
    Run(2);
    EXPECT_THAT(Messages(), ElementsAre("ANDROID_CRASH "));
    EXPECT_EQ(*server.Received().at(0).request.Find("stacktrace"), "  at Board.Solve()");
}

// The length of 22 is given because the text holds a zero byte, where a plain literal would end:
// one stray byte, 18 characters, the zero and two more bytes. In UTF-8, b8 cannot begin a
// character, ff never occurs, and d0 lacks the byte that should follow it.
TEST_F(Reports, ACrashIsReportedAlsoWhenItsStackHoldsBrokenText) {
    Start();
    // The watcher cuts the last lines of a run at any byte, also in the middle of a character.
    const std::string stack("\xb8  at Board.Solve()\0\xff\xd0", 22);
    center->Glitches->OnAndroidAnrCaught(stack, GlitchSession::Current);
    center->Glitches->OnAndroidCrashCaught(stack);
    for (const ArchiveInfo& archive : Archives())
        EXPECT_THAT(Unzipped(archive.Content()).Text("__ReasonData__.txt"), HasSubstr("Board.Solve"));
    Run(4);
    EXPECT_THAT(Messages(), ElementsAre("ANDROID_ANR [Current]", "ANDROID_CRASH "));
    EXPECT_EQ(*server.Received().at(0).request.Find("stacktrace"), "ANDROID_ANR::3.2.30::77::Current");
    EXPECT_THAT(events, Contains(StartsWith("ANR_ERROR")));
}

TEST_F(Reports, ArchivesThatCannotBeReadAreDeletedAtTheStart) {
    fs::create_directories(Paths::ReportsPath());
    config.is_create_report_from_logs_for_upload_enable = false;
    // Just the four bytes that begin a zip file, under a name that starts like a real report's.
    engine::files::WriteFile(Paths::ReportsPath() / "[Log][Report][1][cut].zip", "PK\3\4");
    Start();
    Run(3);
    EXPECT_THAT(Archives(), IsEmpty());
    EXPECT_EQ(server.RequestCount(), 0);
}

TEST_F(Reports, AnErrorWhileReportingIsNotReportedWithoutEnd) {
    for (const bool is_reason_blocked : {true, false}) {
        Start();
        fs::remove_all(Paths::ReportsPath());
        // A plain file in the place of a directory makes every attempt to write below it fail,
        // first for the reason, then for the archive.
        engine::files::WriteFile(
            is_reason_blocked ? center->Sessions().SessionDirectory() / "ReportReasons" : Paths::ReportsPath(), "");
        console.Clear();
        LogError("nothing to sell");
        const std::size_t complaints = console.Lines().size();
        // The failure is logged, but these complaints must not become reports that fail and
        // complain again. So there are few of them, and five seconds later there are no more.
        EXPECT_THAT(complaints, AllOf(Gt(0u), Le(3u)));
        Run(5);
        EXPECT_EQ(console.Lines().size(), complaints);
        EXPECT_THAT(events, IsEmpty());
    }
}

TEST_F(Reports, WithoutAProjectIdNothingIsReportedButCustomKeysAreKept) {
    // Without a project there is no reports module, so LogError must also work when `Reports` is
    // null.
    project = "";
    Start();
    LogError("nothing to sell");
    EXPECT_FALSE(center->Reports);
    EXPECT_FALSE(fs::exists(center->Sessions().InfoDirectory() / "__AppInfo__.txt"));
    EXPECT_TRUE(fs::exists(center->Sessions().InfoDirectory() / "__CustomStates__.txt"));
}

TEST_F(Reports, AYearOfDailyRunsLeavesNoMoreReportsThanAllowed) {
    const int days = LONG_RUNS ? 365 : 90;
    const Behaviour moods[] = {Behaviour::Silent, Behaviour::Garbled, Behaviour::InternalError,
                               Behaviour::WantsArchives};
    for (int day = 0; day < days; ++day) {
        ticks += engine::TimeSpan::Days(1).Ticks();
        // The mood changes every 12 days: day 40 gives 40 / 12 % 4 = 3, WantsArchives, and day 50
        // gives 4 % 4 = 0, Silent again. Odd days last half a second, so runs also end with
        // uploads unfinished.
        server.SetBehaviour(moods[day / 12 % 4]);
        Start();
        if (day % 3 == 0) center->Glitches->OnAndroidCrashCaught("  at Board.Solve()");
        LogError("nothing to sell");
        Run(day % 2 ? 0.5f : 12);

        ASSERT_LE(Archives().size(), 10u) << day;
        // Archives and upload states must go together: a state without its archive, or the
        // reverse, would pile up over the days.
        ASSERT_EQ(StateCount(), Archives().size()) << day;
        ASSERT_LE(std::distance(fs::directory_iterator(Paths::SessionsPath()), {}), 10) << day;
        // Leaves room for one file besides the ten archives.
        ASSERT_LE(CommonIO::GetFiles(Paths::ReportsPath(), "*").size(), 11u) << day;
    }
    server.SetBehaviour(Behaviour::Accepts);
    Start();
    Run(30);
    EXPECT_THAT(Archives(), IsEmpty());
    EXPECT_EQ(StateCount(), 0u);
}

} // namespace
} // namespace diagnostics::reports
