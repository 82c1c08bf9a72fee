/*
 * Checks how files are written, read and kept: whole replacement, lasting files flushed by another
 * thread, appending, preferences, and the choice of the data folder. Most tests work in a
 * temporary folder of their own and compare both the returned Result and what is then on the disk.
 * Those that change the environment do so in a child process that ends with exit, so the others
 * don't notice.
 */
#include "engine/files/files.h"

#include <gmock/gmock.h>
#include <pwd.h>
#include <sys/stat.h>

#include <thread>

#include "engine/base/log_listener.h"
#include "engine/files/flushing.h"
#include "engine/files/lasting.h"
#include "engine/files/preferences.h"
#include "tests/engine/files/temporary_folder.h"

namespace engine::files {
namespace {

struct FilesTest : testing::Test {
    const TemporaryFolder temporary;
    const std::filesystem::path& folder = temporary.path;
};

TEST(DataFolder, IsInThePlayersHomeAlsoWithoutAnEnvironment) {
    // Runs inside EXPECT_EXIT, so clearing the environment and leaving the process touch only the
    // child. Its error output carries the folder's name back for comparison.
    const auto start_without_environment = [](bool has_empty_name) {
        clearenv();
        // An empty variable has to count as one that is not set.
        if (has_empty_name) setenv("XDG_DATA_HOME", "", /*overwrite=*/1);
        SetDataFolder("");
        const std::filesystem::path folder = DataFolder();
        // Unless it holds somebody's game.
        std::error_code not_empty;
        // With an error code a folder that isn't empty is left alone without an exception, and the
        // child still reaches its exit.
        std::filesystem::remove(folder, not_empty);
        std::cerr << folder.string();
        std::exit(0);
    };
    for (const bool has_empty_name : {false, true})
        EXPECT_EXIT(start_without_environment(has_empty_name), testing::ExitedWithCode(0),
                    std::string(getpwuid(getuid())->pw_dir) + "/.local/share/NumberGrove/");
}

TEST_F(FilesTest, TheDataFolderIsClosedToOtherUsers) {
    const std::filesystem::path own = folder / "NumberGrove";
    std::filesystem::create_directory(own);
    // Starts open to others, to show that a folder which already exists is closed too, not just a
    // new one.
    std::filesystem::permissions(own, std::filesystem::perms(0755));
    const auto start = [&] {
        setenv("XDG_DATA_HOME", folder.c_str(), /*overwrite=*/1);
        SetDataFolder("");
        // DataFolder ends in a slash, and paths with and without one are unequal; own / "" adds
        // it.
        std::exit(DataFolder() == own / "" ? 0 : 1);
    };
    EXPECT_EXIT(start(), testing::ExitedWithCode(0), "");
    EXPECT_EQ(std::filesystem::status(own).permissions(), std::filesystem::perms(0700));
}

TEST_F(FilesTest, ADataFolderThatCannotBeMadeIsNotReplacedByTheCurrentOne) {
    // No folder can be made below a plain file, whatever rights the user has.
    const std::filesystem::path in_the_way = folder / "file";
    WriteFile(in_the_way, "text");
    const auto start = [&](const char* variable) {
        clearenv();
        setenv(variable, in_the_way.c_str(), /*overwrite=*/1);
        SetDataFolder("");
        std::cerr << DataFolder().string() << (IsWritable(DataFolder()) ? " is writable" : " is not writable");
        std::exit(0);
    };
    EXPECT_EXIT(start("XDG_DATA_HOME"), testing::ExitedWithCode(0), "/file/NumberGrove/ is not writable");
    EXPECT_EXIT(start("HOME"), testing::ExitedWithCode(0), "/file/.local/share/NumberGrove/ is not writable");
}

TEST_F(FilesTest, ReplacesWholeFiles) {
    const auto path = folder / "file";
    EXPECT_EQ(ReadFile(path), std::nullopt);
    EXPECT_EQ(CreationTime(path), std::nullopt);
    EXPECT_EQ(WriteFile(path, "a longer text"), Result::Done);
    // The length is given because the text starts with a zero byte, where a plain literal would
    // end.
    const std::string bytes("\0\xff\n", 3);
    EXPECT_EQ(WriteFile(path, bytes), Result::Done);
    EXPECT_EQ(ReadFile(path), bytes);
    EXPECT_LT(std::abs((Clock::UtcNow() - *CreationTime(path)).TotalMinutes()), 1);
    // A single entry shows that no draft is left beside the file.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 1);
}

TEST_F(FilesTest, TwoWritersLeaveNoMixture) {
    // Length and letter both differ, so a mixture or a part of either equals neither. A missing
    // file reads as "" and is a fault too.
    const std::string texts[] = {std::string(100'000, 'a'), std::string(30'000, 'b')};
    std::atomic<int> faults = 0;
    const auto write = [&](const std::string& text) {
        for (int i = 0; i < 100; ++i)
            faults += WriteFile(folder / "file", text) != Result::Done ||
                      std::ranges::count(texts, ReadFile(folder / "file").value_or("")) == 0;
    };
    std::thread other(write, texts[0]);
    write(texts[1]);
    other.join();
    EXPECT_EQ(faults, 0);
}

TEST_F(FilesTest, TellsWhyItCouldNotWrite) {
    LogCapture log;
    // A missing folder is told by the result alone, without an error in the log, unlike the
    // failure below.
    EXPECT_EQ(WriteFile(folder / "missing" / "file", "text"), Result::FolderMissing);
    EXPECT_EQ(log.Lines().size(), 0u);
    EXPECT_EQ(WriteFile(folder, "text"), Result::Failed);
    EXPECT_EQ(log.Count(LogChannel::Error), 1);
    Appender full;
    // This device can be opened, but each write to it fails for lack of space.
    ASSERT_EQ(full.Open("/dev/full"), Result::Done);
    EXPECT_EQ(full.Append("text"), Result::DiskFull);
}

TEST_F(FilesTest, WhoHearsOfAFailedWriteMayWriteTheSameFile) {
    // Writes from inside the log call of a failed write. If WriteFile still held a lock while
    // logging, this would hang.
    struct Reporter final : ILogListener {
        void HandleLog(const LogLine&, std::string) override { result = WriteFile(path, "report"); }
        std::filesystem::path path;
        std::optional<Result> result;
    };
    LogCapture log;
    const auto reporter = std::make_shared<Reporter>();
    std::filesystem::create_directory(reporter->path = folder / "in the way");
    AddLogListener(reporter);
    EXPECT_EQ(WriteFile(reporter->path, "text"), Result::Failed);
    EXPECT_EQ(reporter->result, Result::Failed);
}

TEST_F(FilesTest, ALastingFileIsReadAtOnceAndFlushedByAnotherThread) {
    const auto path = folder / "file";
    // Real flushing gives the other thread work to do. Each text must be readable at once, even
    // while its flush is pending.
    SetFlushing(Flushing::Real);
    for (int number = 1; number <= 50; ++number) {
        EXPECT_EQ(WriteLastingFile(path, std::to_string(number)), Result::Done);
        EXPECT_EQ(ReadLastingFile(path), std::to_string(number));
    }
    FinishLastingWrites();
    SetFlushing(Flushing::Pretended);
    EXPECT_EQ(ReadFile(path), "50");
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 1);

