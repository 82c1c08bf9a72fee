/*
 * Makes report archives in a temporary folder and reads them back, both with an independent look
 * at the zip and with the archive's own ExtractFile. ArchiveManager names, limits and removes the
 * archives, and the ZipArchiver that it shares with the fixture does the packing. Logs that are
 * still growing can be packed ahead by a job, and an archive made at any moment, before or after
 * that job, must hold the file exactly as it is on disk. The remaining tests cover size limits, a
 * full disk and damaged bytes.
 */
#include <sys/resource.h>
#include <utime.h>

#include <csignal>
#include <random>
#include <thread>

#include "engine/files/files.h"
#include "engine/scene/world.h"
#include "engine/waiting/waits.h"
#include "library/diagnostics/reports/archives/archive_manager.h"
#include "tests/library/diagnostics/reports/unzip.h"

namespace diagnostics::reports {
namespace {

namespace fs = std::filesystem;
using engine::LogChannel;
using testing::ElementsAre;

// The seed is fixed, so each call gives the same bytes, and a longer result begins with the
// shorter ones. Noise hardly compresses, which lets the tests predict packed sizes from the input.
std::string Noise(std::size_t size) {
    std::mt19937 random(1);
    std::string bytes(size, 0);
    for (char& byte : bytes) byte = char(random());
    return bytes;
}

class ReportArchives : public testing::Test {
protected:
    Path Write(const Path& name, std::string_view bytes) const {
        fs::create_directories((folder.path / name).parent_path());
        engine::files::WriteFile(folder.path / name, bytes);
        return folder.path / name;
    }
    std::optional<ArchiveInfo> Create(const std::string& name, std::vector<ContentData> contents) {
        // Each archive begins with an item that has no content, which must be passed over.
        ReportInfos items{std::make_shared<ReportInfo>("without content")};
        for (const ContentData& content : contents) items.push_back(std::make_shared<ReportInfo>("item", content));
        return archives.CreateArchive(name, items);
    }
    std::optional<ArchiveInfo> Create(const std::string& name, std::string bytes = "bytes") {
        return Create(name, {ContentData{TypeContent::Bytes, {{"data", std::move(bytes)}}}});
    }

