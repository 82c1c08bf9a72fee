/*
 * Tests a storage that keeps one file per key and writes short texts at once but long ones on a
 * later Resume. Most tests save through one storage and read through a second one opened on the
 * same folder, so they see what is really on disk. Jobs run inline and time moves only through
 * Resume, so the tests decide when a delayed write happens.
 */
#include "library/core/io/data_storage.h"

#include <gmock/gmock.h>
#include <sys/wait.h>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/waiting/task.h"
#include "library/core/io/common_io.h"
#include "library/core/io/hash_utils.h"
#include "tests/engine/files/temporary_folder.h"

namespace core::io {
namespace {

struct DataStorageTest : testing::Test {
    DataStorageTest() {
        engine::files::SetDataFolder(folder.path);
        engine::Waits::SetJobs(engine::Waits::Jobs::Inline);
    }
    ~DataStorageTest() override {
        // Tasks and jobs are global, so what a test leaves waiting must end before its folder goes
        // and the next test starts.
        engine::DropAllTasks();
        engine::Waits::FinishJobs();
    }
    // The file is named by a guid made from the key, not by the key itself.
    std::filesystem::path FileOf(const std::string& key) const {
        return folder.path / "ApplicationModules" / "Module" / HashUtils::FastGuid(key);
    }
    // What another run of the program would find.
    static std::string Stored(const std::string& key) { return DataStorage(true, "Module").Load(key, "nothing"); }

