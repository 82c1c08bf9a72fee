/*
 * Posts signed bodies to a `Collector` and checks the status it answers, the records it holds and
 * the lines it leaves on disk. `Post` joins a path to the collector's address and hands the
 * request straight to `Answer`. Where a folder is given, the records are written there, and a
 * `behaviour.json` in it changes the answers.
 */
#include "stand_ins/collector/collector.h"

#include "engine/base/text.h"
#include "engine/files/files.h"
#include "tests/engine/files/temporary_folder.h"

namespace stand_ins::collector {
namespace {

namespace fs = std::filesystem;

// Signed with an empty secret: the digest is that of "abc".
const std::string events = R"({"app_id":"a","events":[{"event_id":"b","event_type":"c",)"
                           R"("signature":"900150983cd24fb0d6963f7d28e17f72"}]})";
// The values "a" and "bc" join to the same "abc" as those of `events`, so both bodies carry one
// signature.
const std::string email = R"({"app_id":"a","email":"bc","signature":"900150983cd24fb0d6963f7d28e17f72"})";

engine::net::Reply Post(Collector& collector, const std::string& path, const std::string& body) {
    return collector.Answer({.url = Collector::address + path, .method = "POST", .body = body});
}

TEST(Collector, TakesOnlyWhatIsSignedAndCanBeRead) {
    Collector collector(""), stranger("another secret");
    // The second body has "d" where "c" was signed, so its signature no longer fits and it gets
    // 403. Bodies that cannot be read get 400.
    const std::tuple<std::string, std::string, int> cases[]{
        {"/collect/game_events", events, 200},
        {"/collect/game_events", engine::Replaced(events, "\"c\"", "\"d\""), 403},
        {"/collect/game_events", R"({"events":[1]})", 400},
        {"/collect/game_events", "<html>", 400},
        {"/collect/email", email, 200},
        {"/collect/push_token", email, 403},
        {"/other", email, 404},
    };
    for (const auto& [path, body, status] : cases) EXPECT_EQ(Post(collector, path, body).response.code, status) << body;
    EXPECT_EQ(collector.Events().size(), 1u);
    EXPECT_EQ(collector.Emails().size(), 1u);
    // These are the answers 403, 400, 400, 403 and 404 from the table.
    EXPECT_EQ(collector.RefusedCount(), 5);
    EXPECT_EQ(Post(stranger, "/collect/game_events", events).response.code, 403);
}

TEST(Collector, WhatItKeepsStaysBounded) {
    const TemporaryFolder folder;
    const fs::path kept = folder.path / "not there yet";
    Collector collector("", {.folder = kept, .largest_file = 2000, .records = 10});
    for (int i = 0; i < 200; ++i) {
        Post(collector, "/collect/game_events", events);
        Post(collector, "/collect/email", email);
    }
    EXPECT_EQ(collector.Events().size(), 10u);
    EXPECT_EQ(collector.Emails().size(), 10u);
    // 200 bodies of 106 bytes and 200 of 74 make 36000 bytes, so a total below 4400 shows that old
    // lines leave the disk too.
    std::uintmax_t size = 0;
    for (const auto& file : fs::directory_iterator(kept)) size += file.file_size();
    EXPECT_LT(size, 4400u);
    EXPECT_THAT(*engine::files::ReadFile(kept / "received.jsonl"),
                testing::EndsWith(R"({"path":"/collect/email","body":)" + email + "}\n"));
}

TEST(Collector, ATesterCanMakeItSlowAndWrong) {
    const TemporaryFolder folder;
    engine::files::WriteFile(folder.path / "behaviour.json", R"({"status": 503, "seconds": 4})");
    Collector collector("", {.folder = folder.path});
    const engine::net::Reply reply = Post(collector, "/collect/game_events", events);
    EXPECT_EQ(reply.response.code, 503);
    EXPECT_EQ(reply.seconds, 4);
    // The event was signed correctly, yet an answer of 503 means that it was not kept.
    EXPECT_TRUE(collector.Events().empty());
}

} // namespace
} // namespace stand_ins::collector
