#include "engine/net/web_request.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/waiting/task.h"
#include "tests/engine/files/temporary_folder.h"
#include "tests/engine/net/local_server.h"

namespace engine::net {
namespace {

using testing::Contains;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Pair;
using testing::StartsWith;

Response Send(Request request) {
    const auto send = [](Request request) -> Task<Response> {
        WebRequest web_request(std::move(request));
        co_return co_await web_request;
    };
    const Task<Response> sending = send(std::move(request));
    while (!sending.IsDone()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Waits::Resume({});
    }
    return sending.Result();
}

TEST(WebRequest, SendsAndReceivesWhatItIsGiven) {
    const LocalServer server([](const std::string& request) -> std::string {
        if (request.starts_with("GET /moved")) return "HTTP/1.1 302 x\r\nLocation: /there\r\n\r\n";
        return "HTTP/1.1 200 OK\r\nX-Mood:  sunny \r\nContent-Length: 5\r\n\r\nhello";
    });
    const Response answer =
        Send({.url = server.Address("form"), .method = "PUT", .headers = {{"X-Name", "grove"}}, .body = "a=1"});
    EXPECT_EQ(answer.result, Result::Success) << answer.error;
    EXPECT_EQ(answer.code, 200);
    EXPECT_EQ(answer.body, "hello");
    EXPECT_THAT(answer.headers, Contains(Pair("x-mood", "sunny")));
    EXPECT_THAT(server.Requests()[0], StartsWith("PUT /form "));
    EXPECT_THAT(server.Requests()[0], HasSubstr("X-Name: grove"));
    EXPECT_THAT(server.Requests()[0], EndsWith("\r\n\r\na=1"));

    EXPECT_EQ(Send({.url = server.Address("moved")}).url, server.Address("there"));
}

TEST(WebRequest, TellsWhatWentWrong) {
    const LocalServer server([](const std::string& request) -> std::string {
        if (request.starts_with("GET /lost")) return "HTTP/1.1 404 x\r\nContent-Length: 4\r\n\r\ngone";
        if (request.starts_with("GET /cut")) return "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhello";
        std::this_thread::sleep_for(std::chrono::milliseconds(300));
        return LocalServer::Good("late");
    });
    const Response lost = Send({.url = server.Address("lost")});
    EXPECT_EQ(lost.result, Result::ProtocolError);
    EXPECT_EQ(lost.code, 404);
    EXPECT_EQ(lost.body, "gone");
    EXPECT_EQ(Send({.url = server.Address("cut")}).result, Result::ConnectionError);
    EXPECT_EQ(Send({.url = server.Address("slow"), .longest_seconds = 0.1f}).result, Result::Timeout);
    EXPECT_EQ(Send({.url = server.Address("slow"), .largest_answer = 3}).result, Result::DataProcessingError);
    EXPECT_EQ(Send({.url = "file:///etc/hostname"}).result, Result::ConnectionError);
    EXPECT_EQ(Send({.url = ""}).result, Result::ConnectionError);
}

TEST(WebRequest, SavesWholeFilesOnly) {
    const LocalServer server([](const std::string& request) -> std::string {
        if (request.starts_with("GET /whole")) return LocalServer::Good("petals");
        if (request.starts_with("GET /lost")) return "HTTP/1.1 404 x\r\nContent-Length: 4\r\n\r\ngone";
        return "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhello";
    });
    const TemporaryFolder temporary;
    const std::filesystem::path& folder = temporary.path;
    for (const char* const path : {"lost", "cut"}) {
        EXPECT_NE(Send({.url = server.Address(path), .save_to = folder / path}).result, Result::Success);
        EXPECT_TRUE(std::filesystem::is_empty(folder)) << path;
    }
    EXPECT_EQ(Send({.url = server.Address("whole"), .save_to = folder / "whole"}).result, Result::Success);
    EXPECT_EQ(files::ReadFile(folder / "whole"), "petals");
    EXPECT_EQ(Send({.url = server.Address("whole"), .save_to = folder / "none" / "whole"}).result,
              Result::DataProcessingError);
}

TEST(WebRequest, EndsWithItsOwner) {
    const LocalServer server([](const std::string&) {
        std::this_thread::sleep_for(std::chrono::milliseconds(500));
        return LocalServer::Good("late");
    });
    const auto began = std::chrono::steady_clock::now();
    {
        const auto wait = [](std::string url) -> Routine {
            WebRequest request({.url = std::move(url)});
            co_await request;
            ADD_FAILURE() << "nobody waits any more";
        };
        Routine waiting = wait(server.Address(""));
        waiting.Start();
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }
    Waits::Resume({});
    EXPECT_LT(std::chrono::steady_clock::now() - began, std::chrono::milliseconds(400));
}

} // namespace
} // namespace engine::net
