// Nothing but the file that the build has made ever becomes a bundle.
#include <csignal>

#include "engine/net/in_process.h"
#include "tests/library/bundles/library_test.h"

namespace bundles {
namespace {

using engine::net::LocalServer;

// Runs a BundleDownload by itself, with a cache object of its own, while the started library looks
// on as a second reader of the same cache folder.
class DownloadTest : public LibraryTest {
protected:
    // Add must come before Start, which writes the manifest that the library reads.
    DownloadTest() {
        Add("winter", Place::Server);
        Start();
    }
    // Tries a download once, and answers with its error.
    std::string Download() {
        delivery::AssetBundleCacheManager cache(nullptr);
        delivery::BundleDownload download(cache, *this, settings, Details("winter"), {});
        // The routine borrows the cache and the download by reference, so both have to outlive its
        // run. The fixture is the server as well, so has_network decides what the download is
        // told.
        const auto operation = std::make_shared<delivery::RoutineOperation>(
            "", [&](delivery::Outcome& outcome) { return download.Run({address}, outcome); });
        operation->Start();
        return Reason(Run(operation));
    }
    bool IsCached() const { return library->IsCached(Details("winter")); }
    std::filesystem::path Folder() const {
        return delivery::AssetBundleCacheManager::RuntimeCachePath() / Details("winter").hash;
    }
    // Without repeats, a single bad answer or timeout decides the result.
    delivery::RequestSettings settings{.bundle_repeat_count = 0};
    std::string address = server.Address("winter");
};

TEST_F(DownloadTest, ATruncatedAlteredOrLongerDownloadIsNeverUsed) {
    const std::string file = files["winter"];
    const auto try_with = [&](std::size_t place, const char* what, std::string answer) {
        // The lambda refers to the parameter `answer`, which ends with this call. Whoever
        // downloads after it must set `change` first, as the next try and the last step do.
        change = [&](const std::string&) { return answer; };
        EXPECT_NE(Download(), "Success") << what << " at " << place;
        // A failed ASSERT leaves only this lambda, so the loops below would go on.
        ASSERT_FALSE(IsCached()) << what << " at " << place;
    };
    for (std::size_t i = 0; i < file.size(); ++i) {
        const std::string whole = LocalServer::Good(file);
        // Keeps the headers and the first i bytes of the body: with 80 bytes of headers and i = 5,
        // 85 bytes are sent.
        try_with(i, "cut off", whole.substr(0, whole.size() - file.size() + i));
        std::string changed = file;
        // One flipped bit leaves the size right, so only a check of the content can notice it.
        changed[i] ^= 1;
        try_with(i, "changed", LocalServer::Good(changed));
    }
    // These answers are complete in themselves. That they are too short shows only against the
    // manifest.
    for (const std::size_t size : {std::size_t(0), file.size() / 2, file.size() - 1})
        try_with(size, "too short", LocalServer::Good(file.substr(0, size)));
    try_with(file.size(), "too long", LocalServer::Good(file + "x"));
    // The good file must still get through, which shows that the failures came from the answers
    // and that their remains do no harm.
    change = &LocalServer::Good;
    EXPECT_EQ(Download(), "Success");
    EXPECT_TRUE(IsCached());
}

TEST_F(DownloadTest, AnOperationThatIsStoppedAsItStartsDoesNoWork) {
    bool has_worked = false;
    const auto operation = std::make_shared<delivery::RoutineOperation>("", [&](delivery::Outcome&) -> engine::Routine {
        has_worked = true;
        co_return;
    });
    // The subscriber stops the operation from inside Start, before the routine has had its first
    // step.
    const auto subscription = operation->OnEventStart.Subscribe([&] { operation->Stop(); });
    operation->Start();
    EXPECT_TRUE(operation->IsStopped());
    EXPECT_FALSE(has_worked);
}

TEST_F(DownloadTest, ASilentServerIsGivenUpAtTheShortestTimeout) {
    using engine::net::Reply;
    const engine::net::InProcessHost host("silent.invalid", [](const auto&) { return Reply{.seconds = Reply::never}; });
    address = "https://silent.invalid/winter";
    struct Limits {
        float manual, progress, native, seconds;
    };
    // The lowest limit wins, but a native timeout of 0 sets none: 30, 7 and 0 end after 7 seconds,
    // while 30, 7 and 2 end after 2.
    for (const Limits& limits : {Limits{30, 7, 0, 7}, {3, 7, 0, 3}, {30, 7, 2, 2}}) {
        settings.bundle_manual_timeout = {limits.manual};
        settings.bundle_progress_timeout = {limits.progress};
        settings.bundle_native_timeout = {limits.native};
        // The time is the world's, which moves 1/64 second a frame, so the tolerance of 0.1 allows
        // about six frames.
        const float start = world->RealTime();
        EXPECT_NE(Download(), "Success");
        EXPECT_NEAR(world->RealTime() - start, limits.seconds, 0.1f);
    }
}

TEST_F(DownloadTest, NothingIsSentWithoutANetwork) {
    has_network = false;
    EXPECT_EQ(Download(), "Network disable");
    EXPECT_TRUE(server.Requests().empty());
}

TEST_F(DownloadTest, AFileThatWasDamagedLaterIsFetchedAgain) {
    EXPECT_EQ(LoadText("winter"), "text of winter");
    std::string damaged = files["winter"];
    // The size stays the same, so a look at the length alone would accept the file.
    damaged[damaged.size() / 2] ^= 1;
    engine::files::WriteFile(Folder() / "__data", damaged);
    // A new library on the same data folder stands for the next run of the program.
    Start();
    EXPECT_EQ(LoadText("winter"), "text of winter");
    EXPECT_EQ(engine::files::ReadFile(Folder() / "__data"), files["winter"]);
}

TEST_F(DownloadTest, ADownloadInASubfolderIsFoundToo) {
    EXPECT_EQ(LoadText("winter"), "text of winter");
    const auto inner = Folder() / Details("winter").hash;
    std::filesystem::create_directory(inner);
    // The file now lies one folder deeper, under the hash twice. With the network off, the text
    // can only come from there.
    std::filesystem::rename(Folder() / "__data", inner / "__data");
    has_network = false;
    Start();
    EXPECT_EQ(LoadText("winter"), "text of winter");
}

TEST_F(DownloadTest, AKilledProgramLeavesACacheThatWorks) {
    // In this style the child process runs the test again from its beginning, so it builds a
    // fixture with another device folder.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // The killed program is another process, which must find the device of this one.
    constexpr const char* shared = "NUMBER_GROVE_SHARED_DEVICE";
    // The last argument 0 keeps a value that is already set. The parent sets its own path, the
    // child inherits it, and so both use the same "shared" folder.
    setenv(shared, device.path.c_str(), 0);
    engine::files::SetDataFolder(std::filesystem::path(getenv(shared)) / "shared");
    Start();
    const auto die_while_it_writes = [&] {
        // With jobs inline, time stands still until the server is asked, and by then the file has been begun.
        engine::Waits::SetJobs(engine::Waits::Jobs::Inline);
        change = [this](const std::string& file) {
            // The killed program's own folder, which nobody else deletes.
            std::filesystem::remove_all(device.path);
            // SIGKILL can't be caught and no destructor runs after it, which is why the folder is
            // deleted by hand first. The return below only satisfies the signature.
            raise(SIGKILL);
            return file;
        };
        LoadText("winter");
    };
    EXPECT_EXIT(die_while_it_writes(), testing::KilledBySignal(SIGKILL), "");
    // The unfinished part shows that the kill came in the middle of a download.
    EXPECT_TRUE(std::filesystem::exists(Folder() / "__download.part"));
    Start();
    EXPECT_FALSE(IsCached());
    EXPECT_EQ(LoadText("winter"), "text of winter");
    // A repeat in this process would otherwise keep the old path, because setenv doesn't overwrite
    // here.
    unsetenv(shared);
}

TEST_F(DownloadTest, NoHashLeadsToAFileOutsideTheCache) {
    delivery::AssetBundleCacheManager cache(nullptr);
    const auto beside = delivery::AssetBundleCacheManager::RuntimeCachePath().parent_path() / "save";
    engine::files::WriteFile(beside, "precious");
    using namespace std::string_literals;
    // The s suffix keeps the zero byte, so "..\0x" has four characters, though a C string would
    // end after the two dots.
    for (const std::string& hash : {""s, "."s, ".."s, "..\0x"s, "../save"s, "/tmp"s, "..\\save"s}) {
        EXPECT_FALSE(cache.RemoveCache(hash)) << hash;
        EXPECT_FALSE(cache.IsCached(hash)) << hash;
        EXPECT_TRUE(cache.MakeDownloadPath(hash).empty()) << hash;
    }
    EXPECT_EQ(engine::files::ReadFile(beside), "precious");

    engine::LogCapture log;
    delivery::BundleBuildManifest sent = manifest;
    // The last bundle is "winter", since the fixture adds "packaged" first. The library must keep
    // the hash of the packaged manifest for it.
    sent.bundles.back().hash = "../save";
    Start(engine::WriteJson(engine::ToValue(sent)));
    EXPECT_EQ(library->GetBundleDetails("winter")->hash, Details("winter").hash);
}

} // namespace
} // namespace bundles