    TemporaryFolder folder;
    engine::LogCapture log;
    // Shared with the manager, so that a test can ask it directly what has been packed ahead.
    const std::shared_ptr<ZipArchiver> zip = std::make_shared<ZipArchiver>();
    ArchiveManager archives{folder.path / "Reports", zip, nullptr};
};

TEST_F(ReportArchives, HoldFilesAndDataFromMemory) {
    const std::string noise = Noise(3 * 4096);
    const Path old = Write("old.txt", noise);
    // A zip entry cannot hold a time before 1980, so this one is listed with the first day of that
    // year.
    const utimbuf in_1975{170'000'000, 170'000'000};
    utime(old.c_str(), &in_1975);
    Write("Logs/a/same.txt", "first");
    Write("Logs/b/same.txt", "second");
    // The name is cut at its dot as if an extension followed: "[Report]1.5" becomes
    // "[Report]1.zip".
    const auto archive =
        Create("[Report]1.5", {{TypeContent::Strings, {{"in/text", "hi"}, {"empty", ""}, {"", "lost"}}},
                               {TypeContent::ArrayBytes, {{"unhandled", "x"}}},
                               ContentData::File(old, "deep/__Renamed__.txt"),
                               ContentData::File(folder.path / "missing"),
                               ContentData::File({}),
                               ContentData::File(folder.path / "Logs")});
    ASSERT_TRUE(archive);
    EXPECT_EQ(archive->Name(), "[Report]1.zip");
    const Unzipped unzipped(archive->Content());
    // Files come before the data from memory, and only the last part of a name is kept, under the
    // folder's name if a folder was given. So both "same.txt" get the same entry name. The
    // nameless text, the unhandled type, the missing file and the empty path leave no entry and,
    // as checked below, no log line.
    EXPECT_THAT(unzipped.Names(), ElementsAre("__Renamed__.txt", "Logs/same.txt", "Logs/same.txt", "text", "empty"));
    EXPECT_EQ(unzipped.Bytes("__Renamed__.txt"), noise);
    EXPECT_THAT(unzipped.Listing(), testing::HasSubstr("19800101.000000 __Renamed__.txt"));

    // A part of the name is enough, in either case of letters. If several entries match, the first
    // is taken.
    EXPECT_EQ(archive->ExtractFile("renamed"), noise);
    EXPECT_EQ(archive->ExtractFile("same"), "first");
    // Text is stored with two bytes for each character. The length is given because the literal
    // contains zero bytes.
    EXPECT_EQ(archive->ExtractFile("text"), std::string("h\0i\0", 4));
    EXPECT_EQ(archive->ExtractFile("empty"), "");
    EXPECT_EQ(archive->ExtractFile("Logs"), std::nullopt) << "the name of a folder is not that of a file";
    EXPECT_EQ(log.Lines().size(), 0u);
}

TEST_F(ReportArchives, AreReadableWhetherTheyAreScrambledOrNot) {
    std::string scrambled = "secret";
    core::io::CryptControl(true).Crypt(scrambled);
    for (const std::string flag : {"1", "0", "x"}) {
        const auto archive = Create(
            flag, {{TypeContent::String, {{"__Crypt__.txt", flag}}}, {TypeContent::Bytes, {{"data", scrambled}}}});
        // The second read shows that unscrambling during the first has not changed the archive.
        // Only the flag "1" leads to unscrambling; with "0" or "x" the bytes come back as they
        // are.
        for (int read = 0; read < 2; ++read)
            EXPECT_EQ(archive->ExtractFile("data"), flag == "1" ? "secret" : scrambled);
    }
}

TEST_F(ReportArchives, AnArchiveOfAFolderKeepsItsSubfolders) {
    Write("tree/a/b.txt", "b");
    Write("tree/c.txt", "c");
    // The target exists already and must be replaced, not added to. Unlike a folder among the
    // contents of a report, the folder keeps its inner paths here, as in "a/b.txt".
    zip->CompressDir(folder.path / "tree", Write("tree.zip", "what was there before"));
    EXPECT_THAT(Unzipped(*engine::files::ReadFile(folder.path / "tree.zip")).Names(), ElementsAre("a/b.txt", "c.txt"));
}

TEST_F(ReportArchives, OnlyTheNewestAreKept) {
    // Not an archive, so it is neither counted nor removed, however low the limit is.
    const Path states = Write("Reports/__ReportStates__.txt", "no archive");
    std::vector<std::string> removed;
    const auto listening = archives.OnRemove.Subscribe([&](const std::string& name) { removed.push_back(name); });
    // Zero means no limit: all twelve archives stay. Setting 10 afterwards removes the two oldest
    // at once, without waiting for a new archive.
    archives.SetMaxCount(0);
    for (char name = 'b'; name <= 'm'; ++name) Create(std::string("[Report]") + name);
    EXPECT_EQ(archives.GetArchives().size(), 12u);
    archives.SetMaxCount(10);
    EXPECT_THAT(removed, ElementsAre("[Report]b.zip", "[Report]c.zip"));

    // By its name the new archive is the first, and on a coarse clock it is as old as the others.
    archives.SetMaxCount(1);
    const auto newest = Create("[Report]a");
    ASSERT_EQ(archives.GetArchives().size(), 1u);
    EXPECT_TRUE(archives.IsExistArchive("[Report]a.zip") && archives.IsExistArchive(newest->FilePath()));
    EXPECT_TRUE(fs::exists(states));
}

TEST_F(ReportArchives, AnArchiveThatWouldBeTooLargeOrEmptyIsNotMade) {
    // Noise does not shrink, so with the headers of the zip the result is larger than the limit.
    EXPECT_FALSE(Create("[Report]large", Noise(ArchiveManager::largest_archive)));
    EXPECT_FALSE(Create("[Report]empty", {ContentData{TypeContent::ArrayBytes, {{"a", "b"}}}}));
    EXPECT_TRUE(fs::is_empty(folder.path / "Reports"));
}

class GrowingLogs : public ReportArchives {
protected:
    // The way jobs run is a global setting. It is put back here, even after a failed test, because
    // some tests switch it to Inline.
    ~GrowingLogs() override { engine::Waits::SetJobs(engine::Waits::Jobs::OnThreads); }