    // None of these drafts may win over the whole file, not even the last, which ends in a 51 that
    // looks newer.
    for (const std::string& spoilt : {std::string(), std::string(9, '\0'), std::string("123\n51")}) {
        WriteFile(folder / "file.draft", spoilt);
        EXPECT_EQ(ReadLastingFile(path), "50");
    }
}

TEST_F(FilesTest, NeverReplacesAPipeByAFile) {
    LogCapture log;
    ASSERT_EQ(mkfifo((folder / "pipe").c_str(), 0600), 0);
    // Replacing by a rename would succeed and turn the pipe into a plain file.
    EXPECT_EQ(WriteFile(folder / "pipe", "text"), Result::Failed);
    EXPECT_TRUE(std::filesystem::is_fifo(folder / "pipe"));
}

TEST_F(FilesTest, AFileCanBeReadWhileOneWriterAppendsToIt) {
    LogCapture log;
    const auto path = folder / "log";
    Appender first, second;
    EXPECT_EQ(first.Open(path), Result::Done);
    first.Append("one ");
    EXPECT_EQ(second.Open(path), Result::Failed);
    // Readable before Close, so an appended text does not wait in memory.
    EXPECT_EQ(ReadFile(path), "one ");
    first.Close();
    EXPECT_EQ(second.Open(path), Result::Done);
    second.Append("two");
    EXPECT_EQ(ReadFile(path), "one two");
}

TEST_F(FilesTest, PreferencesSurviveARestart) {
    const auto path = folder / "new" / "preferences";
    const std::string history(300'000, 'x');
    {
        Preferences preferences(path);
        preferences.Set("history", history);
        preferences.Set("number", 7);
        preferences.Set("part", 0.1f);
        preferences.Set("gone", "");
        EXPECT_TRUE(preferences.Has("gone"));
        preferences.Delete("gone");
        EXPECT_EQ(preferences.Save(), Result::Done);
        // Set after Save and never saved, so 7 has to come back below. The scope ends first, which
        // proves that the destructor doesn't save.
        preferences.Set("number", 8);
    }
    Preferences preferences(path);
    EXPECT_EQ(preferences.Text("history"), history);
    EXPECT_EQ(preferences.Int("number"), 7);
    EXPECT_EQ(preferences.Float("part"), 0.1f);
    EXPECT_FALSE(preferences.Has("gone"));
    // A text asked for as a number gives the default.
    EXPECT_EQ(preferences.Int("history", 3), 3);
    EXPECT_EQ(preferences.Text("gone", "default"), "default");
}

TEST_F(FilesTest, DamagedPreferencesAreKeptAside) {
    LogCapture log;
    const auto path = folder / "preferences";
    WriteFile(path, "{\"level\": 12");
    Preferences preferences(path);
    EXPECT_FALSE(preferences.Has("level"));
    EXPECT_EQ(log.Count(LogChannel::Error, "damaged"), 1);
    preferences.Set("level", 1);
    EXPECT_EQ(preferences.Save(), Result::Done);
    // Looked at after Save, which has by then replaced the damaged file itself.
    EXPECT_EQ(ReadFile(path.string() + ".damaged"), "{\"level\": 12");
}

} // namespace
} // namespace engine::files
