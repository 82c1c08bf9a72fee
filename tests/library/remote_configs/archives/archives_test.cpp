/*
 * Checks how an archive of configs is fetched, unpacked, kept on the device and replaced, using
 * real zip bytes served inside the process. Offer starts a run in which the server's answer names
 * the archive with a hash and a file address, and the host returns the chosen reply for that file.
 * The tests then read the configs back and look at the hash in the latest request. What one run
 * stored is what the next one starts from, so the order of Offer and Restart calls matters.
 */
#include <zip.h>

#include "engine/net/in_process.h"
#include "library/remote_configs/archives/archived_configs.h"
#include "tests/library/remote_configs/scripted_server.h"

namespace remote_configs {
namespace {

using engine::net::Reply;
using testing::ElementsAre;

struct ConfigArchives : ScriptedConfigs {
    std::string Zip(const std::vector<std::pair<std::string, std::string>>& files) {
        const auto path = folder.path / "made.zip";
        zip_t* const zip = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        // The texts are bound by reference because zip_source_buffer does not copy them: libzip
        // reads the bytes in zip_close, so they must live until then.
        for (const auto& [name, text] : files) {
            const auto index = zip_file_add(zip, name.c_str(), zip_source_buffer(zip, text.data(), text.size(), 0), 0);
            // Without compression the text stays readable in the archive's bytes, so a test can
            // find "12345" there and change a digit.
            zip_set_file_compression(zip, index, ZIP_CM_STORE, 0);
        }
        zip_close(zip);
        return *engine::files::ReadFile(path);
    }
    // Starts a new run of the game, in which the server offers this version until it has been downloaded `times` times.
    IArchivedConfigs& Offer(const std::string& hash, Reply reply, int times = 1) {
        Restart();
        server->answer = R"({"files":[{"name":"levels","hash":")" + hash + R"(","file":"https://files.invalid/1"}]})";
        reply_ = std::move(reply);
        downloads_left_ = times;
        IArchivedConfigs& archive = configs->ArchivedConfigs().Get("levels");
        Wait(5);
        return archive;
    }
    std::string SentHash() const { return server->requests.back()[0].As<Dictionary>().Find("hash")->As<std::string>(); }

    Reply reply_;
    int downloads_left_ = 0;
    // Declared after the reply and the counter, so it is destroyed before the members its handler
    // uses. With `times` at 1, the first download brings the counter to 0 and the server stops
    // listing the archive.
    engine::net::InProcessHost host{"files.invalid", [this](const auto&) {
                                        if (--downloads_left_ == 0) server->answer = "{}";
                                        return reply_;
                                    }};
};

TEST_F(ConfigArchives, AreUnpackedKeptAndDropped) {
    // The first text starts with a UTF-8 byte order mark, which must not upset parsing, and
    // "deep/b.json" is listed without its folder.
    IArchivedConfigs* archive =
        &Offer("one", Reply::Of(200, Zip({{"a.json", "\xEF\xBB\xBF{\"x\":1}"}, {"deep/b.json", "[2]"}})));
    EXPECT_TRUE(archive->IsReady());
    EXPECT_THAT(archive->Configs(), ElementsAre("a.json", "b.json"));
    EXPECT_EQ(archive->Get("a.json")->Data().Get<int>("x"), 1);
    EXPECT_EQ(archive->Get("c.json"), nullptr);
    EXPECT_EQ(SentHash(), "one");

    Restart();
    archive = &configs->ArchivedConfigs().Get("levels");
    Wait();
    EXPECT_THAT(archive->Configs(), ElementsAre("a.json", "b.json"));
    EXPECT_EQ(archive->Get("b.json")->Info().type, ConfigLoadType::FromServerCache);

    server->answer = R"({"files":[{"name":"levels"}]})";
    archive->BeginUpdating();
    Wait();
    EXPECT_TRUE(archive->Configs().empty());
    EXPECT_EQ(archive->Get("b.json"), nullptr);
}

TEST_F(ConfigArchives, KeepTheirConfigsWhenANewerVersionIsDamaged) {
    Offer("one", Reply::Of(200, Zip({{"a.json", "[1]"}})));
    const std::string good = Zip({{"a.json", "[2]"}, {"b.json", "[12345]"}});
    std::string flipped = good;
    // The text becomes [92345], still valid JSON of the same length, so only the zip checksum
    // gives the damage away. The entry a.json is intact, yet its new text must not be used either.
    flipped[flipped.find("12345")] = '9';
    for (const Reply& reply : {Reply::Refusal(), Reply::Of(404, good), Reply::Of(200, "<html>"),
                               Reply::Of(200, good.substr(0, 60)), Reply::Of(200, flipped)}) {
        IArchivedConfigs& archive = Offer("two", reply);
        EXPECT_THAT(archive.Configs(), ElementsAre("a.json"));
        EXPECT_EQ(archive.Get("a.json")->Data().AsString(), "[1]");
        EXPECT_EQ(SentHash(), "one");
    }
    EXPECT_EQ(Offer("two", Reply::Of(200, good)).Get("a.json")->Data().AsString(), "[2]");
}

TEST_F(ConfigArchives, AreAskedForAgainWhenTheyAreDamagedOnTheDevice) {
    for (const char* const key : {"configs::", "configs::a.json", "metadata::", "metadata::a.json"}) {
        Offer("one", Reply::Of(200, Zip({{"a.json", "[1]"}})));
        // Overwrites one stored record after a good download and before the restart that reads it.
        // Damage to a single record, even metadata, must make a.json unavailable.
        core::io::FileDataStorage(Archive("levels", nullptr).paths.content_path, core::io::CryptControl(true))
            .Save(std::string("levels::static_content_") + key, "junk");
        Restart();
        IArchivedConfigs& archive = configs->ArchivedConfigs().Get("levels");
        Wait();
        EXPECT_EQ(archive.Get("a.json"), nullptr) << key;
        archive.BeginUpdating();
        EXPECT_EQ(SentHash(), "") << key;
    }
}

TEST_F(ConfigArchives, RepeatAFailedDownloadAtGrowingIntervals) {
    Offer("one", Reply::Refusal(), 1000);
    // With the 5 seconds in Offer this makes 65, just past the seventh attempt at 63. The gaps
    // double from 1 to 32 seconds.
    Wait(60);
    EXPECT_EQ(1000 - downloads_left_, 7) << "after 0, 1, 3, 7, 15, 31 and 63 seconds";
}

TEST_F(ConfigArchives, CannotWriteOutsideTheirFolder) {
    const auto other = folder.path / "other.zip";
    engine::files::WriteFile(other, "not the archive's");
    // The hash is the path of other.zip without its extension, so a file name made by adding
    // ".zip" to the raw hash would overwrite that file.
    EXPECT_THAT(Offer((folder.path / "other").string(), Reply::Of(200, Zip({{"a.json", "[1]"}}))).Configs(),
                ElementsAre("a.json"));
    EXPECT_EQ(engine::files::ReadFile(other), "not the archive's");
}

} // namespace
} // namespace remote_configs