    void Append(const std::string& name, const std::string& bytes) {
        fs::create_directories(logs);
        // The stream is a temporary, so it is closed and its bytes are in the file when the
        // statement ends.
        std::ofstream(logs / name, std::ios::binary | std::ios::app) << bytes;
    }
    // The least size of an archive of the folder serves as the measure of how much has been
    // compressed so far.
    std::int64_t PackedAhead() const { return zip->LeastSize({{"", logs}}); }
    void WaitUntilPackedAhead(std::int64_t more_than) {
        // Tries for at least a minute, since the job may run on another thread. The frames give
        // its result a chance to be taken over.
        for (int tries = 0; tries < 60'000 && PackedAhead() <= more_than; ++tries) {
            world.Step(0.1f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_GT(PackedAhead(), more_than);
    }
    bool IsArchivedAsItIs(const std::string& name) {
        const auto archive = Create("[Report]", {ContentData::File(logs)}).value();
        const bool is_same = Unzipped(archive.Content()).Bytes("Logs/" + name) == engine::files::ReadFile(logs / name);
        // Removed again, so that the archives of many rounds do not pile up.
        archives.RemoveArchive(archive.FilePath());
        return is_same;
    }

    engine::scene::World world;
    const Path logs = folder.path / "Logs";
};

TEST_F(GrowingLogs, AreArchivedCompletelyHoweverMuchWasCompressedBefore) {
    for (int piece = 0; piece < 3; ++piece) {
        // Much of it is what came just before, which the next piece refers to.
        for (int block = 0; block < 20; ++block)
            Append("all", Noise(4000 + std::size_t(piece)) + std::to_string(block));
        const std::int64_t before = PackedAhead();
        // The second call comes while the first may still be at work and must not disturb it.
        for (int twice = 0; twice < 2; ++twice) archives.PackAhead(logs);
        Append("all", "while it is being packed");
        EXPECT_TRUE(IsArchivedAsItIs("all"));
        WaitUntilPackedAhead(before);
        EXPECT_TRUE(IsArchivedAsItIs("all"));
    }
    // The three pieces share their noise. If each were packed on its own, each would need about
    // 4000 bytes, 12,000 in all, so a smaller result shows that later pieces refer to earlier
    // ones.
    EXPECT_LT(PackedAhead(), 8000);
}

TEST_F(GrowingLogs, AreArchivedCorrectlyAfterTheirBeginningHasChanged) {
    const Path file = logs / "all";
    // The text repeats after 4000 bytes. So whatever is compressed refers to the 4000 bytes before it.
    const std::string block = Noise(4000);
    std::string whole;
    for (int blocks = 0; blocks < 25; ++blocks) whole += block;
    const auto rewrite_at = [&](std::streamoff place) {
        // Opened for reading as well, so the file is not emptied. Its size stays 100,000, and the
        // change cannot be noticed by the size alone.
        std::fstream(file, std::ios::in | std::ios::out).seekp(place) << "no longer the same";
    };
    const std::map<std::string, std::function<void()>> changes{
        {"deleted", [&] { fs::remove(file); }},
        {"rotated", [&] { fs::rename(file, logs / "older"); }},
        {"trimmed", [&] { fs::resize_file(file, 70'000); }},
        {"replaced", [&] { Write("Logs/all", std::string(whole.size(), 'x')); }},
        {"rewritten at its beginning", [&] { rewrite_at(10); }},
        {"rewritten near its end", [&] { rewrite_at(99'000); }}};
    // Jobs now run within world.Step, so the test decides whether the change comes before or after
    // the compression.
    engine::Waits::SetJobs(engine::Waits::Jobs::Inline);
    for (const auto& [name, change] : changes)
        for (const bool has_job_run : {true, false}) {
            SCOPED_TRACE(name + (has_job_run ? " after the job" : " before the job"));
            fs::remove_all(logs);
            archives.PackAhead(logs);
            Append("all", whole);
            archives.PackAhead(logs);
            // Without this step the job is still waiting and first meets the file after its
            // change.
            if (has_job_run) world.Step(0.1f);
            change();
            Append("all", block);
            world.Step(0.1f);
            EXPECT_TRUE(IsArchivedAsItIs("all"));

            Append("all", whole);
            // However the change was dealt with, two more rounds must be enough for packing ahead
            // to be at work again.
            for (int round = 0; round < 2; ++round) {
                archives.PackAhead(logs);
                world.Step(0.1f);
            }
            EXPECT_GT(PackedAhead(), 0);
            EXPECT_TRUE(IsArchivedAsItIs("all")) << "once it has grown again";
        }
}

TEST_F(GrowingLogs, AreNotCompressedBeyondTheSizeOfAnArchive) {
    Append("all", Noise(200'000));
    zip->PackAhead(logs, 100'000);
    WaitUntilPackedAhead(100'000);
    Append("all", Noise(200'000));
    engine::Waits::SetJobs(engine::Waits::Jobs::Inline);
    zip->PackAhead(logs, 100'000);
    world.Step(0.1f);
    // The first 200,000 bytes of noise take about as much room when packed. Had the second part
    // been compressed too, the size would be near 400,000.
    EXPECT_LT(PackedAhead(), 210'000);
}

TEST_F(ReportArchives, AFullDiskLeavesNoIncompleteArchive) {
    const Path file = Write("noise", Noise(100'000));
    rlimit limit;
    getrlimit(RLIMIT_FSIZE, &limit);
    const rlimit small{20'000, limit.rlim_max};
    // Exceeding the limit raises a signal that would end the process. Ignored, it turns into a
    // failed write, as on a full disk.
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &small);
    const auto archive = Create("[Report]", {ContentData::File(file), {TypeContent::Bytes, {{"small", "fits"}}}});
    // Limit and handler are restored before the checks, so that a failing check cannot leave them
    // in place.
    setrlimit(RLIMIT_FSIZE, &limit);
    std::signal(SIGXFSZ, handler);
    // The small item alone would have fitted, but an archive lacking one of its contents is not
    // kept.
    EXPECT_FALSE(archive);
    EXPECT_TRUE(fs::is_empty(folder.path / "Reports"));
    EXPECT_EQ(log.Count(LogChannel::Exception, "Cannot write archive"), 1);
}

TEST_F(ReportArchives, ADamagedArchiveGivesNoWrongData) {
    const std::string whole = Create("whole", "some bytes of a report")->Content();
    for (std::size_t place = 0; place < whole.size(); ++place) {
        // For each place one copy has that byte inverted and another ends just before it. Reading
        // may give nothing, but if it gives something, it must be the true bytes.
        std::string damaged = whole;
        damaged[place] = char(~damaged[place]);
        for (const std::string& bytes : {damaged, whole.substr(0, place)}) {
            const auto read = zip->ExtractSearchFile(Write("damaged.zip", bytes), "data");
            EXPECT_TRUE(!read || *read == "some bytes of a report") << place;
        }
    }
}

} // namespace
} // namespace diagnostics::reports
