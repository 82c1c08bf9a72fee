/*
 * Checks the loggers that write to files and to the console, and the proxy that stands in until a
 * logger is there. Messages enter through IsInfo, IsError and IsException, which ask the logger's
 * filter before anything is written. The tests then read the log files back from a temporary data
 * folder, or look at the console through a LogCapture. File loggers begin a file anew for each
 * run, and a disk that refuses their writes must stop neither the console nor the program.
 */
#include <gmock/gmock.h>

#include <thread>

#include "engine/base/log_listener.h"
#include "engine/base/text.h"
#include "library/core/io/system_io.h"
#include "library/core/logging/outputs.h"
#include "tests/engine/files/temporary_folder.h"

namespace core::logging {
namespace {

using testing::ElementsAre;

struct LogFiles : testing::Test {
    LogFiles() { engine::files::SetDataFolder(folder.path); }
    // One test sets a clock that reads its local variable, so the clock has to be taken back
    // before the next test.
    ~LogFiles() override { engine::Clock::Set({}); }
    // The lines without their times.
    std::vector<std::string> Lines(const std::filesystem::path& file, bool crypt = false) const {
        const std::string text =
            io::SystemIO()
                .ReadAllTextWithCrypt(folder.path / file, io::Encoding::Utf8, io::CryptControl(crypt))
                .value_or("no file");
        // The time ends at the first bracket that closes. A line without one is kept whole,
        // because npos + 1 wraps to 0; that is how the text for a missing file shows up in a
        // failed comparison.
        std::vector<std::string> lines;
        for (const std::string_view line : engine::Split(text, '\n'))
            if (!line.empty()) lines.emplace_back(line.substr(line.find(']') + 1));
        return lines;
    }
    TemporaryFolder folder;
};

TEST_F(LogFiles, HoldTheLinesOfOneRun) {
    const std::filesystem::path file = "ApplicationModules/Net/NetLog.txt";
    CreateProxyLogger("Net", true)->Log(TypeLog::Info, {}, {}, "earlier run");
    // The second logger of the same name replaces the file, so the line of the earlier run is
    // gone. Its filter lets errors pass but not infos.
    const auto logger = CreateProxyLogger("Net", true, FilterState::Critical);
    IsInfo(logger.get()).Log("quiet");
    // Joining before the next message fixes the order of the two lines.
    std::thread([&] { IsError(logger.get(), "Worker").Log("from a thread"); }).join();
    IsError(logger.get(), nullptr, "Ping").Log("lost");
    // The logger is still open here, so a line must have reached the file by the time Log returns.
    EXPECT_THAT(Lines(file, true), ElementsAre("[Error][Net][Worker] from a thread", "[Error][Net][Ping] lost"));
}

TEST_F(LogFiles, ReceiveWhatWasLoggedBeforeThereWasALogger) {
    engine::DateTime now;
    engine::Clock::Set([&] { return now; });
    const auto file = std::make_shared<DebugLogger>("Late", "Late", io::CryptControl(false));
    const auto lines = [&] { return Lines("ApplicationModules/Late/LateLog.txt"); };
    LoggerProxy proxy("Late");
    // Without a logger the proxy holds back the last 1000 lines. Of the numbers 0 to 1000 the
    // oldest, 0, is pushed out, so the file begins with 1.
    for (int i = 0; i < 1001; ++i) IsInfo(&proxy, nullptr, "tag").Log(i);
    // The filter is asked when a message is logged, not when the held lines are handed over, so
    // widening it later does not bring this one back.
    proxy.SetFilterState(FilterState::Critical);
    IsInfo(&proxy).Log("refused");
    proxy.SetFilterState(FilterState::Full);
    proxy.Set(file);
    ASSERT_EQ(lines().size(), 1000u);
    EXPECT_EQ(lines()[0], "[Info][Late][tag] 1");

    proxy.Set(nullptr);
    IsInfo(&proxy).Log("too early");
    // After 301 seconds the proxy has given up waiting: it holds no new line and has let go of the
    // one from before, so the file gets neither.
    now = now + engine::TimeSpan::Seconds(301);
    IsInfo(&proxy).Log("too late");
    proxy.Set(file);
    EXPECT_EQ(lines().size(), 1000u);
}

TEST_F(LogFiles, OfTheConsoleLoggerHaveTheirOwnForm) {
    engine::LogCapture console;
    ConsoleLogger logger("ContentUpdater", io::CryptControl(false));
    IsInfo(&logger).Log("begin");
    logger.SetEnabled(false);
    IsError(&logger).Log("quiet");
    IsInfo(&logger).Log("quiet");
    // Switching the logger off silences infos and errors, but exceptions still go to the file and
    // to the console's error channel.
    IsException(&logger, nullptr, "Zip").Log(engine::Error("broken"));
    EXPECT_THAT(Lines("ContentUpdaterLog.txt"), ElementsAre(" ContentUpdater: begin", " Zip: broken"));
    // The file lies directly in the data folder, and its lines name the tag or, without one, the
    // logger.
    EXPECT_EQ(console.Count(engine::LogChannel::Plain, "begin"), 1);
    EXPECT_EQ(console.Count(engine::LogChannel::Error), 1);
}

TEST_F(LogFiles, OfTheLastRunStayUntilTheFirstWrite) {
    engine::LogCapture console;
    for (const char* const text : {"earlier", "later"}) {
        ConsoleLogger logger("Runs", io::CryptControl(false));
        IsInfo(&logger).Log(text);
    }
    // Making a logger leaves the old file alone; it is replaced with the first line that is
    // written. This one writes nothing, so the second run stays readable.
    const ConsoleLogger silent("Runs", io::CryptControl(false));
    EXPECT_THAT(Lines("RunsLog.txt"), ElementsAre(" Runs: later"));
}

TEST_F(LogFiles, EndOnAFullDiskWhileTheConsoleGoesOn) {
    engine::LogCapture console;
    // Linux answers each write to this device with error 28, no space left, which makes a full
    // disk without filling one.
    std::filesystem::create_symlink("/dev/full", folder.path / "FullLog.txt");
    ConsoleLogger logger("Full", io::CryptControl(false));
    IsInfo(&logger).Log("first");
    IsInfo(&logger).Log("second");
    EXPECT_EQ(console.Count(engine::LogChannel::Plain), 2);
    // The failure is reported once although two lines were logged, while the console shows both.
    EXPECT_EQ(console.Count(engine::LogChannel::Error, "DebugLogger: disk full exception (code 28)"), 1);
}

TEST_F(LogFiles, CanTakeWhatAListenerWritesWhenTheyCanNotBeWritten) {
    struct Listener final : engine::ILogListener {
        explicit Listener(ILogging& logger) : logger(logger) {}
        void HandleLog(const engine::LogLine& line, std::string) override {
            // The answer is limited to the error channel. The text heard comes back as a plain
            // line, and answering that too would never end.
            if (line.channel == engine::LogChannel::Error) IsInfo(&logger).Log("heard");
        }
        ILogging& logger;
    };
    engine::LogCapture console;
    const auto write_to_full_disk = [&](ILogging& logger, const std::filesystem::path& file) {
        // A link can't be made where a file already stands, so what is there goes first.
        std::filesystem::remove(folder.path / file);
        std::filesystem::create_symlink("/dev/full", folder.path / file);
        const auto listener = std::make_shared<Listener>(logger);
        engine::AddLogListener(listener);
        // The failed write reports an error, the listener hears it and logs to the same logger
        // before this call has returned. A logger that held a plain lock while reporting would
        // hang here.
        IsInfo(&logger).Log("first");
    };
    ConsoleLogger with_console("Full", io::CryptControl(false));
    write_to_full_disk(with_console, "FullLog.txt");
    EXPECT_EQ(console.Count(engine::LogChannel::Plain, "heard"), 1);
    DebugLogger file_alone("Full", "Full", io::CryptControl(false));
    // There is nothing to compare afterwards; the test passes when the call comes back.
    write_to_full_disk(file_alone, "ApplicationModules/Full/FullLog.txt");
}

TEST_F(LogFiles, AreNotMadeWithoutADirectory) {
    DebugLogger logger("Nowhere", "", io::CryptControl(false));
    IsError(&logger).Log("lost");
    EXPECT_TRUE(std::filesystem::is_empty(folder.path));
}

// ModuleTagLogger hands messages on to another logger and fills in its own name where the tag is
// empty. A tag that was given stays.
TEST(ModuleTagLogger, NamesWhatHasNoTag) {
    std::vector<std::string> tags;
    struct Target : ILogging {
        explicit Target(std::vector<std::string>& tags) : tags(tags) {}
        bool IsLog(TypeLog, const LogName&, const LogName&) override { return true; }
        void Log(TypeLog, const LogName&, const LogName& tag, std::string_view) override { tags.push_back(tag.Text()); }
        std::vector<std::string>& tags;
    };
    ModuleTagLogger logger("ContentUpdater", std::make_shared<Target>(tags));
    IsInfo(&logger).Log("begin");
    IsInfo(&logger, nullptr, "Zip").Log("unpack");
    EXPECT_THAT(tags, ElementsAre("ContentUpdater", "Zip"));
}

} // namespace
} // namespace core::logging
