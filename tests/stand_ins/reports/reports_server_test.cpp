/*
 * Sends crash reports to a `ReportsServer` and checks which archives it leaves in the folder
 * `Received`. The archives are numbered there, and the count goes on when a new server takes over
 * the same folder.
 */
#include "stand_ins/reports/reports_server.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "tests/engine/files/temporary_folder.h"

namespace stand_ins::reports {
namespace {

engine::net::Response Post(ReportsServer& server, const std::string& log_data) {
    const std::string body = R"({"type": "in.submit_crash_reports", "log_data": ")" + log_data + "\"}";
    return server.Answer({.url = "https://host/event", .method = "POST", .body = body}).response;
}

TEST(ReportsServer, KeepsTheLastArchivesForATesterWhoWantsThem) {
    const TemporaryFolder folder;
    engine::files::WriteFile(folder.path / "behaviour.json", R"({"answer": "WantsArchives"})");
    for (const char* const text : {"YQ==", "YWI=", "YWJj"}) {
        ReportsServer server(folder.path);
        // Neither an empty report nor one that cannot be decoded takes a number, as the numbers
        // checked below show.
        EXPECT_THAT(Post(server, "").body, testing::HasSubstr("449"));
        EXPECT_EQ(Post(server, "no Base64").code, 400);
        for (int i = 0; i < 8; ++i) Post(server, text);
    }
    const auto received = folder.path / "Received";
    // Three servers take 8 archives each, numbered 1 to 24, and the last 20 stay. So 5 is the
    // oldest and still from the first server, 9 is the first from the second, and 24 is the last
    // from the third.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(received), {}), 20);
    EXPECT_EQ(engine::files::ReadFile(received / "5/archive.zip"), "a");
    EXPECT_EQ(engine::files::ReadFile(received / "9/archive.zip"), "ab");
    EXPECT_EQ(engine::files::ReadFile(received / "24/archive.zip"), "abc");
}

} // namespace
} // namespace stand_ins::reports