    TemporaryFolder folder;
};

TEST_F(DataStorageTest, WritesShortTextsAtOnceAndLongOnesLater) {
    DataStorage storage(true, "Module");
    // The one file is the version mark that a new storage writes, which later counts include.
    EXPECT_EQ(CommonIO::GetFiles(storage.DirectoryPath(), "*").size(), 1u);
    EXPECT_TRUE(storage.IsActualVersionStorage());

    // The limit lies between the two: 4096 characters are written at once, 4097 wait.
    const std::string longest_short(4096, 'a'), longer(4097, 'b');
    storage.Save("text", longest_short);
    EXPECT_EQ(Stored("text"), longest_short);
    storage.Save("text", longer);
    EXPECT_EQ(storage.Load("text"), longer);
    // The storage itself already gives the new text, while the disk still has the old one.
    EXPECT_EQ(Stored("text"), longest_short);
    storage.Save("text", "newest");
    // A short text waits too while a long one is pending, so the older write can't land on top of
    // it afterwards.
    EXPECT_EQ(Stored("text"), longest_short);
    engine::Waits::Resume({});
    EXPECT_EQ(Stored("text"), "newest");

    storage.Save("text", longer);
    // Removing must also drop the waiting write, or the next Resume would bring the key back.
    storage.RemoveKey("text");
    engine::Waits::Resume({});
    EXPECT_FALSE(storage.HasKey("text"));
    EXPECT_EQ(Stored("text"), "nothing");
}

TEST_F(DataStorageTest, LosesNothingAtTheEnd) {
    const std::string text(5000, 'a');
    // The storage is a temporary that ends with this statement, and nothing calls Resume, so its
    // destructor has to write the 5000 characters.
    DataStorage(true, "Module").Save("text", text);
    EXPECT_EQ(Stored("text"), text);
}

TEST_F(DataStorageTest, TriesAgainUntilTheFileCanBeWritten) {
    engine::LogCapture log;
    DataStorage storage(true, "Module");
    // A folder with something in it at the file's path can't be replaced by a file, so the write
    // fails until it is removed.
    std::filesystem::create_directories(FileOf("text") / "in the way");
    storage.Save("text", "short");
    EXPECT_EQ(storage.Load("text"), "short");
    const auto wait = [](int seconds) {
        for (int i = 0; i < seconds * 10; ++i) engine::Waits::Resume({.real = 0.1f});
    };
    wait(60);
    // The minute has 600 calls of Resume. Fewer than 20 errors mean that the storage pauses
    // between tries.
    EXPECT_LT(log.Count(engine::LogChannel::Error, "can't replace"), 20) << "it never rests";
    std::filesystem::remove_all(FileOf("text"));
    // The pause may not grow without bound: the text must be there within 11 seconds.
    wait(11);
    EXPECT_EQ(Stored("text"), "short");
}

TEST_F(DataStorageTest, KeepsTheFormatOfItsFiles) {
    DataStorage plain(false, "Module");
    plain.Save("é", "aé");
    // Texts are stored as UTF-16 with the low byte first, so "aé" makes four bytes. The length is
    // given because the zero bytes would end a C string.
    EXPECT_EQ(engine::files::ReadFile(FileOf("é")), std::string("a\0\xE9\0", 4));
    EXPECT_EQ(engine::files::ReadFile(FileOf("_StorageVersion_")), std::string("2\0", 2));

    const auto child = plain.GetOrCreateChild("Child");
    EXPECT_EQ(child, plain.GetOrCreateChild("Child"));
    EXPECT_EQ(child->DirectoryPath(), plain.DirectoryPath() / "Child");
    // An empty name gives no child, and an empty key stores nothing.
    EXPECT_EQ(plain.GetOrCreateChild(""), nullptr);
    plain.Save("", "nothing");
    EXPECT_EQ(plain.Load("", "default"), "default");
}

// A text for which `IsWhole` can tell whether a part of it is missing.
std::string Numbered(int number) { return std::string(std::size_t(500 + number % 7 * 1000), char('a' + number % 26)); }
// Lengths repeat after 7 numbers and letters after 26, so 182 numbers cover every text. Number 8
// is 1500 times "i"; a part of it with 1200 letters would match none. The lengths from 500 to 6500
// lie on both sides of the limit for writing at once.
bool IsWhole(const std::string& text) {
    for (int number = 0; number < 7 * 26; ++number)
        if (text == Numbered(number)) return true;
    return false;
}

TEST_F(DataStorageTest, SurvivesAKillAtAnyMoment) {
    DataStorage(true, "Module").Save("text", Numbered(0));
    std::set<std::string> seen;
    for (int kill_after = 0; kill_after < 60; ++kill_after) {
        int began[2];
        ASSERT_EQ(pipe(began), 0);
        const pid_t writer = fork();
        if (writer == 0) {
            DataStorage storage(true, "Module");
            // Starting at the round's number makes the rounds write different texts.
            for (int number = kill_after;; ++number) {
                storage.Save("text", Numbered(number));
                engine::Waits::Resume({});
                // The byte tells the parent that the first save is done, so the kill falls among
                // writes and not into the start of the process.
                if (number == kill_after && write(began[1], "", 1) != 1) _exit(1);
            }
        }
        char byte;
        ASSERT_EQ(read(began[0], &byte, 1), 1);
        // The wait grows by 17 microseconds a round, up to 1003, to move the kill across the steps
        // of a write.
        std::this_thread::sleep_for(std::chrono::microseconds(kill_after * 17));
        kill(writer, SIGKILL);
        // The writer must be gone before its files are read.
        waitpid(writer, nullptr, 0);
        close(began[0]), close(began[1]);
        const std::string text = Stored("text");
        ASSERT_TRUE(IsWhole(text)) << text.size() << " characters";
        seen.insert(text);
        // Just the text and the version mark may remain, so an unfinished file has been cleared
        // away.
        ASSERT_EQ(CommonIO::GetFiles(FileOf("text").parent_path(), "*").size(), 2u);
    }
    // Shows that the kills hit different moments; otherwise the rounds would prove little.
    EXPECT_GT(seen.size(), 5u);
}

TEST_F(DataStorageTest, TakesARawKeyAndAnotherLogger) {
    // These are the bytes of "ab" in UTF-16, so the storage at the end, with "ab" as its key, can
    // read the text.
    const std::uint8_t key[] = {'a', 0, 'b', 0};
    int first_lines = 0, later_lines = 0;
    FileDataStorage storage(folder.path, CryptControl(true, key), 100, {}, [&](std::string_view) { ++first_lines; });
    // The new logger replaces the first one entirely, which therefore gets no line from the save.
    storage.SetLogger(
        std::make_shared<logging::WrapperLegacyLogger>(nullptr, [&](std::string_view) { ++later_lines; }));
    storage.Save("text", "secret");
    EXPECT_TRUE(first_lines == 0 && later_lines > 0);
    EXPECT_EQ(FileDataStorage(folder.path, CryptControl(true, "ab")).Load("text"), "secret");
}

} // namespace
} // namespace core::io
